/*
 * Turns the shown tree into points, corners and batches. Rebuild walks the tree and lines up the
 * meshes of its graphics, each in its own space; Place carries them into the screen's space.
 * PlaceClips and FirstSeen read those placed points, and MakeBatches starts at the entry that
 * FirstSeen returns, so this order has to be kept. Update takes a shorter way, placing or
 * redrawing single graphics, as long as the tree is not rearranged and a new mesh fits where the
 * old one was.
 */
#include "stage/Painter.h"
#include "stage/Group.h"
#include "stage/Log.h"
#include "stage/Mask.h"
#include "stage/MeshEffect.h"
#include "stage/Raised.h"
#include "stage/Scene.h"
#include "stage/text/GlyphSheet.h"
#include <array>

namespace {
// The meshes of all that is shown, one after another in the order of the tree, as each drew its own
struct Meshes {
    std::vector<Vertex> points;
    std::vector<uint32_t> corners; // counted from the first point of their mesh
    std::vector<Mesh::Part> parts; // counted from the first corner of their mesh
};
// One step of drawing. Its clip is an index into clips, where 0 stands for the canvas without a
// mask. A mask that is not plain gives two entries, Begin before its children and Through after
// them.
struct Entry {
    Graphic* graphic;
    int clip;
    Painter::Step step;
};
}
// The second one is the former state of the first; Rebuild swaps them, and Add copies from it what
// need not be drawn again.
static Meshes meshes, before;
static std::vector<Entry> entries;
static uint32_t order = 1;         // raised each time when the order is made anew
static bool isMingled = false;     // Some are drawn earlier than their place says, to share a batch.
static uint32_t firstSeen = 0;     // The point where the last one begins that covers all before it,
static uint32_t partsCovered = 0;  // and how many parts lie below it
static bool hasMoved = false;      // one of those that are seen
static bool hasOtherSharp = false; // One was put on whole pixels, or is no longer there.
static Mesh drawing;

// ---- One graphic ----

void Painter::DrawMesh(Graphic& graphic)
{
    drawing.Clear();
    // Kept so that Add and PlaceBelow can tell whether the mesh still fits the rectangle. isDrawn
    // is set before Draw is tried, so a graphic that throws counts as drawn, with an empty mesh,
    // and is not tried again at each move.
    graphic.area = graphic.object->Area();
    graphic.isDrawn = true;
    try {
        graphic.Draw(drawing);
        if (!drawing.corners.empty() && drawing.parts.empty())
            drawing.parts.emplace_back();
        for (Component* component : graphic.object->components)
            if (component->IsActive() && component->Info().Is(infoOf<MeshEffect>))
                static_cast<MeshEffect*>(component)->Change(drawing, graphic.area);
    } catch (...) {
        LogCaught(&graphic);
        drawing.Clear();
    }
    for (size_t i = 0; i < drawing.parts.size(); ++i) {
        if (drawing.parts[i].blend != Blend::Add)
            continue;
        // What covers nothing adds to what is there.
        const size_t end = i + 1 < drawing.parts.size() ? drawing.parts[i + 1].begin : drawing.corners.size();
        for (size_t corner = drawing.parts[i].begin; corner < end; ++corner)
            drawing.points[drawing.corners[corner]].color &= 0xffffff;
    }
}

template <class T> static void Append(std::vector<T>& to, const std::vector<T>& from, uint32_t first, uint32_t count)
{
    to.insert(to.end(), from.begin() + first, from.begin() + first + count);
}

