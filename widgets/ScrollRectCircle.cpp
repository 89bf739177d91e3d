/*
 * Recycles the entries of a scroll view so that its list has no end. The view's start and end
 * events set isDraging, and its move event brings the scrolled part to OnScrollValueChanged(),
 * which calls Turn() when that part has passed a limit. Turn() reorders the entries and shifts the
 * content to make up for it.
 */
#include "widgets/ScrollRectCircle.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"

COMPONENT(ScrollRectCircle, Component)

void ScrollRectCircle::Created()
{
    const Ref<ScrollView> scrollRect = Find<ScrollView>();
    scrollRect->onStart.Add(this, [this](const TouchEvent&) { isDraging = true; });
    scrollRect->onEnd.Add(this, [this](const TouchEvent&) { isDraging = false; });
    scrollRect->onMove.Add<&ScrollRectCircle::OnScrollValueChanged>(this);
}

void ScrollRectCircle::Turn(Ref<Object> content, bool isForward)
{
    HOTFIX_STATIC(content, isForward);
    const int last = content->ChildCount() - 1;
    const Ref<Object> still = &content->ChildAt(isForward ? last : 0);
    const Vec3 before = still->LocalAt();
    content->ChildAt(isForward ? 0 : last).SetIndex(isForward ? -1 : 0);
    // The layout must run now: otherwise still->LocalAt() below would give the old place, and the
    // shift would be zero.
    Layout::Now(content);
    content->SetLocalAt(content->LocalAt() + before - still->LocalAt());
}

void ScrollRectCircle::OnScrollValueChanged(Vec2 part)
{
    const Ref<ScrollView> scrollRect = Find<ScrollView>();
    const Ref<Object> content = scrollRect->content;
    if (isDraging || content->ChildCount() < 4)
        return;
    const Vec2 size = content->Area().Size(), view = object->Area().Size();
    if (scrollRect->goesAcross ? size.x < view.x * 2 : size.y < view.y * 2)
        return;
    // A row begins at 0, a column at 1.
    const float way = scrollRect->goesAcross ? part.x : 1 - part.y;
    // A column swaps and flips the limits: 0.1 and 0.7 become 0.3 and 0.9.
    const float least = scrollRect->goesAcross ? limitPosition.x : 1 - limitPosition.y;
    const float most = scrollRect->goesAcross ? limitPosition.y : 1 - limitPosition.x;
    if (way > most)
        Turn(content, true);
    else if (way < least)
        Turn(content, false);
}
