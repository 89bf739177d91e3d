/*
 * Brings an entry of a scroll view to the middle once the view has slowed down. The end of a drag,
 * or Init, leads to MoveCheck, whose routine waits for a low speed, lets SetCenterTargetPos choose
 * the entry and starts the glide with BeginMoving. Update then moves the content from startPos to
 * target, while AfterUpdate holds the view's own motion back. RecetChirdMini changes only the
 * choice, the set-up and what happens on arrival, and measures each drag from the place where the
 * last glide ended.
 */
#include "widgets/ScrollRectChildCenter.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Tween.h"
#include "widgets/ScrollRectCircle.h"
#include <fmt/format.h>

COMPONENT(ScrollRectChildCenter, Component)
COMPONENT(RecetChirdMini, ScrollRectChildCenter)

void ScrollRectChildCenter::Created()
{
    scrollRect = Find<ScrollView>();
    src = Find<ScrollRectCircle>();
    scrollRect->onMove.Add(this, [this](Vec2) { ValueChange(); });
    scrollRect->onEnd.Add(this, [this](const TouchEvent&) { MoveCheck(); });
}

// The first and the last entry can come to the middle, too.
void ScrollRectChildCenter::Init()
{
    HOTFIX();
    const Ref<Object> content = scrollRect->content;
    if (!content || content->ChildCount() == 0)
        return;
    if (const Ref<Layout> layout = content->Find<Layout>()) {
        const Vec2 first = content->ChildAt(0).Area().Size(),
                   last = content->ChildAt(content->ChildCount() - 1).Area().Size();
        // The room left beside an end entry is halved: a view of 600 and an entry of 100 give a
        // padding of 250. An entry larger than the view gets none.
        const auto half = [](float room) { return std::max(0.f, std::trunc(room / 2)); };
        const Vec2 view = object->Area().Size();
        if (scrollRect->goesAcross) {
            layout->padding.left = half(view.x - first.x);
            layout->padding.right = half(view.x - last.x);
        } else {
            layout->padding.top = half(view.y - first.y);
            layout->padding.bottom = half(view.y - last.y);
        }
        layout->Changed();
    }
    // An inactive one can wait, since Enabled calls Init again.
    if (IsActive())
        MoveCheck();
}

// ---- Which entry ----

Vec2 ScrollRectChildCenter::Away(const Object& entry) const
{
    // Measures from centre to centre. Subtracting the result from the content's place therefore
    // centres the entry.
    return (scrollRect->content->LocalAt() + entry.LocalAt()).Flat() + entry.Area().Centre() - object->Area().Centre();
}

Ref<Object> ScrollRectChildCenter::Nearest(Vec2 place) const
{
    Ref<Object> nearest;
    float least = INFINITY;
    for (const Ref<Object>& entry : scrollRect->content->Children()) {
        const Vec2 away = Away(*entry) - place;
        // Only the list's own direction counts; hidden entries are skipped, and the earlier of two
        // equally near ones wins.
        const float far = std::abs(scrollRect->goesAcross ? away.x : away.y);
        if (!entry->IsShown() || far >= least)
            continue;
        nearest = entry;
        least = far;
    }
    return nearest;
}

void ScrollRectChildCenter::SetCenterTargetPos()
{
    HOTFIX();
    currentCenter = Nearest({});
    // Without a shown entry the target is the present place, so the glide goes nowhere.
    target = scrollRect->content->LocalAt().Flat() - (currentCenter ? Away(*currentCenter) : Vec2());
}

void ScrollRectChildCenter::SetCenter(std::string_view sceneObjectName)
{
    HOTFIX(sceneObjectName);
    if (scrollRect && scrollRect->content)
        SetCenter(scrollRect->content->Child(sceneObjectName));
}

void ScrollRectChildCenter::SetCenter(Ref<Object> goCenter)
{
    HOTFIX(goCenter);
    const Ref<Object> content = scrollRect ? scrollRect->content : nullptr;
    if (!goCenter || !content || goCenter->Parent() != content)
        return;
    currentCenter = goCenter;
    // The waiting routine would otherwise wake later and choose an entry by itself.
    Component::Stop(waiting);
    if (src) {
        src->isDraging = true;
        // Turns the circle until the entry has the middle index, with neighbours on both sides: of
        // five entries that is index 2.
        const int middle = content->ChildCount() / 2;
        while (goCenter->Index() != middle)
            ScrollRectCircle::Turn(content, goCenter->Index() > middle);
    }
    // The turns changed the order, so the places must be laid out anew before Away measures them.
    Layout::Now(content);
    target = content->LocalAt().Flat() - Away(*goCenter);
    content->SetLocalAt(
        scrollRect->goesAcross ? Vec2 { target.x, content->LocalAt().y } : Vec2 { content->LocalAt().x, target.y });
    // The content is already there. The glide covers no more way, but it tells the listeners
    // through ValueChange and ends in OnMoved.
    BeginMoving();
}

