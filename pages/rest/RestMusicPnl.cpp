#include "pages/rest/RestMusicPnl.h"
#include "framework/MultilingualManager.h"
#include "pages/rest/Meditation1.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(RestMusicItem, Component)
COMPONENT(RestMusicPnl, Component)

void RestMusicPnl::Created()
{
    HOTFIX();
    UiEventListener::Get(closeBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Exit(); });
    for (const RestTrack& track : RestTrack::All()) {
        const Ref<RestMusicItem> item = itemTf->object->Copy(musicItemParent)->Find<RestMusicItem>();
        musicItems.push_back(item);
        item->object->SetActive(true);
        item->idTxt->SetText(fmt::format("{}.", musicItems.size()));
        item->nameTxt->SetText("@" + track.mapName);
        item->musicTypeTxt->SetText("@" + track.biaoZhu);
        UiEventListener::Get(item->object, "ButtonClick")->onClick.Set(this, [this, id = track.mapId](Ref<Object>) {
            node->ChooseAsked(id);
        });
    }
    countText->SetText(
        fmt::format(fmt::runtime(MultilingualManager::GetTextDescribeFromId("60001000001")), musicItems.size()));
}

void RestMusicPnl::Enter()
{
    HOTFIX();
    comes->Show();
    MoveTo(sheet, { 0, 0 }, comes->enterAnimationTime).From(Vec2 { 0, -sheet->Area().Height() });
    Refresh();
}

void RestMusicPnl::Refresh()
{
    HOTFIX();
    for (size_t i = 0; i < musicItems.size(); ++i) {
        const RestTrack& track = RestTrack::All()[i];
        const bool isCurrent = track.mapId == node->restChildId;
        musicItems[i]->idIcon->SetActive(isCurrent);
        musicItems[i]->chosen->SetActive(isCurrent);
        musicItems[i]->idTxt->object->SetActive(!isCurrent);
        musicItems[i]->carshTip->SetActive(track.IsStored());
    }
}

bool RestMusicPnl::Exit()
{
    HOTFIX();
    if (!comes->isSwitchAnimPlaying)
        MoveTo(sheet, Vec2 { 0, -sheet->Area().Height() }, comes->exitAnimationTime).With(Ease::In);
    return comes->Hide();
}
