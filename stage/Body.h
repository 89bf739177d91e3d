#pragma once
#include "stage/Area.h"

// A wall for bodies:   Hedge  Picture sprite=./hedge  Solid
class Solid : public TouchShape {
public:
    void Enabled() override;
    void Disabled() override;
};

// What solids stop:   Ball  Picture sprite=./ball  Body isRound=yes        ball->MoveTo(ball->At() + tilt * 3);
//
// It goes on by its speed every 0.02 s of game time, and where code moves it. However fast it is, and however thin a
// wall, it stops there and slides on along it. Only SetAt puts it elsewhere at once. It does not turn by itself. Being
// an area too, it notices other areas.
class Body : public Area {
public:
    FIELDS(speed)
    METHODS(At, MoveTo, onBump)

    Vec2 speed; // points a second; what leads into a wall is lost there
    Vec2 At() const;
    void MoveTo(Vec2 world);  // now, as far as solids let it
    Event<Ref<Solid>> onBump; // It ran against this one; leaning on it is not told again.

    void Step() override;

private:
    void Go(Vec2 way);
    void Bump(const std::vector<Ref<Solid>>& solids);

    struct Leaning {
        Ref<Solid> on;
        long step; // the last one in which it did
    };
    std::vector<Leaning> leaning;
    long step = 0;
};
