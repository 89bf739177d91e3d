#include "pages/rest/MeditationList.h"
#include "framework/MultilingualManager.h"
#include "pages/rest/Meditation1.h"
#include "widgets/UiEventListener.h"

COMPONENT(MeditationItem, Component)
COMPONENT(MeditationList, Component)

// Its kind decides, as one reads it: a bedtime story, music, or nature.
static size_t PageOf(const RestTrack& track)
{
    constexpr std::string_view kinds[] = { "60001002010", "60001002020", "60001002030" };
    const auto read = [](std::string_view id) { return MultilingualManager::GetTextDescribeFromId(id); };
    const auto found = std::ranges::find(kinds, read(track.biaoZhu), read);
    return found == std::end(kinds) ? 0 : size_t(found - kinds);
}

void MeditationList::Created()
{
    HOTFIX();
    UiEventListener::Get(CloseBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Close(); });
    for (size_t i = 0; i < tabs.size(); ++i)
        UiEventListener::Get(tabs[i], "ButtonClick")->onClick.Set(this, [this, i](Ref<Object>) { Change(int(i) + 1); });
    for (const RestTrack& track : RestTrack::All()) {
        const Ref<MeditationItem> made = item->object->Copy(pages.at(PageOf(track)))->Find<MeditationItem>();
        meditationItems.push_back(made);
        made->object->SetActive(true);
        made->text->SetText("@" + track.mapName);
        made->image->SetSprite(track.Background(sprites));
        UiEventListener::Get(made->object, "ButtonClick")->onClick.Set(this, [this, id = track.mapId](Ref<Object>) {
            meditation->ChooseAsked(id);
        });
    }
}

void MeditationList::Open()
{
    HOTFIX();
    comes->Show();
    ChangeList(meditation->restChildId);
}

void MeditationList::ChangeList(int playing)
{
    HOTFIX(playing);
    for (size_t i = 0; i < meditationItems.size(); ++i) {
        const RestTrack& track = RestTrack::All()[i];
        const bool isCurrent = track.mapId == playing;
        meditationItems[i]->Select->SetActive(isCurrent);
        meditationItems[i]->object->SetActive(track.CanPlay());
        if (!isCurrent)
            continue;
        meditationItems[i]->object->SetIndex(0); // It is seen at once.
        Change(int(PageOf(track)) + 1);
    }
}

void MeditationList::Change(int page)
{
    HOTFIX(page);
    if (page < 1 || page > std::ssize(pages))
        return;
    for (int i = 0; i < std::ssize(pages); ++i) {
        pages[i]->SetActive(i == page - 1);
        tabs[i]->Child("Chosen")->SetActive(i == page - 1);
    }
    pages[size_t(page - 1)]->Parent()->SetAt({}); // from its beginning
    const auto isHere = [&](const Ref<MeditationItem>& one) { return one->object->IsShown(); };
    none->SetActive(std::ranges::none_of(meditationItems, isHere));
}

bool MeditationList::Close()
{
    HOTFIX();
    return comes->Hide();
}