void Painter::Add(Graphic& graphic, float opacity)
{
    const uint32_t point = uint32_t(meshes.points.size()), corner = uint32_t(meshes.corners.size());
    const uint32_t part = uint32_t(meshes.parts.size());
    // Rebuild has raised order already, so order − 1 means that the graphic was part of the last
    // building and its offsets hold for the former meshes. One that was left out then has outdated
    // offsets and is drawn again.
    if (graphic.isDrawn && graphic.order == order - 1 && graphic.area == graphic.object->Area()) {
        Append(meshes.points, before.points, graphic.point, graphic.points);
        Append(meshes.corners, before.corners, graphic.corner, graphic.corners);
        Append(meshes.parts, before.parts, graphic.part, graphic.parts);
    } else {
        DrawMesh(graphic);
        meshes.points.insert(meshes.points.end(), drawing.points.begin(), drawing.points.end());
        meshes.corners.insert(meshes.corners.end(), drawing.corners.begin(), drawing.corners.end());
        meshes.parts.insert(meshes.parts.end(), drawing.parts.begin(), drawing.parts.end());
        graphic.points = uint32_t(drawing.points.size());
        graphic.corners = uint32_t(drawing.corners.size());
        graphic.parts = uint32_t(drawing.parts.size());
    }
    graphic.point = point, graphic.corner = corner, graphic.part = part;
    graphic.order = order;
    graphic.opacity = opacity;
}

static uint32_t Fade(uint32_t color, uint32_t opacity)
{
    // Fades two bytes at a time, with opacity from 0 to 256: 200 at 128 gives 200 · 128 >> 8 =
    // 100. A product is at most 255 · 256 = 65280, so it stays within 16 bits and does not spill
    // into its neighbour.
    const uint32_t even = (color & 0xff00ff) * opacity >> 8 & 0xff00ff;
    return even | ((color >> 8 & 0xff00ff) * opacity & 0xff00ff00);
}

// Turned inside out, so the first point that Include adds becomes both min and max.
static constexpr Rect nowhere { { INFINITY, INFINITY }, { -INFINITY, -INFINITY } };
static constexpr Rect everywhere { nowhere.max, nowhere.min };

static void Include(Rect& area, Vec2 at)
{
    area.min = { std::min(area.min.x, at.x), std::min(area.min.y, at.y) };
    area.max = { std::max(area.max.x, at.x), std::max(area.max.y, at.y) };
}

void Painter::Rest()
{
    stirred = 0;
    stirredArea = nowhere;
}

// How far one sees that a corner has changed: in points, or in shades of a 64th.
static float Difference(const Vertex& before, const Vertex& now)
{
    const Vec2 way = now.at - before.at;
    float most = std::max(std::abs(way.x), std::abs(way.y));
    // A quarter of the largest step in one of the four bytes: from 100 to 180 weighs as much as a
    // way of 20 points.
    if (before.color != now.color)
        for (int byte = 0; byte < 32; byte += 8)
            most = std::max(most, std::abs(float(before.color >> byte & 255) - float(now.color >> byte & 255)) / 4);
    return before.uv == now.uv ? most : INFINITY;
}

void Painter::Place(Graphic& graphic)
{
    if (!graphic.points)
        return;
    Matrix world = graphic.object->World();
    const bool isSharp = graphic.isOnPixels && world.x == Vec3 { 1, 0, 0 } && world.y == Vec3 { 0, 1, 0 };
    hasOtherSharp |= std::exchange(graphic.isSharp, isSharp) != isSharp;
    if (isSharp) {
        // The world's origin is the middle of the canvas, so half its size is added to count
        // pixels from the corner, and taken off again.
        const Vec2 corner = Scene::CanvasSize() / 2, at = world.at.Flat() + corner;
        world.at = Vec2 { GlyphSheet::Snap(at.x), GlyphSheet::Snap(at.y) } - corner;
    }
    const Vertex* from = &meshes.points[graphic.point];
    Vertex* to = &points[graphic.point];
    const uint32_t opacity = uint32_t(std::min(graphic.opacity, 1.f) * 256);
    float most = 0;
    Rect area = nowhere;
    for (uint32_t i = 0; i < graphic.points; ++i) {
        const Vertex now { world * from[i].at, from[i].uv,
            opacity < 256 ? Fade(from[i].color, opacity) : from[i].color };
        most = std::max(most, Difference(to[i], now));
        // The old point is still in place here. Both go in, since a graphic that moves also
        // changes the picture where it was.
        Include(area, to[i].at);
        Include(area, now.at);
        to[i] = now;
    }
    // Points before firstSeen lie under something that covers all. They are written but not
    // counted as changed; FirstSeen marks all points as changed once that limit shifts.
    if (graphic.point < firstSeen)
        return;
    hasMoved = true;
    if (most > 0) {
        stirred += most;
        farthest = std::max(farthest, most);
        Include(stirredArea, area.min);
        Include(stirredArea, area.max);
    }
    firstChanged = std::min(firstChanged, graphic.point);
    lastChanged = std::max(lastChanged, graphic.point + graphic.points);
}

