#include "pages/abilities/HelpAnimItem.h"
#include "widgets/CommonAnimationNew.h"

COMPONENT(HelpAnimItem, Component)

void HelpAnimItem::RefreshAnim(bool isPlay)
{
    HOTFIX(isPlay);
    for (const Ref<CommonAnimationNew>& anim : { iconAnim, iconAnim2, maskAnim, maskAnim2 }) {
        if (!anim)
            continue;
        anim->isAutoPlay = isPlay;
        if (anim == iconAnim || anim == iconAnim2)
            anim->alphaAnimationList[0].autoPlay = isPlay;
        else
            anim->fillAmountAnimationList[0].autoPlay = isPlay;
        if (isPlay)
            anim->PlayAll();
    }
}

void HelpAnimItem::FinishAnim()
{
    HOTFIX();
    for (const Ref<Group>& icon : { iconCanvasGroup, iconCanvasGroup2 })
        if (icon)
            icon->SetOpacity(1);
    for (const Ref<Picture>& ring : { iconImg, IconImg2 })
        if (ring)
            ring->SetFilled(1);
}
