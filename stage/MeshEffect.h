#pragma once
#include "stage/Graphic.h"
#include <span>

// Changes what the graphics of its object draw.
class MeshEffect : public Component {
public:
    virtual void Change(Mesh& mesh, const Rect& area) = 0;

    void Enabled() override { Changed(); }
    void Disabled() override { Changed(); }
    void Changed() override; // has the graphics drawn anew

protected:
    // Puts copies below the mesh, each moved by its offset, in one colour. isClear: as clear as the mesh, too
    static void PutBelow(Mesh& mesh, Color color, std::span<const Vec2> offsets, bool isClear = true);
};

// Colours from one edge to the other, over the graphic's own
class Gradient : public MeshEffect {
public:
    FIELDS(top, bottom, isSideways)
    void Change(Mesh& mesh, const Rect& area) override;

    Color top, bottom;
    bool isSideways = false; // from right (top) to left (bottom)
};

// The graphic once more below itself, in one colour
class Shadow : public MeshEffect {
public:
    FIELDS(color, offset)
    void Change(Mesh& mesh, const Rect& area) override;

    Color color { 0, 0, 0, 0.5f };
    Vec2 offset { 4, -4 };
};

// The graphic below itself on all sides, in one colour
class Outline : public MeshEffect {
public:
    FIELDS(color, width)
    void Change(Mesh& mesh, const Rect& area) override;

    Color color { 0, 0, 0, 0.5f };
    float width = 4;
};
