#pragma once
#include "games/game22/Game22MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// Three bombs on a small board, which turns if the child's level does so, too
class Game22Teaching : public BaseTeaching {
public:
    FIELDS(map, mapData, way)
    METHODS(Level)
    void Started() override;
    int Level() const; // for which it is

    Ref<Game22MapManager> map;
    std::vector<int> way; // a safe one

private:
    std::vector<int> mapData;
};

class Game22Step : public BaseTeachingStep {
protected:
    Game22Teaching& Tutorial() const { return static_cast<Game22Teaching&>(*teaching); }
    Game22MapManager& Map() const { return *Tutorial().map; }
};

// The bombs are seen.
class Game22Step1 : public Game22Step {
public:
    void Started() override;
};

// They hide, and the board turns.
class Game22Step2 : public Game22Step {
public:
    void Started() override;

private:
    Routine Turn();
};

class Game22Step3 : public Game22Step {
public:
    void Started() override;
};

// The hand draws a path, again and again, until the child does.
class Game22Step4 : public Game22Step {
public:
    FIELDS(hand)
    METHODS(OnChanged, OnComplete)
    STATE(demonstration)
    void Started() override;

private:
    Routine Demonstrate();
    void OnChanged();
    void OnComplete();

    Ref<Object> hand;
    RoutineRef demonstration;
};