void Painter::Redraw(Graphic& graphic)
{
    DrawMesh(graphic);
    const auto isSamePart = [](const Mesh::Part& a, const Mesh::Part& b) {
        return a.texture == b.texture && a.begin == b.begin;
    };
    const auto former = [&](const auto& all, uint32_t first, uint32_t count) {
        return std::span(all).subspan(first, count);
    };
    // A mesh is replaced in place only if its number of points, its corners and its parts stay the
    // same. The batches hold corners made from the old ones, and a mesh grown from 16 to 20 points
    // would run into the next one.
    if (drawing.points.size() != graphic.points
        || !std::ranges::equal(drawing.corners, former(meshes.corners, graphic.corner, graphic.corners))
        || !std::ranges::equal(drawing.parts, former(meshes.parts, graphic.part, graphic.parts), isSamePart)) {
        graphic.isDrawn = false; // It needs another place.
        Scene::isRearranged = true;
        return;
    }
    std::ranges::copy(drawing.points, meshes.points.begin() + graphic.point);
    Place(graphic);
}

// Reads the placed points, so Place must have run. Without points min stays above max, and a mask
// like that leaves its clip an empty area.
Rect Painter::Bounds(const Graphic& graphic)
{
    Rect bounds { { 1e9f, 1e9f }, { -1e9f, -1e9f } };
    for (uint32_t i = graphic.point; i < graphic.point + graphic.points; ++i) {
        const Vec2 at = points[i].at;
        bounds.min = { std::min(bounds.min.x, at.x), std::min(bounds.min.y, at.y) };
        bounds.max = { std::max(bounds.max.x, at.x), std::max(bounds.max.y, at.y) };
    }
    return bounds;
}

// ---- The tree ----

float Painter::OpacityOf(const Object& object)
{
    float opacity = 1;
    for (const Component* component : object.components)
        if (component->IsActive() && component->Info().Is(infoOf<Group>))
            opacity *= std::clamp(static_cast<const Group*>(component)->Opacity(), 0.f, 1.f);
    return opacity;
}

void Painter::Collect(const Object& object, float opacity, int clip)
{
    if (&object == leftOut)
        return;
    if (Group::Count())
        opacity *= OpacityOf(object);
    const int outer = clip;
    // Graphics of this object are entered with outer, so a mask here cuts only what lies below the
    // object. Several masks on one object nest, each having the one before as its above.
    for (Component* component : object.components) {
        if (!component->IsActive() || !component->Info().Is(infoOf<Graphic>))
            continue;
        Graphic& graphic = *static_cast<Graphic*>(component);
        Add(graphic, opacity);
        if (!component->Info().Is(infoOf<Mask>)) {
            entries.push_back({ &graphic, outer, Step::Draw });
            continue;
        }
        Mask& mask = static_cast<Mask&>(graphic);
        clips.push_back({ &mask, clip, mask.IsPlain(), {} });
        clip = int(clips.size()) - 1;
        if (!mask.IsPlain())
            entries.push_back({ &graphic, clip, Step::Begin });
    }
    for (const Object* child : object.children)
        if (child->isShown && !Raised::Is(*child))
            Collect(*child, opacity, clip);
    for (; clip != outer; clip = clips[clip].above)
        if (!clips[clip].isPlain)
            entries.push_back({ clips[clip].mask, clip, Step::Through });
}

