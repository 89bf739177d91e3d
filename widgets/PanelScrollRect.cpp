/*
 * Moves a content object so that one of its panels lies in the middle of the view, and lets nested
 * lists share a drag. A drag passes from OnBeginDrag through Pull to OnEndDrag, which picks a
 * panel and hands it to SetCenter; the wheel and the automatic loop end there, too. SetCenter
 * works out the target and either jumps to it or leaves the way to Moving. The drag and the loop
 * exclude each other: the first stops the second through `routine` and starts it anew at its end.
 */
#include "widgets/PanelScrollRect.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Scene.h"
#include "stage/Tween.h"
#include "widgets/ScrollRectCircle.h"

COMPONENT(PanelScrollRectCenter, ScrollView)
COMPONENT(CombinedPanelScrollRect, PanelScrollRectCenter)
COMPONENT(CombinedChildScrollRect, ScrollView)

void PanelScrollRectCenter::Created()
{
    // Sets goesAcross and goesUpright from this class's own fields before the base's Created runs.
    Changed();
    ScrollView::Created();
    onStart.Add<&PanelScrollRectCenter::OnBeginDrag>(this);
    onEnd.Add<&PanelScrollRectCenter::OnEndDrag>(this);
}

void PanelScrollRectCenter::Changed()
{
    goesAcross = horizontal;
    goesUpright = vertical;
}

void PanelScrollRectCenter::Enabled()
{
    if (defaultFirst)
        Start(DelayInit());
    routine = Start(LoopPlay());
}

void PanelScrollRectCenter::AfterUpdate()
{
    HOTFIX();
    if (fillsView && content)
        FitPanels();
    Report();
}

void PanelScrollRectCenter::FitPanels()
{
    // The middle panel is noted before the sizes change, because afterwards another one may lie
    // nearest. SetCenter then brings the noted one back without a glide.
    const Vec2 view = object->Area().Size();
    const Ref<Object> center = GetCenter();
    bool isChanged = false;
    for (const Ref<Object>& panel : content->Children())
        if (panel->Area().Size() != view) {
            panel->SetAreaSize(view);
            isChanged = true;
        }
    if (isChanged)
        SetCenter(center, false);
}

// ---- Which panel ----

Vec2 PanelScrollRectCenter::PlaceOf(const Object& panel) const { return (panel.LocalAt() + content->LocalAt()).Flat(); }

Ref<Object> PanelScrollRectCenter::GetCenter() const
{
    // Distance counts from (0, 0), where PlaceOf puts a centred panel. Hidden panels are passed
    // over, and of two equally near ones the earlier child wins. The result is null without
    // content or without a shown panel.
    HOTFIX();
    Ref<Object> nearest;
    float least = INFINITY;
    for (int i = 0; content && i < content->ChildCount(); ++i) {
        Object& panel = content->ChildAt(i);
        if (!panel.IsShown() || PlaceOf(panel).Length() >= least)
            continue;
        nearest = &panel;
        least = PlaceOf(panel).Length();
    }
    return nearest;
}

Ref<Object> PanelScrollRectCenter::Neighbour(int from, int step) const
{
    // The search begins one step beyond `from`, so -1 with step 1 finds the first active panel and
    // ChildCount() with step -1 the last. It does not wrap round: past either end the result is
    // null.
    for (int i = from + step; content && i >= 0 && i < content->ChildCount(); i += step)
        if (content->ChildAt(i).IsActive())
            return &content->ChildAt(i);
    return nullptr;
}

Ref<Object> PanelScrollRectCenter::GetFirstItem() const { return Neighbour(-1, 1); }
Ref<Object> PanelScrollRectCenter::GetLastItem() const
{
    return content ? Neighbour(content->ChildCount(), -1) : nullptr;
}

// ---- The finger ----

void PanelScrollRectCenter::OnBeginDrag()
{
    startDragTime = Clock::real;
    startCenter = GetCenter();
    arrowDim = {};
    // Ends the loop of a running Moving, which would otherwise pull the content away from the
    // finger.
    moving = false;
    Component::Stop(routine);
}

