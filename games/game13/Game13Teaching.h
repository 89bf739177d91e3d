#pragma once
#include "games/game13/Game13MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// Four cards and a star. The steps share their board.
class Game13Teaching : public BaseTeaching {
public:
    FIELDS(map)
    void Started() override;
    Ref<Game13MapManager> map;
};

class Game13Step : public BaseTeachingStep {
protected:
    Game13MapManager& Map() const { return *static_cast<Game13Teaching&>(*teaching).map; }
    void LetTap(std::function<void()> found); // What is wrong says so, and the child looks on.
};

class Game13Step1 : public Game13Step {
public:
    void Started() override;

private:
    Routine ShowStar();
};

class Game13Step2 : public Game13Step {
public:
    FIELDS(finger)
    void Started() override;

private:
    void HideStar();

    Ref<Object> finger;
};

class Game13Step3 : public Game13Step {
public:
    void Started() override;

private:
    Routine Turn();
    Ref<Object> NextPiece() override;
};
