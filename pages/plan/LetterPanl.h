#pragma once
#include "stage/HotFix.h"
#include "widgets/CommonAnimationNew.h"

// A letter for the child: it shakes, rises out of its envelope and opens; then a hand shows that a tap goes on.
class LetterPanl : public Component {
public:
    FIELDS(ShakeAnim, UpAnim, PageAnim, gameObjects, poke)
    METHODS(Play)
    void Started() override;

private:
    Routine Play();

    Ref<CommonAnimationNew> ShakeAnim, UpAnim, PageAnim;
    std::vector<Ref<CommonAnimationNew>> gameObjects; // what pops up on the page
    Ref<Object> poke;
};
