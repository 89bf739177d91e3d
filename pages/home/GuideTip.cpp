#include "pages/home/GuideTip.h"
#include "stage/HotFix.h"

COMPONENT(GuideTip, Component)

bool GuideTip::PointAt(Ref<Object> target)
{
    HOTFIX(target);
    if (!target || !target->IsShown())
        return false;
    button = target;
    Follow();
    object->SetActive(true);
    return true;
}

void GuideTip::Follow()
{
    if (button)
        hole->SetWorldAt(button->ToWorld(button->Area().At({ 0.5f, 0.5f })));
}
