#pragma once
#include "games/game4/Game4Sea.h"
#include "games/teaching/BaseTeachingStep.h"

// Three hungry fish. The steps share their sea.
class Game4Teaching : public BaseTeaching {
public:
    FIELDS(sea)
    void Started() override;
    Ref<Game4Sea> sea;
};

class Game4Step : public BaseTeachingStep {
public:
    METHODS(OnFed)

protected:
    Game4Sea& Sea() const { return *static_cast<Game4Teaching&>(*teaching).sea; }
    void LetFeed();
    virtual void OnFed(float seconds); // The answer shows for so many seconds.
};

class Game4Step1 : public Game4Step {
public:
    FIELDS(finger)
    void Started() override;

private:
    void OnFed(float seconds) override;
    Ref<Object> finger;
};

class Game4Step2 : public Game4Step {
public:
    void Started() override;
};

class Game4Step3 : public Game4Step {
public:
    void Started() override;

private:
    Ref<Object> NextPiece() override;
    void OnFed(float seconds) override;
};
