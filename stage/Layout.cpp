/*
 * Gives objects their sizes and places, first across and then upright, because the height of a
 * wrapped text depends on its width. What arranges joins one list when enabled and is dropped from
 * it later, when hidden or gone. Run looks at what was moved or redrawn, and a Layout works again
 * only if its Signature differs from the stored one; Now settles everything below an object at
 * once, in several rounds from above to below. WantedSize asks for sizes, down through nested
 * layouts, and Line and Grid write them with Put.
 */
#include "stage/Layout.h"
#include "stage/Graphic.h"
#include "stage/Label.h"
#include "stage/Painter.h"
#include "stage/PerRun.h"
#include "stage/Picture.h"
#include "stage/Scene.h"

COMPONENT(Layout, Component)
COMPONENT(Line, Layout)
COMPONENT(Row, Line)
COMPONENT(Column, Line)
COMPONENT(Grid, Layout)
COMPONENT(LayoutSize, Component)
COMPONENT(ContentFitter, Component)
COMPONENT(AspectFitter, Component)

// Everything that arranges, in the order in which it was shown first
static PerRun<std::vector<Ref<Component>>> all;

static void Join(Component* one)
{
    // A component that is enabled again while still on the list keeps its place and is not entered
    // twice.
    if (std::ranges::find(*all, Ref(one)) == all->end())
        all->emplace_back(one);
}

static void ForgetHidden()
{
    std::erase_if(*all, [](const Ref<Component>& one) { return !one || !one->IsActive(); });
}

void Layout::Enabled()
{
    // Signature never gives 0, so the next look arranges it in any case.
    arranged = 0;
    Join(this);
}
void ContentFitter::Enabled() { Join(this); }
void AspectFitter::Enabled() { Join(this); }

// ---- Wanted sizes ----

Vec2 Layout::WantedSize(const Object& object) { return WantedSize(object, object.Area().Size()); }

Vec2 Layout::WantedSize(const Object& object, Vec2 otherwise)
{
    // Below 0 stands for "not decided yet". Each source fills only what those before it left open:
    // a LayoutSize of (120, -1) on a label gives the width 120 and the label's own height.
    Vec2 size { -1, -1 };
    const auto fill = [&size](float width, float height) {
        if (size.x < 0)
            size.x = width;
        if (size.y < 0)
            size.y = height;
    };
    if (const Ref<LayoutSize> told = object.Find<LayoutSize>())
        fill(told->size.x, told->size.y);
    if (size.x >= 0 && size.y >= 0)
        return size;
    // One of these answers for both axes, the first that fits. A Label is a Graphic too, so it
    // must be asked before. A Layout that is switched off is passed over, and what has no size of
    // its own gets the fallback.
    if (const Ref<Layout> layout = object.Find<Layout>(); layout && layout->IsOn())
        fill(layout->Wanted(Across), layout->Wanted(Upright));
    else if (const Ref<Label> label = object.Find<Label>())
        fill(label->PreferredWidth(), label->PreferredHeight());
    else if (const Ref<Graphic> graphic = object.Find<Graphic>(); graphic && graphic->OwnSize() != Vec2())
        fill(graphic->OwnSize().x, graphic->OwnSize().y);
    else
        fill(otherwise.x, otherwise.y);
    return size;
}

std::vector<Object*> Layout::Arranged() const
{
    std::vector<Object*> children;
    for (int i = 0; i < object->ChildCount(); ++i) {
        Object& child = object->ChildAt(i);
        const Ref<LayoutSize> told = child.Find<LayoutSize>();
        if (child.IsActive() && !(told && told->isLeftOut))
            children.push_back(&child);
    }
    return children;
}

Rect Layout::Inside() const
{
    const Rect& area = object->Area();
    return { area.min + Vec2 { padding.left, padding.bottom }, area.max - Vec2 { padding.right, padding.top } };
}

// Only this axis is written, so that a turned board and a moved neighbour stay as they are.
void Layout::Put(Object& child, Axis axis, float from, float size)
{
    const Vec2 was = child.Area().Size(), now = axis == Across ? Vec2 { size, was.y } : Vec2 { was.x, size };
    if (was != now)
        child.SetAreaSize(now);
    // The object stands where its pivot is, not at its edge: from 100 with size 40 and a pivot of
    // 0.5 gives 120.
    Vec3 at = child.LocalAt();
    (axis == Across ? at.x : at.y) = from + size * Part(child.Pivot(), axis);
    child.SetLocalAt(at);
}

