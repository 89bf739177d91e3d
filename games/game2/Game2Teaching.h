#pragma once
#include "games/teaching/BaseTeachingStep.h"

class Game2Teaching : public BaseTeaching { };

class Game2Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

class Game2Step2 : public BaseTeachingStep {
public:
    void Started() override;
};

// The child sends it home.
class Game2Step3 : public BaseTeachingStep {
public:
    FIELDS(correctSceneObject, incorrectSceneObject, centerItem, guide, correctGroup, incorrectGroup)
    METHODS(OnTapped)
    STATE(_clickable)
    void Started() override;

private:
    void OnTapped(Ref<Object> arrow);

    Ref<Object> correctSceneObject, incorrectSceneObject; // the arrows
    Ref<Object> centerItem;
    Ref<Object> guide;                        // shows what to do, while nothing flies
    Ref<Object> correctGroup, incorrectGroup; // the windows to which the arrows send it
    bool _clickable = true;
};