void Painter::Rebuild(const Object& root)
{
    std::swap(meshes, before);
    meshes.points.clear(), meshes.corners.clear(), meshes.parts.clear();
    entries.clear();
    clips.assign(1, {});
    ++order;
    firstSeen = partsCovered = 0;
    Collect(root, 1, 0);
    // Raised objects come after the rest of the tree and so lie above it. They get clip 0 and
    // escape the masks, yet still fade with the groups above them. For one that is not below root
    // the walk ends at null, and it is left out.
    for (const Raised* raised : Raised::All()) {
        float opacity = 1;
        const Object* above = raised->object->parent;
        for (; above && above != &root; above = above->parent)
            opacity *= OpacityOf(*above);
        if (above)
            Collect(*raised->object, opacity * OpacityOf(root), 0);
    }
    points.resize(meshes.points.size());
    // The points at a given offset may have belonged to another graphic until now, so the
    // differences that Place finds say nothing, and everything counts as changed.
    stirred = INFINITY;
    stirredArea = everywhere;
    for (const Entry& entry : entries)
        if (entry.step == Step::Draw)
            Place(*entry.graphic);
    // Masks have no Draw entry, so the loop before did not place them.
    for (size_t i = 1; i < clips.size(); ++i)
        Place(*clips[i].mask);
}

void Painter::PlaceBelow(const Object& object, float opacity)
{
    if (Group::Count())
        opacity *= OpacityOf(object);
    for (Component* component : object.components) {
        if (!component->IsActive() || !component->Info().Is(infoOf<Graphic>))
            continue;
        Graphic& graphic = *static_cast<Graphic*>(component);
        graphic.opacity = opacity;
        // Only the rectangle decides whether the mesh must be drawn anew; for a mere move, turn or
        // fade the old one is placed again.
        if (graphic.area == object.Area())
            Place(graphic);
        else
            Redraw(graphic);
    }
    for (const Object* child : object.children)
        if (child->isShown)
            PlaceBelow(*child, opacity);
}

// False: the masks need another order, because one was turned.
bool Painter::PlaceClips()
{
    const Vec2 half = Scene::CanvasSize() / 2;
    clips[0].area = { -half, half };
    // Collect adds an outer mask before those inside it, so the clip above has a smaller index and
    // its area is ready. On a canvas from −100 to 100, a mask from 50 to 300 leaves 50 to 100.
    for (size_t i = 1; i < clips.size(); ++i) {
        Clip& clip = clips[i];
        if (clip.isPlain != clip.mask->IsPlain())
            return false;
        const Rect own = Bounds(*clip.mask), &above = clips[clip.above].area;
        clip.area = { { std::max(own.min.x, above.min.x), std::max(own.min.y, above.min.y) },
            { std::min(own.max.x, above.max.x), std::min(own.max.y, above.max.y) } };
    }
    return true;
}

// ---- Batches ----

namespace {
// Which of 64 × 64 fields of the canvas something covers
struct Cover {
    std::array<uint64_t, 64> rows {};

    struct Part {
        int first, last;
        uint64_t columns;
    };
    static Part Of(const Rect& bounds, Vec2 canvas)
    {
        // The middle of the canvas falls into field 32. What lies outside is clamped to the border
        // fields, which also keeps the shifts below between 0 and 63. Columns 2 to 4 set the bits
        // 2, 3 and 4. Neighbours may share a field without touching; that costs a batch, not the
        // right order.
        const auto field = [](float at, float size) { return std::clamp(int((at / size + 0.5f) * 64), 0, 63); };
        const int left = field(bounds.min.x, canvas.x), right = field(bounds.max.x, canvas.x);
        return { field(bounds.min.y, canvas.y), field(bounds.max.y, canvas.y), ~0ull >> (63 - right) & ~0ull << left };
    }
    bool Touches(const Part& part) const
    {
        for (int row = part.first; row <= part.last; ++row)
            if (rows[row] & part.columns)
                return true;
        return false;
    }
    void Add(const Part& part)
    {
        for (int row = part.first; row <= part.last; ++row)
            rows[row] |= part.columns;
    }
};
}

// One rectangle that nothing is seen through, and nothing beside it: each of its corners lies beyond another one of the
// canvas.
bool Painter::CoversAll(const Graphic& graphic)
{
    if (graphic.points != 4 || graphic.parts != 1)
        return false;
    const Vec2 half = Scene::CanvasSize() / 2;
    int beyond = 0;
    for (const auto& [at, uv, color] : std::span(points).subspan(graphic.point, 4)) {
        if (std::abs(at.x) < half.x || std::abs(at.y) < half.y || color >> 24 < 255)
            return false;
        // Each quadrant has a bit: lower left 1, lower right 2, upper left 4, upper right 8. Only
        // four corners in four different quadrants make 15.
        beyond |= 1 << ((at.x > 0) + 2 * (at.y > 0));
    }
    const Mesh::Part& part = meshes.parts[graphic.part];
    return beyond == 15 && part.blend == Blend::Normal && (!part.texture || part.texture->isOpaque);
}

