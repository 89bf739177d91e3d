#pragma once
#include "stage/Object.h"

// Arrangements. A layout places the shown children of its object when something that it goes by has changed: which
// children there are, their order and sizes, its own size. In between they may be moved freely. A layout that is taken
// off leaves them where they are.

enum class Sizing {
    Own,    // The child keeps its size.
    Wanted, // as large as its content wants
    Share,  // that, and an equal share of the room that is left
};
CHOICES(Sizing, Own, Wanted, Share)

class Layout : public Component {
public:
    FIELDS(padding, align)

    // Arranges at once all that lies at and below an object; afterwards places and sizes are final.
    static void Now(Ref<Object> top);
    static void Now();
    static void Run(); // called by the scene's frame

    // As large as an object's content wants it to be: its text, picture or layout, or what a LayoutSize says.
    static Vec2 WantedSize(const Object& object); // its own size when it has no content
    static Vec2 WantedSize(const Object& object, Vec2 otherwise);

    void Enabled() override;
    void Changed() override { arranged = 0; }

    Edges padding;
    Vec2 align { 0, 1 }; // where the children stand in the room that they leave: (0, 1) is the upper left corner

protected:
    friend class ContentFitter;
    enum Axis { Across, Upright };
    static float Part(Vec2 v, Axis axis) { return axis == Across ? v.x : v.y; }
    virtual float Wanted(Axis axis) const = 0;
    virtual void Arrange(Axis axis) = 0;
    std::vector<Object*> Arranged() const; // the shown children that take part
    Rect Inside() const;                   // the own area less the padding
    static void Put(Object& child, Axis axis, float from, float size);

private:
    static bool ArrangeOne(Component& component, bool always); // whether it changed something
    uint64_t Signature() const;
    bool ArrangeIfChanged(bool always);
    uint64_t arranged = 0; // the signature of what was arranged last
};

// Side by side or below each other:  Column spacing=24 align=0.5,1
class Line : public Layout {
public:
    FIELDS(spacing, widths, heights)
    float spacing = 0;
    Sizing widths = Sizing::Own, heights = Sizing::Own;

protected:
    explicit Line(Axis along)
        : along(along)
    {
    }
    float Wanted(Axis axis) const override;
    void Arrange(Axis axis) override;

private:
    float SizeOf(const Object& child, Axis axis) const;
    Axis along;
};
class Row : public Line {
public:
    Row()
        : Line(Across)
    {
    }
};
class Column : public Line {
public:
    Column()
        : Line(Upright)
    {
    }
};

enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };
CHOICES(Corner, UpperLeft, UpperRight, LowerLeft, LowerRight)

// Cells of one size:  Grid cell=211,211 spacing=16,16 columns=4
class Grid : public Layout {
public:
    FIELDS(cell, spacing, columns, rows, from, isUpright)
    Vec2 cell { 100, 100 }, spacing;
    int columns = 0, rows = 0; // how many, at the most one of them; neither: as many as fit side by side
    Corner from = Corner::UpperLeft;
    bool isUpright = false; // fills column by column

protected:
    float Wanted(Axis axis) const override;
    void Arrange(Axis axis) override;

private:
    struct Count {
        int columns, rows;
    };
    Count Cells(int children) const;
};

// What a layout should know about a child.
class LayoutSize : public Component {
public:
    FIELDS(size, share, isLeftOut)
    Vec2 size { -1, -1 };   // wanted; −1: as its content says
    Vec2 share { 1, 1 };    // of the room that is left, where children share it
    bool isLeftOut = false; // The layout passes it over.
    void Changed() override { object->Touch(); }
};

// Gives its object the size that its content wants.
class ContentFitter : public Component {
public:
    FIELDS(width, height)
    bool width = false, height = false;
    void Enabled() override;

private:
    friend class Layout;
    void Fit();
};

enum class Aspect { WidthFromHeight, HeightFromWidth, Inside, Around };
CHOICES(Aspect, WidthFromHeight, HeightFromWidth, Inside, Around)

// Keeps width ÷ height; Inside and Around go by the parent.
class AspectFitter : public Component {
public:
    FIELDS(ratio, mode)
    float ratio = 1;
    Aspect mode = Aspect::Inside;
    void Enabled() override;

private:
    friend class Layout;
    void Fit();
};