// ---- Gliding ----

void ScrollRectChildCenter::MoveCheck()
{
    HOTFIX();
    // Keeps a single routine waiting, however often this is called.
    Component::Stop(waiting);
    waiting = Start(SetChildCenter());
}

Routine ScrollRectChildCenter::SetChildCenter()
{
    HOTFIX_ROUTINE();
    const auto isSlow = [this] {
        const Vec2 speed = scrollRect->Velocity();
        return !scrollRect->IsDragged() && std::abs(scrollRect->goesAcross ? speed.x : speed.y) < minSpeed;
    };
    // Goes on only when no finger holds the list and its speed along its own direction is below
    // minSpeed.
    WAIT(When(isSlow));
    if (src)
        src->isDraging = true;
    Layout::Now(scrollRect->content); // This may be the first frame.
    SetCenterTargetPos();
    BeginMoving();
}

void ScrollRectChildCenter::BeginMoving()
{
    startPos = scrollRect->content->LocalAt().Flat();
    t = 0;
    autoMoving = true;
    ValueChange();
}

void ScrollRectChildCenter::Update()
{
    HOTFIX();
    if (!autoMoving)
        return;
    const Ref<Object> content = scrollRect->content;
    if (scrollRect->IsDragged() || !content) { // The finger takes over.
        autoMoving = false;
        return;
    }
    // A moveTime of 0 sets t past 1 at once, so the content arrives in this very frame and no
    // division by 0 takes place.
    t = moveTime > 0 ? t + Clock::step / moveTime : 2;
    const Vec2 at = Mix(startPos, target, Eased(Ease::Out, std::min(t, 1.f)));
    // Only the list's direction glides; the other coordinate stays as it was at the start.
    content->SetLocalAt(scrollRect->goesAcross ? Vec2 { at.x, startPos.y } : Vec2 { startPos.x, at.y });
    if (t <= 1)
        return;
    // Cleared before OnMoved, so that an override finds the glide finished.
    autoMoving = false;
    OnMoved();
}

void ScrollRectChildCenter::AfterUpdate()
{
    HOTFIX();
    // Otherwise the view's remaining speed would work against the glide.
    if (autoMoving)
        scrollRect->Stop();
}

void ScrollRectChildCenter::ValueChange()
{
    HOTFIX();
    // Spares the measuring when nobody listens; a single entry is not reported.
    if (onItemChanged.IsEmpty() || scrollRect->content->ChildCount() < 2)
        return;
    for (const Ref<Object>& entry : scrollRect->content->Children()) {
        const Vec2 away = Away(*entry), size = entry->Area().Size();
        const float far = std::abs(scrollRect->goesAcross ? away.x : away.y);
        const float whole = scrollRect->goesAcross ? size.x : size.y;
        onItemChanged(entry, whole > 0 ? std::min(far / whole, 1.f) : 0);
    }
}

// ---- Pages ----

void RecetChirdMini::Init()
{
    HOTFIX();
    // Unlike the base's Init, this one leaves the layout's padding alone.
    if (scrollRect->content && scrollRect->content->ChildCount() > 0)
        MoveCheck();
}

void RecetChirdMini::SetCenterTargetPos()
{
    HOTFIX();
    // The nearest entry is chosen first and stands wherever the code below returns early.
    ScrollRectChildCenter::SetCenterTargetPos();
    const float width = object->Area().Width(), x = scrollRect->content->LocalAt().x;
    WriteLog(LogKind::Error, fmt::format("{}", width)); // The uploaded log tells of odd screens.
    const float way = startScrollX ? x - *startScrollX : 0;
    // Before the first rest `way` is 0, which ends here. So does a short drag, and one of a whole
    // width or more, for which the nearest page is right already.
    if (!scrollRect->goesAcross || std::abs(way) <= width * scrollRate || std::abs(way) >= width)
        return;
    const float page = *startScrollX + (way < 0 ? -width : width);
    // With a width of 400, a rest at 0 and a drag to -150, the way exceeds 100 and `page` is -400.
    // The page that belongs there now lies 250 from the middle, which is x - page.
    const Vec2 middle { x - page, 0 }; // what will be there
    const Ref<Object> next = Nearest(middle);
    // Nearest always gives the closest shown entry, even a distant one; more than half a width
    // off, it is not the page sought.
    if (!next || std::abs(Away(*next).x - middle.x) > width / 2)
        return; // The list ends here.
    currentCenter = next;
    target.x = page;
}

void RecetChirdMini::OnMoved()
{
    if (src)
        src->isDraging = false;
    // The next drag is measured from here.
    startScrollX = scrollRect->content->LocalAt().x;
}