void PanelScrollRectCenter::Pull(Vec2 way)
{
    PullAlong(&Vec2::x, way.x);
    PullAlong(&Vec2::y, way.y);
    for (const Ref<Object>& panel : content->Children()) {
        const Vec2 away = PlaceOf(*panel), size = panel->Area().Size();
        // Tells each panel's distance as a share of its own size: 150 away at a width of 300 gives
        // 0.5, and anything beyond one panel gives 1.
        const float far = std::abs(horizontal ? away.x : away.y), whole = horizontal ? size.x : size.y;
        onValueChanged(panel, whole > 0 ? std::min(far / whole, 1.f) : 0);
    }
}

void PanelScrollRectCenter::PullAlong(float Vec2::*axis, float way)
{
    if (way == 0)
        return;
    const bool isForward = axis == &Vec2::x ? way < 0 : way > 0; // The first panel is the left or the upper one.
    // Adds up the finger's way before it is damped below, so the limits and OnEndDrag go by the
    // finger and not by the content.
    arrowDim.*axis += way;
    const float far = std::abs(arrowDim.*axis) / (Scene::CanvasSize().*axis);
    // At the end of an open row the pull gets heavier with the way: with a limit of 0.5, a drag of
    // a quarter screen moves the content by half of each step, and never by less than a fifth.
    // Elsewhere the content stands still once the drag exceeds dragToScreenWidthForIn.
    if (!isCircle && GetCenter() == (isForward ? GetLastItem() : GetFirstItem()))
        way *= std::clamp(1 - far / dragToScreenWidthForFirstOrEnd, 0.2f, 1.f);
    else if (far > dragToScreenWidthForIn)
        return;
    Vec2 at = content->LocalAt().Flat();
    at.*axis += way;
    content->SetLocalAt(at);
    if (axis == (horizontal ? &Vec2::x : &Vec2::y))
        ValueChange(way);
}

void PanelScrollRectCenter::ValueChange(float way)
{
    HOTFIX(way);
    const int count = content->ChildCount();
    if (!isCircle || count < 2 || way == 0)
        return;
    const bool isForward = horizontal ? way < 0 : way > 0;
    const auto axis = horizontal ? &Vec2::x : &Vec2::y;
    // Going forward, the first child is the one being left behind, going back the last one. Once
    // it is further from the middle than its own size, the row is turned.
    const Object& end = content->ChildAt(isForward ? 0 : count - 1);
    if (std::abs(PlaceOf(end).*axis) > end.Area().Size().*axis)
        ScrollRectCircle::Turn(content, isForward);
}

void PanelScrollRectCenter::OnEndDrag()
{
    Ref<Object> center = GetCenter();
    if (!center)
        return;
    // Both signs are brought to one meaning: positive is forward, for a finger that went left or
    // up.
    const float way = horizontal ? -arrowDim.x : arrowDim.y;
    // A quick flick turns one panel on, but only if the drag itself has not already brought
    // another one to the middle. At the end of the row Neighbour is null and the old panel stays
    // chosen.
    if (Clock::real - startDragTime < dragThresholdTime && center == startCenter && way != 0)
        if (const Ref<Object> next = Neighbour(center->Index(), way > 0 ? 1 : -1))
            center = next;
    SetCenter(center, true);
    routine = Start(LoopPlay());
}

bool PanelScrollRectCenter::TurnOn(float notches)
{
    const Ref<Object> center = GetCenter();
    // At either end Neighbour gives null, SetCenter refuses it, and the caller gets false.
    return center && SetCenter(Neighbour(center->Index(), notches < 0 ? 1 : -1), true);
}

// ---- Gliding ----

