#pragma once
#include "games/game24/Game24Board.h"
#include "games/teaching/BaseTeachingStep.h"

// Three pictures, in the cells 2, 4 and 9. The last one is lost.
class Game24Teaching : public BaseTeaching {
public:
    FIELDS(hint, stage, pictures, border, stageBorder)
    void Started() override;

    // Light round a board or a cell, with which it moves
    static void Frame(Ref<Object> border, Ref<Object> piece);

    Ref<Game24Board> hint, stage;
    Ref<Object> border, stageBorder;

private:
    std::vector<Sprite> pictures;
};

class Game24Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

class Game24Step2 : public BaseTeachingStep {
public:
    FIELDS(stage)
    void Started() override;

private:
    Ref<Game24Board> stage;
};

class Game24Step3 : public BaseTeachingStep {
public:
    FIELDS(stage, finger)
    METHODS(OnClick)
    STATE(_clickable)
    void Started() override;

private:
    void OnClick(int cell);

    Ref<Game24Board> stage;
    Ref<Object> finger;
    bool _clickable = false;
};
