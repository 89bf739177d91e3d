#pragma once
#include "games/game15/Game15MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// The first road of the game: two of its tiles lie wrong.
class Game15Teaching : public BaseTeaching {
public:
    FIELDS(map)
    void Started() override;

private:
    Ref<Game15MapManager> map;
};

class Game15Step : public BaseTeachingStep {
public:
    FIELDS(map, TargetImg, Finger, tile)
    METHODS(ClickItem)
    STATE(isTapped)
    void ClickItem(); // taps the tile that is to be turned, for modules

protected:
    void LetTap(std::string_view voice, Ref<Object> piece, std::function<void()> deed);
    void LetTurn(std::string_view voice, std::function<void()> turned);

    Ref<Game15MapManager> map;
    Ref<Object> TargetImg; // the map's button
    Ref<Object> Finger;
    int tile = 0; // that the child turns

private:
    bool isTapped = false;
};

class Game15Step1 : public Game15Step {
public:
    void Started() override;
};

class Game15Step2 : public Game15Step {
public:
    void Started() override;
};

class Game15Step3 : public Game15Step {
public:
    void Started() override;
};

class Game15Step4 : public Game15Step {
public:
    void Started() override;
};

class Game15Step5 : public Game15Step {
public:
    void Started() override;
};

class Game15Step6 : public Game15Step {
public:
    void Started() override;
};

class Game15Step7 : public Game15Step {
public:
    void Started() override;
};
