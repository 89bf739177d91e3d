/*
 * Turns a pull beyond the list's end into a request for the next page. During a drag,
 * ScrollValueChanged notes in isRef whether the pull is far enough; OnDragEnd then asks for the
 * page, and PageLoadComplete must follow before another pull counts.
 */
#include "for-modules/ScrollRectPaged.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"

COMPONENT(ScrollRectPaged, ScrollView)

void ScrollRectPaged::Created()
{
    ScrollView::Created();
    onMove.Add<&ScrollRectPaged::ScrollValueChanged>(this);
}

void ScrollRectPaged::SetActions(std::function<void()> nextPage, std::function<void(bool)> onDrag)
{
    HOTFIX(nextPage, onDrag);
    SendMessageGetList = std::move(nextPage);
    ScrollOnDragAction = std::move(onDrag);
}

void ScrollRectPaged::SendMessageGetNextPage()
{
    HOTFIX();
    isRef = false;
    // Set before the call, so that a handler may call PageLoadComplete at once.
    isInRefreshing = true;
    if (SendMessageGetList)
        SendMessageGetList();
}

void ScrollRectPaged::PageLoadComplete()
{
    HOTFIX();
    isInRefreshing = false;
}

void ScrollRectPaged::ScrollValueChanged(Vec2 part)
{
    if (!IsDragged() || isInRefreshing)
        return;
    const Ref<ContentFitter> fitter = object->FindBelow<ContentFitter>();
    const float height = (fitter ? fitter->object : content.Get())->Area().Height();
    // With -100 and a height of 1000, part.y has to fall below -0.1; with 100 it has to exceed
    // 1.1.
    isRef = refreshThreshold > 0 ? (part.y - 1) * height > refreshThreshold : part.y * height < refreshThreshold;
    if (ScrollOnDragAction)
        ScrollOnDragAction(isRef);
}

void ScrollRectPaged::OnDragEnd(const TouchEvent& event)
{
    HOTFIX(event);
    // Read before the base class handles the event, as that may end the drag.
    const bool wasDragged = IsDragged();
    ScrollView::OnDragEnd(event);
    if (!wasDragged || IsDragged())
        return;
    if (ScrollOnDragAction)
        ScrollOnDragAction(false);
    if (isRef && !isInRefreshing)
        SendMessageGetNextPage();
}
