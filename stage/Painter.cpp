#include "stage/Painter.h"
#include "stage/Log.h"
#include "stage/Scene.h"
#include "stage/text/GlyphSheet.h"

// The meshes of all that is shown, one after another in the order of the tree, as each drew its own
struct Meshes {
    std::vector<Vertex> points;
    std::vector<uint32_t> corners; // counted from the first point of their mesh
    std::vector<Mesh::Part> parts; // counted from the first corner of their mesh
};
static Meshes meshes, before;
static std::vector<Graphic*> graphics;
static uint32_t order = 1; // raised each time when the order is made anew
static Mesh drawing;

static void DrawMesh(Graphic& graphic)
{
    drawing.Clear();
    try {
        graphic.Draw(drawing);
    } catch (...) {
        LogCaught(&graphic);
        drawing.Clear();
    }
    if (!drawing.corners.empty() && drawing.parts.empty())
        drawing.parts.emplace_back();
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

void Painter::Add(Graphic& graphic)
{
    const uint32_t point = uint32_t(meshes.points.size()), corner = uint32_t(meshes.corners.size());
    const uint32_t part = uint32_t(meshes.parts.size());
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
        graphic.area = graphic.object->Area();
        graphic.isDrawn = true;
    }
    graphic.point = point, graphic.corner = corner, graphic.part = part;
    graphic.order = order;
    graphics.push_back(&graphic);
}

void Painter::Collect(const Object& object)
{
    for (Component* component : object.components)
        if (component->IsActive() && component->Info().Is(infoOf<Graphic>))
            Add(*static_cast<Graphic*>(component));
    for (const Object* child : object.children)
        if (child->isShown)
            Collect(*child);
}

void Painter::Rebuild()
{
    std::swap(meshes, before);
    meshes.points.clear(), meshes.corners.clear(), meshes.parts.clear();
    graphics.clear();
    ++order;
    Collect(*Scene::Root());
    points.resize(meshes.points.size());
    for (const Graphic* graphic : graphics)
        Place(*graphic);
    MakeBatches();
}

void Painter::MakeBatches()
{
    batches.clear();
    corners.clear();
    for (const Graphic* graphic : graphics) {
        const uint32_t* mesh = &meshes.corners[graphic->corner];
        for (uint32_t i = 0; i < graphic->parts; ++i) {
            const Mesh::Part& part = meshes.parts[graphic->part + i];
            const uint32_t end = i + 1 < graphic->parts ? (&part)[1].begin : graphic->corners;
            if (batches.empty() || batches.back().texture != part.texture)
                batches.push_back({ part.texture, 0 });
            for (uint32_t corner = part.begin; corner < end; ++corner)
                corners.push_back(graphic->point + mesh[corner]);
            batches.back().end = uint32_t(corners.size());
        }
    }
    hasNewCorners = true;
}

void Painter::Place(const Graphic& graphic)
{
    if (!graphic.points)
        return;
    const Matrix& world = graphic.object->World();
    const Vertex* from = &meshes.points[graphic.point];
    Vertex* to = &points[graphic.point];
    for (uint32_t i = 0; i < graphic.points; ++i)
        to[i] = { world * from[i].at, from[i].uv, from[i].color };
    firstChanged = std::min(firstChanged, graphic.point);
    lastChanged = std::max(lastChanged, graphic.point + graphic.points);
}

void Painter::Redraw(Graphic& graphic)
{
    DrawMesh(graphic);
    graphic.isDrawn = true;
    graphic.area = graphic.object->Area();
    const auto sameParts = [](const Mesh::Part& a, const Mesh::Part& b) {
        return a.texture == b.texture && a.begin == b.begin;
    };
    if (drawing.points.size() != graphic.points || drawing.corners.size() != graphic.corners
        || !std::ranges::equal(drawing.parts, std::span(meshes.parts).subspan(graphic.part, graphic.parts), sameParts)
        || !std::ranges::equal(drawing.corners, std::span(meshes.corners).subspan(graphic.corner, graphic.corners))) {
        graphic.isDrawn = false; // It needs another place.
        Scene::isRearranged = true;
        return;
    }
    std::ranges::copy(drawing.points, meshes.points.begin() + graphic.point);
    Place(graphic);
}

void Painter::PlaceBelow(const Object& object)
{
    for (Component* component : object.components) {
        if (!component->IsActive() || !component->Info().Is(infoOf<Graphic>))
            continue;
        Graphic& graphic = *static_cast<Graphic*>(component);
        if (graphic.area == object.Area())
            Place(graphic);
        else
            Redraw(graphic);
    }
    for (const Object* child : object.children)
        if (child->isShown)
            PlaceBelow(*child);
}

void Painter::Update()
{
    GlyphSheet::Tidy();
    if (!Scene::isRearranged)
        for (const Ref<Graphic>& graphic : redrawn)
            if (graphic && graphic->order == order && graphic->IsActive())
                Redraw(*graphic);
    for (const Ref<Object>& object : Scene::moved) {
        if (!object)
            continue;
        object->isTouched = false;
        if (!Scene::isRearranged && object->isShown)
            PlaceBelow(*object);
    }
    redrawn.clear();
    Scene::moved.clear();
    if (std::exchange(Scene::isRearranged, false))
        Rebuild();
}
