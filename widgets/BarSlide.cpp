/*
 * Moves the line by giving its CommonAnimation two keys, where it is now and where the target is,
 * and playing it. Started() hooks PlaySlide() to the clicks of the targets listed by then, and
 * SlideToChosen() sends the line to a tab whose Toggle is set.
 */
#include "widgets/BarSlide.h"
#include "stage/Toggle.h"
#include "widgets/CommonAnimation.h"
#include "widgets/UiEventListener.h"

COMPONENT(BarSlide, Component)

void BarSlide::Started()
{
    HOTFIX();
    if (isSetDefaultPos)
        After(0, [this] { SlideToChosen(); }); // Layouts have placed the tabs by then.
    for (const Ref<Object>& target : targetItems)
        if (target)
            UiEventListener::Get(target)->onClick.Add<&BarSlide::PlaySlide>(this);
}

void BarSlide::SlideToChosen()
{
    HOTFIX();
    for (const Ref<Object>& target : targetItems)
        if (const Ref<Toggle> toggle = target ? target->Find<Toggle>() : nullptr; toggle && toggle->IsSet())
            PlaySlide(target);
}

void BarSlide::PlaySlide(Ref<Object> target)
{
    HOTFIX(target);
    slider->SetActive(bool(target));
    if (!target || (!horizontal && !vertical))
        return;
    Ref<CommonAnimation> animation = slider->Find<CommonAnimation>();
    if (!animation)
        animation = slider->Add<CommonAnimation>();
    // Clear() switches every property off and sets the times to 0, so it has to come before the
    // settings below.
    animation->Clear();
    const Vec3 from = slider->LocalAt(), to = target->LocalAt();
    animation->point = true;
    // If both ways are set, horizontal wins: from 10,5 to a tab at 90,40 the line goes to 90,5.
    animation->pointList = { from, horizontal ? Vec3 { to.x, from.y } : Vec3 { from.x, to.y } };
    animation->pointTime = slideTime;
    animation->ease = Ease::InOut;
    animation->Play();
}

void BarSlide::AddTargetItem(Ref<Object> target)
{
    HOTFIX(target);
    targetItems.push_back(target);
}

void BarSlide::SetTargetItemList(std::vector<Ref<Object>> targets)
{
    HOTFIX(targets);
    targetItems = std::move(targets);
}
