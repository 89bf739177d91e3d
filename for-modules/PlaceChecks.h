#pragma once
#include "stage/Object.h"

// For whoever looks for a mistake in a layout; on release channels they do nothing.

// Writes an error each time its object has moved.
class PositionChecker : public Component {
public:
    STATE(last)
    void Started() override;
    void Update() override;

private:
    Vec3 last;
};

// Draws the edges of its object as lines. Their colour runs round the hue circle, so that they stand out anywhere.
class RectTransformRemainder : public Component {
public:
    FIELDS(color, gradient, intervalFrames, gradientTimes)
    METHODS(ResetColor)

    void Update() override;
    void ResetColor();

private:
    Color color { 1, 0, 0 };
    bool gradient = true;
    int intervalFrames = 1, gradientTimes = 20; // every so many frames so many steps
};
