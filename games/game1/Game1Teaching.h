#pragma once
#include "games/teaching/BaseTeachingStep.h"

class Game1Teaching : public BaseTeaching { };

// What the steps of both tutorials share
class Game1Step : public BaseTeachingStep {
public:
    FIELDS(item, twins, isClick)
    METHODS(OnTapped)
    STATE(found)

protected:
    void LetTap(std::function<void()> found); // A twin is wrong, and the child looks on.
    Ref<Object> NextPiece() override;
    void Finish() { teaching->OpenSettle(); }

private:
    void OnTapped(Ref<Object> tile);

    Ref<Object> item; // the tile without a twin
    std::vector<Ref<Object>> twins;
    std::function<void()> found;
    bool isClick = true; // It was not found yet.
};

// ---- Level 1: the tile without a twin ----
class Game1Step1 : public Game1Step {
public:
    void Started() override;
};

class Game1Step2 : public Game1Step {
public:
    void Started() override;
};

class Game1Step3 : public Game1Step {
public:
    FIELDS(Finger)
    void Started() override;

private:
    Ref<Object> NextPiece() override;
    Ref<Object> Finger;
};

// ---- Level 2: turned tiles are twins, too. Each sentence is heard to its end. ----
class Game1_2Step1 : public Game1Step {
public:
    void Started() override;
};

class Game1_2Step2 : public Game1Step {
public:
    void Started() override;
};

class Game1_2Step3 : public Game1Step {
public:
    void Started() override;
};