// ---- When ----

uint64_t Layout::Signature() const
{
    // Made of the own area and of each child's identity, present size and wanted size, in their
    // order, so that two children changing places count as well. The places of the children are
    // not in it: a child that only moved does not make its parent arrange again.
    uint64_t hash = 14695981039346656037u;
    const auto mix = [&hash](const void* bytes, size_t count) {
        for (size_t i = 0; i < count; ++i)
            hash = (hash ^ static_cast<const uint8_t*>(bytes)[i]) * 1099511628211u;
    };
    const Rect area = object->Area();
    mix(&area, sizeof area);
    for (Object* child : Arranged()) {
        const Vec2 sizes[] = { child->Area().Size(), WantedSize(*child) };
        mix(&child, sizeof child);
        mix(sizes, sizeof sizes);
    }
    return hash | 1; // never 0, which stands for "not yet"
}

bool Layout::ArrangeIfChanged(bool always)
{
    if (!always && Signature() == arranged)
        return false;
    Arrange(Across);
    Arrange(Upright);
    // Taken anew, since arranging has changed the sizes that go into it. With the one from before,
    // the next look would find a difference and arrange again for nothing.
    arranged = Signature();
    return true;
}

static int DepthOf(const Object* object)
{
    int depth = 0;
    for (; object->Parent(); object = object->Parent().Get())
        ++depth;
    return depth;
}

static bool IsBelow(const Object* object, const Object* top)
{
    // The top counts as below itself. Without a top the walk ends at nothing, and so nothing is
    // below it.
    while (object && object != top)
        object = object->Parent().Get();
    return object;
}

bool Layout::ArrangeOne(Component& component, bool always)
{
    // For the fitters, which keep no signature: they work each time, and only another size counts
    // as a change. A Layout answers for itself. Whatever is neither a Layout nor an AspectFitter
    // is taken for a ContentFitter, so nothing else may be passed in.
    const Vec2 before = component.object->Area().Size();
    if (component.Info().Is(infoOf<Layout>))
        return static_cast<Layout&>(component).ArrangeIfChanged(always);
    if (component.Info().Is(infoOf<AspectFitter>))
        static_cast<AspectFitter&>(component).Fit();
    else
        static_cast<ContentFitter&>(component).Fit();
    return component.object->Area().Size() != before;
}

// A size below may decide one above, which may decide one below: what is nested a few times settles at once.
static constexpr int rounds = 4;

void Layout::Now(Ref<Object> top)
{
    ForgetHidden();
    std::vector<std::pair<int, Component*>> order; // from above to below
    for (const Ref<Component>& one : *all)
        if (IsBelow(one->object, top.Get()))
            order.emplace_back(DepthOf(one->object), one.Get());
    std::ranges::sort(order);
    bool isSettled = false;
    // The first round arranges without asking for signatures. The later ones touch only layouts
    // whose signature differs, and end as soon as a round has changed nothing.
    for (int round = 0; round < rounds && !isSettled; ++round) {
        isSettled = true;
        // With &= the right side is always worked out, so each component has its turn even after
        // one has changed.
        for (const auto& [depth, component] : order)
            isSettled &= !ArrangeOne(*component, round == 0);
    }
}

void Layout::Now() { Now(Scene::Root()); }

