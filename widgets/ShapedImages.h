#pragma once
#include "stage/Picture.h"

// Pictures that are not rectangles. After a change of these fields call Redraw().

// As large as fits; a part of it is a pie, from the right against the clock.
class CircleImage : public Picture {
public:
    FIELDS(segements, fillPercent)
    void Draw(Mesh& mesh) override;

    int segements = 40; // straight pieces of the whole circle
    float fillPercent = 1;
};

// A part of it begins at the right edge and goes against the clock.
class RoundRectangleImage : public Picture {
public:
    FIELDS(segements, roundRectangleRadius, fillPercent)
    void Draw(Mesh& mesh) override;

    int segements = 10; // straight pieces of a corner
    int roundRectangleRadius = 1;
    float fillPercent = 1;
};

// Points around the centre, as parts of width and height; without any it is an ordinary picture.
class CustomImage : public Picture {
public:
    FIELDS(allPoints)
    void Draw(Mesh& mesh) override;

    std::vector<Vec2> allPoints;
};

// The area below a line; without points it is an ordinary picture.
class BrokenLineImage : public Picture {
public:
    FIELDS(height, width, allPoints)
    METHODS(HeightAt)
    void Draw(Mesh& mesh) override;
    float HeightAt(float x) const; // of the line, as a part of the picture; x too

    float height = 0, width = 0; // what fills the picture
    std::vector<Vec2> allPoints; // from its lower left corner along the line to its foot on the right
};
