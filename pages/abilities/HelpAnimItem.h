#pragma once
#include "stage/Group.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"

class CommonAnimationNew;

// The sign of an ability: it appears while the ring round it fills.
class HelpAnimItem : public Component {
public:
    FIELDS(iconAnim, maskAnim, iconAnim2, maskAnim2, iconCanvasGroup, iconCanvasGroup2, iconImg, IconImg2)
    METHODS(RefreshAnim, FinishAnim)

    void RefreshAnim(bool isPlay);
    void FinishAnim();

private:
    Ref<CommonAnimationNew> iconAnim, maskAnim, iconAnim2, maskAnim2; // The second ones may be missing.
    Ref<Group> iconCanvasGroup, iconCanvasGroup2;
    Ref<Picture> iconImg, IconImg2; // the rings
};
