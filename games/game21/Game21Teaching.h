#pragma once
#include "games/game21/Game21MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// A kitchen with one pot and one dish. The steps share it.
class Game21Teaching : public BaseTeaching {
public:
    FIELDS(map)
    void Started() override;
    Ref<Game21MapManager> map;
};

// The hand shows what comes next, until the dish has come so far.
class Game21Step : public BaseTeachingStep {
public:
    FIELDS(voice, finger, goal)
    STATE(isOver)
    void Started() override;
    void Update() override;

    enum class Goal { Chosen, OneFood, TwoFoods, Done, TakenOut, Empty };

protected:
    Game21MapManager& Map() const { return *static_cast<Game21Teaching&>(*teaching).map; }
    std::string voice;

private:
    bool IsReached() const;

    Ref<Object> finger;
    Goal goal = Goal::Chosen;
    bool isOver = false;
};
CHOICES(Game21Step::Goal, Chosen, OneFood, TwoFoods, Done, TakenOut, Empty)

// The next dish cooks by itself, and burns.
class Game21BurnStep : public Game21Step {
public:
    STATE(isHurried)
    void Started() override;
    void Update() override { }

private:
    Routine Burn();
    bool isHurried = false;
};
