#pragma once
#include "games/game36/Game36MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// The child spells "cat".
class Game36Teaching : public BaseTeaching {
public:
    FIELDS(map)
    void Started() override;

    Ref<Game36MapManager> map;
};

class Game36Step1 : public BaseTeachingStep { // c, which the finger shows
public:
    FIELDS(fingerAnim)
    void Started() override;

private:
    Ref<Object> fingerAnim;
};

class Game36Step2 : public BaseTeachingStep { // then a or t?
public:
    void Started() override;

private:
    Ref<Object> NextPiece() override;
};