void Layout::Run()
{
    if (Scene::isRearranged) {
        ForgetHidden();
        // Goes over a copy, because arranging may enable or hide components and so change the
        // list. That is also why each is checked again before its turn.
        for (const Ref<Component>& one : std::vector(*all))
            if (one && one->IsActive())
                ArrangeOne(*one, false);
    }
    // What moved or is drawn anew may have another size; and so may what is arranged because of it.
    const auto look = [](const Object* object) {
        bool hasChanged = false;
        for (int i = 0; i < object->ComponentCount(); ++i) {
            Component& component = object->ComponentAt(i);
            if (component.IsActive()
                && (component.Info().Is(infoOf<Layout>) || component.Info().Is(infoOf<ContentFitter>)
                    || component.Info().Is(infoOf<AspectFitter>)))
                hasChanged |= ArrangeOne(component, false);
        }
        return hasChanged;
    };
    const Object* seen = nullptr; // Where many children of a list have moved, it is looked at once.
    // The parent is looked at when the object itself was arranged, or when it is another parent
    // than the last one. Of 50 moved rows in a list, the first leads to a look at the list, the
    // others only if something in them changed.
    const auto lookAround = [&](const Object* object) {
        const Object* parent = object->Parent().Get();
        if ((look(object) || parent != seen) && parent)
            look(parent);
        seen = parent;
    };
    // By index and with the size read anew, because arranging may add to this list while it is
    // gone through; the same holds for the moved objects below.
    for (size_t i = 0; i < Painter::redrawn.size(); ++i)
        if (const Ref<Graphic> graphic = Painter::redrawn[i])
            lookAround(graphic->object);
    for (size_t i = 0; i < Scene::moved.size(); ++i)
        if (const Ref<Object> object = Scene::moved[i])
            lookAround(object.Get());
}

// ---- Lines ----

float Line::SizeOf(const Object& child, Axis axis) const
{
    const Sizing sizing = axis == Across ? widths : heights;
    if (sizing == Sizing::Own)
        return Part(child.Area().Size(), axis);
    // With Share, a child without a size of its own begins at nothing instead of its present size.
    // Otherwise the part it was given last time would count as wanted, and nothing would be left
    // to share out.
    return Part(sizing == Sizing::Share ? WantedSize(child, {}) : WantedSize(child), axis);
}

static float Padding(const Edges& edges, bool isAcross)
{
    return isAcross ? edges.left + edges.right : edges.bottom + edges.top;
}

float Line::Wanted(Axis axis) const
{
    float size = 0;
    const std::vector<Object*> children = Arranged();
    // Children of 40, 60 and 50 with a spacing of 10 and a padding of 5 on each side want 150 + 20
    // + 10 = 180 along the line, and 60 + 10 = 70 across it.
    for (const Object* child : children)
        size = axis == along ? size + SizeOf(*child, axis) : std::max(size, SizeOf(*child, axis));
    if (axis == along && !children.empty())
        size += spacing * float(children.size() - 1);
    return size + Padding(padding, axis == Across);
}

void Line::Arrange(Axis axis)
{
    const std::vector<Object*> children = Arranged();
    const Rect inside = Inside();
    const float start = Part(inside.min, axis), room = Part(inside.Size(), axis), side = Part(align, axis);
    const bool isShared = (axis == Across ? widths : heights) == Sizing::Share;
    if (axis != along) {
        for (Object* child : children) {
            // Across the line each child stands for itself: it fills the room when shared, or else
            // is put by the alignment. A child of 40 in a room of 100 begins at 30 when centred.
            const float size = isShared ? room : SizeOf(*child, axis);
            Put(*child, axis, start + (room - size) * side, size);
        }
        return;
    }
    // Made a float before 1 is taken off, since the count is unsigned and would wrap around when
    // there are no children.
    float used = spacing * (float(children.size()) - 1), shares = 0;
    const auto shareOf = [&](const Object& child) {
        const Ref<LayoutSize> told = child.Find<LayoutSize>();
        return !isShared ? 0 : told ? Part(told->share, axis) : 1;
    };
    for (const Object* child : children) {
        used += SizeOf(*child, axis);
        shares += shareOf(*child);
    }
    // What is left goes out by shares, on top of the sizes. A room of 300 with two children of 50,
    // a spacing of 20 and shares of 1 and 2 leaves 180, so they become 110 and 170. When there is
    // too little room nobody shrinks, and the alignment says on which side they stick out.
    const float left = room - used, share = shares > 0 ? std::max(left, 0.f) / shares : 0;
    float at = start + (shares > 0 && left > 0 ? 0 : left * side);
    for (size_t i = 0; i < children.size(); ++i) { // Columns begin above.
        // Y grows upward while places are given out from the lower edge, so a column goes through
        // its children from the last to the first.
        Object& child = *children[axis == Across ? i : children.size() - 1 - i];
        const float size = SizeOf(child, axis) + share * shareOf(child);
        Put(child, axis, at, size);
        at += size + spacing;
    }
}

// ---- Grids ----

