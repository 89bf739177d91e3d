#pragma once
#include "stage/Graphic.h"

// Lines over everything, for whoever looks for a mistake in a board. They go by themselves.
class DebugLines : public Graphic {
public:
    METHODS(Show)
    STATE(lines)

    static void Show(Vec2 from, Vec2 to, Color color, float duration); // in the world, and in seconds of game time

    void Update() override;
    void Draw(Mesh& mesh) override;

private:
    struct Line {
        FIELDS(from, to, until)
        STATE(color)
        Vec2 from, to;
        uint32_t color;
        double until;
    };
    std::vector<Line> lines;
};
