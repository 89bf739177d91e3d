#pragma once
#include "stage/Component.h"

class Texture;

struct Vertex {
    Vec2 at;              // in the own space of the object
    Vec2 uv;              // in the texture; (0, 0) is its upper left corner
    uint32_t color = ~0u; // red in the lowest byte; multiplied by alpha
};

enum class Blend { Normal, Add };
CHOICES(Blend, Normal, Add)

// What one component draws: triangles of one or several textures, drawn in this order.
struct Mesh {
    struct Part {
        Ref<Texture> texture; // none: white
        Blend blend = Blend::Normal;
        uint32_t begin = 0; // Its first corner
    };
    std::vector<Vertex> points;
    std::vector<uint32_t> corners; // three for each triangle, both sides are seen
    std::vector<Part> parts;

    void Use(Ref<Texture> texture, Blend blend = Blend::Normal); // for all that follows
    void Quad(Rect at, Rect uv, uint32_t color);
    // Lets the closed edge along some of the points fade out to its right, or to its left where `side` is −1: it looks
    // smooth then.
    void Soften(uint32_t first, uint32_t count, float side = 1);
    void Clear();
};

uint32_t Pack(Color color); // as a vertex holds it

// A component that can be seen and tapped. Later siblings lie above earlier ones, children above their parents.
class Graphic : public Component {
public:
    FIELDS(color, takesTaps)
    METHODS(Redraw, SetColor)

    Color color;
    bool takesTaps = true; // false: taps go through it to what lies below

    // Fills an empty mesh. Asked only after Redraw(), or when the object has another size than the last time.
    virtual void Draw(Mesh& mesh) = 0;
    virtual Vec2 OwnSize() const { return {}; } // of the picture in it, for layouts; 0: none
    // Whether a tap at this point of its own space, inside its area or not, is meant for it.
    virtual bool Covers(Vec2 own) const;
    // Its object's area. What fills the screen is made for phones up to 20:9, and goes on to the ends of a longer one.
    Rect Reach() const;

    void Redraw();
    void SetColor(Color value);
    void Changed() override { Redraw(); }

protected:
    // Its corners lie whole pixels from its pivot. While it is neither turned nor scaled it is put on whole pixels too,
    // and so is as sharp as it was drawn.
    bool isOnPixels = false;

private:
    friend struct Painter;
    bool isDrawn = false; // false: it stands in the painter's list, or was never seen
    bool isSharp = false; // It was put on whole pixels.
    uint32_t order = 0;   // The painter's order that it stands in, and where its mesh lies there
    uint32_t point = 0, points = 0, corner = 0, corners = 0, part = 0, parts = 0;
    float opacity = 1; // of the groups that it lies in
    Rect area;         // of the object, when it was drawn
};
