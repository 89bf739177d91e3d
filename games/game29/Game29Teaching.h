#pragma once
#include "games/game29/Game29MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// Four leaves in a row
class Game29Teaching : public BaseTeaching {
public:
    FIELDS(map)
    METHODS(Row)
    void Started() override;

    static Game29Controller Row();

private:
    Ref<Game29MapManager> map;
};

class Game29Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

class Game29Step2 : public BaseTeachingStep {
public:
    void Started() override;
};

// The hand shows it, until the child does it.
class Game29Step3 : public BaseTeachingStep {
public:
    FIELDS(map, fingerAnim)
    METHODS(Draw)
    STATE(rules, showing, hasBegun, isFinish)
    void Started() override;

private:
    Routine Demonstrate();
    void Draw(int cell, bool isDown);
    Ref<Object> NextPiece() override;
    std::vector<Vec3> NextWay() override;

    Ref<Game29MapManager> map;
    Ref<Object> fingerAnim;
    Game29Controller rules;
    RoutineRef showing;
    bool hasBegun = false;
    bool isFinish = true; // The last leaf is still there.
};
