#pragma once
#include "games/game23/Game23Board.h"
#include "games/teaching/BaseTeachingStep.h"

// One star of a figure has slipped; the tutorial's steps share both boards.
class Game23Teaching : public BaseTeaching {
public:
    FIELDS(mapId, star, slippedTo, consult, checker)
    STATE(rules)
    void Created() override;

    int mapId = 1, star = 0, slippedTo = 0; // the figure, the star, and the dot where it is now
    Ref<Game23Board> consult, checker;
    Game23Controller rules;
};

class Game23Step : public BaseTeachingStep {
protected:
    Game23Teaching& Shared() const { return static_cast<Game23Teaching&>(*teaching); }
};

class Game23Step1 : public Game23Step {
public:
    void Started() override;
};

// A hand drags the star home.
class Game23Step2 : public Game23Step {
public:
    FIELDS(finger)
    void Started() override;

private:
    Routine Demonstrate(float said);
    Ref<Object> finger;
};

// The child does it.
class Game23Step3 : public Game23Step {
public:
    FIELDS(finger)
    METHODS(OnMoved)
    void Started() override;

private:
    void OnMoved();
    Ref<Object> finger;
};

// And takes it back.
class Game23Step4 : public Game23Step {
public:
    FIELDS(returnButton, finger, isDone)
    METHODS(OnRetreat)
    void Started() override;

private:
    void OnRetreat();
    Ref<Object> returnButton, finger;
    bool isDone = false;
};
