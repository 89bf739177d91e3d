#include "stage/Random.h"
#include "widgets/CommonAnimationNew.h"

namespace {
// A star of the sky. Each twinkles in its own time.
class Game1Star : public Component {
public:
    void Created() override
    {
        Find<CommonAnimationNew>()->alphaAnimationList.all.at(0)->playTime = Random::Between(1.5f, 2.f);
    }
};
}
COMPONENT(Game1Star, Component)
