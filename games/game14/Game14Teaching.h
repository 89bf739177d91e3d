#pragma once
#include "games/game14/Game14Road.h"
#include "games/teaching/BaseTeachingStep.h"

// A slow drive on one road. The steps share it.
class Game14Teaching : public BaseTeaching {
public:
    FIELDS(road, Speed, Movable)
    static constexpr float near = 300; // Here the car stops before what it meets.
    void Started() override;
    void Update() override;

    Ref<Game14Road> road;
    float Speed = 150; // points a second, while something is near
    bool Movable = true;
};

class Game14Step1 : public BaseTeachingStep {
public:
    FIELDS(border)
    void Started() override;

private:
    Ref<Object> border; // round the car
};

// Something comes down the right lane. The car stops before it, and the child changes the lane.
class Game14MeetingStep : public BaseTeachingStep {
public:
    FIELDS(strip, blackMask, border, finger)
    METHODS(LetTap, OnTapped, Switched)

protected:
    Game14Teaching& Drive() const { return static_cast<Game14Teaching&>(*teaching); }
    Routine Meet(Ref<Game14Item> item, std::string voice);
    virtual void Switched() = 0; // The car begins to.

private:
    void LetTap();
    void OnTapped(int road);
    Ref<Object> strip;
    Ref<Object> blackMask, border, finger; // All but what it meets lies in the dark.
};

class Game14Step2 : public Game14MeetingStep { // a barrier
public:
    void Started() override;

private:
    void Switched() override;
};

class Game14Step3 : public Game14MeetingStep { // a coin
public:
    METHODS(OnReached)

    void Started() override;

private:
    void Switched() override;
    void OnReached(Ref<Game14Item> coin, int road);
};
