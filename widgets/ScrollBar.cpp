/*
 * After each update, turns the scroll view's position and the ratio of view to content height into
 * the thumb's anchors.
 */
#include "widgets/ScrollBar.h"
#include "stage/HotFix.h"
#include <algorithm>

COMPONENT(ScrollBar, Component)

void ScrollBar::AfterUpdate()
{
    HOTFIX();
    if (!view || !view->content)
        return;
    const float whole = view->content->Area().Size().y, seen = view->object->Area().Size().y;
    // One point of excess does not count as scrollable.
    thumb->SetActive(whole > seen + 1);
    if (more)
        more->SetActive(thumb->IsActive() && view->Part().y > 0.01f);
    if (!thumb->IsActive())
        return;
    // A view of 300 on a content of 1200 gives a part of 0.25; halfway, the thumb spans 0.375 to
    // 0.625.
    const float part = seen / whole, from = std::clamp(view->Part().y, 0.f, 1.f) * (1 - part);
    if (thumb->AnchorMin().y != from || thumb->AnchorMax().y != from + part)
        thumb->SetAnchors({ 0, from }, { 1, from + part });
}
