#pragma once
#include "stage/Event.h"
#include "stage/Object.h"

// The outline of what others can touch. It follows the place, turn and scale of its object.
class TouchShape : public Component {
public:
    FIELDS(isRound, inset, corners)

    bool isRound = false;      // a circle, or a longer rectangle with round ends
    float inset = 0;           // smaller than its object on all sides by this much
    std::vector<Vec2> corners; // a shape without dents, in the object's own space, instead of its rectangle

    void Outline(std::vector<Vec2>& outline) const; // in the world

protected:
    TouchShape() = default;
};

Rect BoxAround(const std::vector<Vec2>& outline);

// An area that notices other areas:  Area inset=10        car->Find<Area>()->onBegin.Add<&Race::OnGoal>(this);
//
// It is tested every 0.02 s of game time. A pair begins once and ends once; in between each test says that it stays.
// What is hidden or switched off touches nothing. A piece that was put elsewhere is there at once: what lay on its way
// was not touched.
class Area : public TouchShape {
public:
    METHODS(onBegin, onStay, onEnd, Touches, Test)

    Event<Ref<Area>> onBegin, onStay, onEnd; // with the other one

    void Enabled() override;
    void Disabled() override;

    bool Touches(const Area& other) const; // sharing no more than an edge is no touch
    static void Test();                    // called by the scene's frame

private:
    std::vector<Ref<Area>> touched;
};