// What lies below the last one that covers everything is left out until that one moves.
size_t Painter::FirstSeen()
{
    size_t from = entries.size();
    // Searched from the top down, so the last covering one is found. As it has clip 0, no mask is
    // open at that place, and no Begin is cut off from its Through.
    while (from > 0) {
        const Entry& entry = entries[--from];
        if (entry.step == Step::Draw && !entry.clip && CoversAll(*entry.graphic))
            break;
    }
    const uint32_t seen = from ? entries[from].graphic->point : 0;
    partsCovered = from ? entries[from].graphic->part : 0;
    if (std::exchange(firstSeen, seen) != seen) {
        stirred = INFINITY;
        stirredArea = everywhere;
        firstChanged = 0;
        lastChanged = uint32_t(points.size());
    }
    return from;
}

// Each part of a mesh goes into the last batch of its texture, if nothing that came since lies below it: so texts share
// one batch, and the pictures that they stand on another.
void Painter::MakeBatches(size_t from)
{
    // A part of a mesh with the batch chosen for it. The corners are written in a second pass,
    // when the size of each batch is known and the corners of one batch can lie together.
    struct Piece {
        const Graphic* graphic;
        uint32_t begin, end; // its corners
        uint32_t batch;
    };
    static std::vector<Piece> pieces;
    static std::vector<Cover> covers; // of each batch
    constexpr size_t farthest = 8;    // so many batches back

    pieces.clear(), covers.clear(), batches.clear();
    isMingled = from > 0; // What covers the others may move.
    hasOtherSharp = false;
    size_t first = 0; // the first batch that may still be added to
    const auto open = [&](const Batch& batch) {
        batches.push_back(batch);
        covers.emplace_back();
    };
    const Vec2 canvas = Scene::CanvasSize();
    for (const Entry& entry : std::span(entries).subspan(from)) {
        const Graphic& graphic = *entry.graphic;
        const int clip = entry.step == Step::Through ? clips[entry.clip].above : entry.clip;
        // Nothing may join a batch from before a mask opens or closes, hence the new first. The
        // batch opened here has no corners; when a mask closes, its own mesh follows as Through,
        // under the clip outside it.
        if (entry.step != Step::Draw) {
            open({ entry.step == Step::Begin ? Step::Begin : Step::End, clip, {}, 0 });
            first = batches.size();
        }
        if (entry.step == Step::Begin || !graphic.points)
            continue;
        const Cover::Part cover = Cover::Of(Bounds(graphic), canvas);
        for (uint32_t i = 0; i < graphic.parts; ++i) {
            const Mesh::Part& part = meshes.parts[graphic.part + i];
            size_t batch = batches.size();
            // Looks back over at most eight batches. A fitting one is taken even if it overlaps,
            // since the part comes after the others in it. One that does not fit but shares a
            // field must stay below, so the search ends there. With text, picture, text, the
            // second text joins the first unless it touches the picture.
            for (size_t at = batch; at > first && at + farthest > batches.size(); --at) {
                const Batch& other = batches[at - 1];
                if (other.texture == part.texture && other.clip == clip && other.step == entry.step) {
                    batch = at - 1;
                    break;
                }
                if (covers[at - 1].Touches(cover))
                    break;
            }
            if (batch == batches.size())
                open({ entry.step, clip, part.texture, 0 });
            isMingled |= batch + 1 < batches.size();
            covers[batch].Add(cover);
            const uint32_t end = i + 1 < graphic.parts ? (&part)[1].begin : graphic.corners;
            pieces.push_back({ &graphic, part.begin, end, uint32_t(batch) });
            batches[batch].end += end - part.begin;
            // One graphic off the pixel grid is enough to make the whole batch not sharp.
            batches[batch].isSharp &= graphic.isSharp;
        }
        if (entry.step == Step::Through)
            first = batches.size();
    }

    // Counts of 6, 12 and 6 become the starts 0, 6 and 18. Writing moves them on to 6, 18 and 24,
    // so afterwards a batch begins where the one before it ends.
    uint32_t total = 0;
    for (Batch& batch : batches) // For now `end` is where its next corner goes.
        total += std::exchange(batch.end, total);
    corners.resize(total);
    for (const Piece& piece : pieces) {
        const uint32_t* own = &meshes.corners[piece.graphic->corner];
        uint32_t& end = batches[piece.batch].end;
        for (uint32_t corner = piece.begin; corner < piece.end; ++corner)
            corners[end++] = piece.graphic->point + own[corner];
    }
    hasNewCorners = true;
}

