#pragma once
#include "stage/Event.h"
#include "stage/Object.h"

// An area that notices other areas:  Area inset=10        car->Find<Area>()->onBegin.Add<&Race::OnGoal>(this);
//
// It follows the place, turn and scale of its object, and is tested every 0.02 s of game time. A pair begins once and
// ends once; in between each test says that it stays. What is hidden or switched off touches nothing. A piece that was
// put elsewhere is there at once: what lay on its way was not touched.
class Area : public Component {
public:
    FIELDS(isRound, inset, corners)

    Event<Ref<Area>> onBegin, onStay, onEnd; // with the other one

    bool isRound = false;      // the largest circle in the rectangle
    float inset = 0;           // smaller than its object on all sides by this much
    std::vector<Vec2> corners; // a shape without dents, in the object's own space, instead of its rectangle

    void Enabled() override;
    void Disabled() override;

    bool Touches(const Area& other) const; // sharing no more than an edge is no touch
    static void Test();                    // called by the scene's frame

private:
    void Outline(std::vector<Vec2>& outline) const; // in the world
    std::vector<Ref<Area>> touched;
};
