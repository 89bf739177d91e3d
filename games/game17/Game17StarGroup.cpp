/*
 * Shuffles the stars every playTime seconds and plays the first num of them, so a pick is random
 * and takes no entry twice.
 */
#include "stage/Random.h"
#include "widgets/CommonAnimationNew.h"
#include <algorithm>

namespace {
// Stars behind the board. Every now and then some of them twinkle.
class Game17StarGroup : public Component {
public:
    FIELDS(starCas, playTime, num)
    void Enabled() override
    {
        // With num or fewer stars nothing starts, which also keeps starCas[i] in range.
        if (num < int(starCas.size()))
            Start(LoopPlay());
    }

private:
    Routine LoopPlay()
    {
        while (true) {
            std::ranges::shuffle(starCas, Random());
            for (int i = 0; i < num; ++i)
                starCas[i]->PlayAll();
            WAIT(Seconds(playTime));
        }
    }

    std::vector<Ref<CommonAnimationNew>> starCas;
    float playTime = 1;
    int num = 4;
};
}
COMPONENT(Game17StarGroup, Component)
