#pragma once
#include "stage/Component.h"

// Fades its object with all that lies below it.
class Group : public Component {
public:
    FIELDS(opacity, takesTaps)
    METHODS(Opacity, SetOpacity, Count)

    float Opacity() const { return opacity; }
    void SetOpacity(float value);

    bool takesTaps = true; // false: taps go through all of it. What is merely faded still takes them.

    void Created() override { ++count; }
    void Enabled() override { Changed(); }
    void Disabled() override { Changed(); }
    void Ended() override { --count; }
    void Changed() override;
    bool Hides(Vec2) const override { return !takesTaps; }

    static int Count() { return count; } // Where there is none, nobody looks for them.

private:
    static inline int count = 0;
    float opacity = 1;
};