Grid::Count Grid::Cells(int children) const
{
    // Rounded up, so that a line begun counts as a whole one: 7 children in lines of 3 need (7 +
    // 2) / 3 = 3.
    const auto lines = [children](int in) { return (children + in - 1) / std::max(in, 1); };
    // Fixed columns go before fixed rows. Never more columns than children, so that 2 children in
    // a grid of 5 are aligned as a block of 2.
    if (columns > 0)
        return { std::min(columns, std::max(children, 1)), lines(columns) };
    if (rows > 0)
        return { lines(rows), std::min(rows, std::max(children, 1)) };
    const float room = Inside().Width();
    // One spacing is added to the room because the last cell needs none behind it: 320 with cells
    // of 100 and a spacing of 10 gives 330 / 110 = 3. The small extra keeps a column that fits
    // exactly from being lost to rounding.
    const int fitting = std::max(1, int((room + spacing.x + 0.001f) / std::max(cell.x + spacing.x, 1.f)));
    return { std::min(fitting, std::max(children, 1)), lines(fitting) };
}

float Grid::Wanted(Axis axis) const
{
    const Count count = Cells(int(Arranged().size()));
    const int cells = axis == Across ? count.columns : count.rows;
    return Part(cell, axis) * float(cells) + Part(spacing, axis) * float(std::max(cells - 1, 0))
        + Padding(padding, axis == Across);
}

void Grid::Arrange(Axis axis)
{
    const std::vector<Object*> children = Arranged();
    const Count count = Cells(int(children.size()));
    const Rect inside = Inside();
    const int cells = axis == Across ? count.columns : count.rows;
    const float step = Part(cell + spacing, axis), whole = step * float(cells) - Part(spacing, axis);
    // The whole block of cells is aligned, not each line, so an unfinished last line keeps to the
    // columns above it.
    const float start = Part(inside.min, axis) + (Part(inside.Size(), axis) - whole) * Part(align, axis);
    // Places are counted from the left and from below, so the right corners turn the columns
    // around and the upper ones the rows.
    const bool isFromEnd = axis == Across ? from == Corner::UpperRight || from == Corner::LowerRight
                                          : from == Corner::UpperLeft || from == Corner::UpperRight;
    for (int i = 0; i < int(children.size()); ++i) {
        // With 7 children in 3 columns, child 5 stands in column 2 of row 1; when filled upright,
        // with 3 rows, in column 1 and row 2.
        const int column = isUpright ? i / count.rows : i % count.columns;
        const int row = isUpright ? i % count.rows : i / count.columns;
        const int place = axis == Across ? column : row;
        Put(*children[i], axis, start + step * float(isFromEnd ? cells - 1 - place : place), Part(cell, axis));
    }
}

// ---- Fitters ----

void ContentFitter::Fit()
{
    // What has nothing to be measured by keeps its size, because WantedSize then falls back on the
    // present one.
    const Vec2 before = object->Area().Size();
    if (width)
        object->SetAreaSize({ Layout::WantedSize(*object).x, before.y });
    if (height) // now that the width is known, and with it where the text breaks
        object->SetAreaSize({ object->Area().Width(), Layout::WantedSize(*object).y });
}

void AspectFitter::Fit()
{
    const Vec2 own = object->Area().Size();
    // The ratio is width by height: 50 high at 1.5 becomes 75 wide.
    if (mode == Aspect::WidthFromHeight)
        return object->SetAreaSize({ own.y * ratio, own.y });
    if (mode == Aspect::HeightFromWidth)
        return object->SetAreaSize({ own.x, own.x / ratio });
    // The modes from here on measure the parent, so the object must have one.
    const Vec2 room = object->Parent()->Area().Size();
    constexpr float hair = 0.01f; // What would leave no more than a hairline free fills all of it.
    if (std::abs(room.x / (room.y * ratio) - 1) < hair)
        return object->SetAreaSize(room);
    const bool isWide = room.x > room.y * ratio; // The room is wider than what it shall hold.
    // In a room of 200 by 100 with a ratio of 1, Inside takes the height and gives 100 by 100. The
    // other mode takes the width and gives 200 by 200, which covers the room and goes over its
    // edge.
    const float height = isWide == (mode == Aspect::Inside) ? room.y : room.x / ratio;
    object->SetAreaSize({ height * ratio, height });
}
