#include "for-modules/LiveView.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Screen.h"
#include "utils/LogUtils.h"

COMPONENT(LiveView, Component)

void LiveView::GetCameraRawImage(Ref<Picture> picture, Ref<Object> seen)
{
    HOTFIX_STATIC(picture, seen);
    if (!picture || !seen)
        return LogUtils::Log("RowImage或Camera不存在！");
    UIUtils::GetOrAddComponent<LiveView>(picture->object)->seen = seen;
}
static const HotModule::Word word { "MiscUtils.GetCameraRawImage", LiveView::GetCameraRawImage };

void LiveView::Enabled() { Start(Watch()); }

Routine LiveView::Watch()
{
    while (true) {
        WAIT(EndOfFrame());
        if (!seen || !seen->IsShown())
            continue;
        Pixels now = Screen::Read(*seen);
        const Ref<Picture> picture = Find<Picture>();
        Texture* shown = picture->GetSprite() ? picture->GetSprite().Page().Get() : nullptr;
        if (shown && shown->Width() == now.width && shown->Height() == now.height)
            shown->Write(0, 0, now.width, now.height, std::move(now.rgba));
        else
            picture->SetSprite(Sprite::Of(std::make_unique<Texture>(std::move(now)), "LiveView"));
    }
}
