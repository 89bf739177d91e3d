#pragma once
#include "stage/Object.h"
#include <span>

namespace protocol {
class TaskAbilityProgress;
}

// Six abilities as a filled hexagon: the further out a corner lies, the higher is that ability. It gives its corners to
// the CustomImage beside it. Which ability lies where, the background's labels say.
class BrainCreater : public Component {
public:
    FIELDS(imgScale)
    METHODS(InitBrain, InitEvaBrain, MultiBorderLenght)

    // A day's report, abilities in the order of their numbers: how high they are, or how much they rose. A scale above
    // 0 makes it larger all around, for a border below another one.
    void InitBrain(std::span<const protocol::TaskAbilityProgress> list, bool isAbilityValuse, float scale = 0);
    void InitEvaBrain(std::span<const float> values, float scale = 0); // an evaluation's report

    // How far each corner goes out to leave room for a border.
    static std::vector<float> MultiBorderLenght(std::span<const Vec2> points, float width);

    float imgScale = 0.23f; // 1 is then nearly at the picture's edge

private:
    void Draw(std::span<const float> values, float scale, bool hasBorder);
};