// ---- The frame ----

void Painter::Update()
{
    GlyphSheet::Tidy();
    if (!Scene::isRearranged && Scene::moved.empty() && redrawn.empty())
        return;
    // Only a graphic that is part of the present building is redrawn, as its offsets mean nothing
    // otherwise. Redraw may find no room and set isRearranged; the rest is then left to Rebuild,
    // which draws whatever has isDrawn off.
    for (const Ref<Graphic>& graphic : redrawn)
        if (!Scene::isRearranged && graphic && !graphic->isDrawn && graphic->order == order && graphic->IsActive())
            Redraw(*graphic);
    for (const Ref<Object>& object : Scene::moved) {
        if (!object)
            continue;
        // Taken back even when everything is rebuilt: otherwise Touch would take the object for
        // listed and not list it again.
        object->isTouched = false;
        if (Scene::isRearranged || !object->isShown)
            continue;
        float opacity = 1;
        if (Group::Count())
            for (const Object* above = object->parent; above; above = above->parent)
                opacity *= OpacityOf(*above);
        PlaceBelow(*object, opacity);
    }
    redrawn.clear();
    Scene::moved.clear();

    // What moved may lie above or below something else now.
    bool needsBatches = hasMoved && (isMingled || hasOtherSharp);
    // Clips are placed only if nothing was rearranged, since their masks may be gone otherwise.
    // The flag is cleared before Rebuild, so a change made while something draws itself is kept
    // for the next Update.
    if (Scene::isRearranged || !PlaceClips()) {
        Scene::isRearranged = false;
        Rebuild(*Scene::Root());
        PlaceClips();
        needsBatches = true;
    }
    if (needsBatches)
        MakeBatches(FirstSeen());
    hasMoved = false;
}

void Painter::KeepCovered()
{
    // Their graphics are in no batch, so their textures are marked as used here.
    for (const Mesh::Part& part : std::span(meshes.parts).first(partsCovered))
        if (part.texture)
            part.texture->lastDrawing = Texture::drawings;
}

// A script may play for hours without looking: what is gone by then is forgotten.
template <class T> static void ForgetGone(std::vector<Ref<T>>& list)
{
    // Cleans up only when the next entry would make the list grow, so the cost of going through it
    // is spread over many entries.
    if (list.size() == list.capacity())
        std::erase_if(list, [](const Ref<T>& one) { return !one; });
}

void Painter::Skip()
{
    ForgetGone(Scene::moved);
    ForgetGone(redrawn);
}

Rect Painter::Show(const Object& object)
{
    // Works off what moved or was to be redrawn while the whole tree is still lined up; Rebuild
    // then takes in this branch alone.
    Update();
    Rebuild(object);
    Rect whole = entries.empty() ? Rect { {}, { 1, 1 } } : Bounds(*entries.front().graphic);
    for (const Entry& entry : entries) {
        const Rect one = Bounds(*entry.graphic);
        whole.min = { std::min(whole.min.x, one.min.x), std::min(whole.min.y, one.min.y) };
        whole.max = { std::max(whole.max.x, one.max.x), std::max(whole.max.y, one.max.y) };
    }
    PlaceClips();
    MakeBatches(0);
    for (Batch& batch : batches) // The picture begins anywhere between two pixels.
        batch.isSharp = false;
    // The meshes hold just this branch now, so the next Update has to build the whole scene again.
    Scene::isRearranged = true;
    return whole;
}
