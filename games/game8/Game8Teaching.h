#pragma once
#include "games/game8/Game8Board.h"
#include "games/teaching/BaseTeachingStep.h"

class Game8Teaching : public BaseTeaching { };

// A board of nine tiles with two pipes, which belong to the colours 3 and 9. Of one of them the step tells.
class Game8Step : public BaseTeachingStep {
public:
    FIELDS(board, pipe3, pipe9, taught, isOtherDrawn, finger, fullScreenClickEventReceiver)
    METHODS(Demonstrate, OnDown, OnEnter)
    STATE(rules, Clickable, PreviousTile, entered, finished)
    void Created() override;

protected:
    const Game8Controller::Line& Way() const { return rules.solution.at(taught); }
    void RingEnds();                            // the two lanterns that are joined
    void Draw(int count);                       // so many tiles of it
    void Demonstrate(std::string_view voice);   // The hand draws it, again and again.
    void Trace(std::function<void()> finished); // The child draws it.

    Game8Controller rules;
    Ref<Game8Board> board;

private:
    Routine LeadFinger();
    void OnDown(int tile);
    void OnEnter(int tile);
    void Reach(int place);
    Ref<Object> NextPiece() override;
    std::vector<Vec3> NextWay() override;

    std::vector<int> pipe3, pipe9; // their tiles, from 1 at the upper left to 9
    int taught = 0;
    bool isOtherDrawn = false;
    Ref<Object> finger, fullScreenClickEventReceiver;
    bool Clickable = false; // The demonstration was seen once.
    int PreviousTile = Game8Controller::none;
    std::vector<bool> entered; // which tiles of the way were reached from the one before them
    std::function<void()> finished;
};

class Game8Step1 : public Game8Step {
public:
    void Started() override;
};

class Game8Step2 : public Game8Step {
public:
    void Started() override;
};

class Game8Step3 : public Game8Step {
public:
    void Started() override;
};

class Game8Step4 : public Game8Step {
public:
    void Started() override;
};

class Game8Step5 : public Game8Step {
public:
    FIELDS(correct)
    void Started() override;

private:
    Ref<Object> correct;
};