bool PanelScrollRectCenter::SetCenter(Ref<Object> center, bool isPlayAnimation)
{
    HOTFIX(center, isPlayAnimation);
    if (!center || !content || center->Parent() != content)
        return false;
    Layout::Now(content); // It may be the first frame.
    // Both start from the present place, so that a direction that is switched off keeps its value.
    startMovingPosition = targetMovingPosition = content->LocalAt().Flat();
    // A panel is centred when its place and the content's add up to 0: one at x = 600 needs the
    // content at -600.
    if (horizontal)
        targetMovingPosition.x = -center->LocalAt().x;
    if (vertical)
        targetMovingPosition.y = -center->LocalAt().y;
    // Two glides must not write to the content at once. Only a glide goes on to set currentIndex
    // and call onItemChanged; a jump does neither.
    Component::Stop(moveRoutine);
    if (isPlayAnimation && object->IsShown())
        moveRoutine = Start(Moving(center));
    else
        content->SetLocalAt(targetMovingPosition);
    return true;
}

void PanelScrollRectCenter::SetCenterClick(Ref<Object> center)
{
    HOTFIX(center);
    SetCenter(center, true);
}

Routine PanelScrollRectCenter::Moving(Ref<Object> center)
{
    HOTFIX_ROUTINE(center);
    moving = true;
    for (float t = 0; moving && content; t += Clock::step * float(speed)) {
        // t is capped at 1 and the loop is left only after this line, so an uninterrupted glide
        // ends exactly on the target. With speed 10 and frames of 0.02 seconds, t grows by 0.2 a
        // frame.
        content->SetLocalAt(Mix(startMovingPosition, targetMovingPosition, Eased(Ease::Out, std::min(t, 1.f))));
        if (t >= 1)
            break;
        WAIT(NextFrame());
    }
    // The panel may have been destroyed during the waits.
    if (!center)
        co_return;
    currentIndex = center->Index();
    onItemChanged(center);
}

Routine PanelScrollRectCenter::DelayInit()
{
    HOTFIX_ROUTINE();
    WAIT(EndOfFrame());
    SetCenter(GetCenter(), false);
}

Routine PanelScrollRectCenter::LoopPlay()
{
    HOTFIX_ROUTINE();
    while (isAutoLoop) {
        WAIT(RealSeconds(loopTimeSpace));
        Ref<Object> next = Neighbour(currentIndex, 1);
        // Behind the last panel of a circle, the first one is turned until it is the last child,
        // so the glide goes on forward instead of running back over the whole row. This needs two
        // different active panels. Without a circle the glide does go back to the first.
        if (!next && isCircle && GetFirstItem() != GetLastItem()) {
            next = GetFirstItem();
            while (next->Index() < content->ChildCount() - 1)
                ScrollRectCircle::Turn(content, true);
        }
        SetCenter(next ? next : GetFirstItem(), true);
    }
}

// ---- Lists in lists ----

Ref<ScrollView> CombinedChildScrollRect::Outer() const
{
    // The panels come before parentScroll, and the base's own choice counts only if neither is
    // set.
    if (panelScrollRect)
        return panelScrollRect;
    return parentScroll ? parentScroll : ScrollView::Outer();
}

void CombinedChildScrollRect::OnDragStart(const TouchEvent& event)
{
    HOTFIX(event);
    ScrollView::OnDragStart(event);
    // Asked after the base has seen the start, so passScroll joins only if this list took the drag
    // itself.
    if (passScroll && IsDragged())
        passScroll->OnDragStart(event);
}

void CombinedChildScrollRect::OnDrag(const TouchEvent& event)
{
    HOTFIX(event);
    if (!passScroll || !IsDragged())
        return ScrollView::OnDrag(event);
    // passScroll gets every movement; this list moves along only while the other is at its lower
    // end, where Part().y is 0.
    if (passScroll->Part().y <= 0)
        ScrollView::OnDrag(event);
    passScroll->OnDrag(event);
}

void CombinedChildScrollRect::OnDragEnd(const TouchEvent& event)
{
    HOTFIX(event);
    // Read before the base ends the drag, as IsDragged() may not tell it afterwards.
    const bool wasDragged = IsDragged();
    ScrollView::OnDragEnd(event);
    if (passScroll && wasDragged)
        passScroll->OnDragEnd(event);
}
