#pragma once
#include "games/game16/DSContrl.h"
#include "stage/Event.h"
#include "stage/Layout.h"
#include "stage/Touch.h"

// The garden, and the ball that flies through it. The game and its tutorial are played here.
class Game16Pass : public Component {
public:
    FIELDS(ContrlClone, CheckerGrid, Buttle, way, ways, MoveSpeed, Controls, answer, turns, bars, garden)
    METHODS(GameLoadRound, Show, PlayEnter, PlayExit, ShowEjection, ShowStart, OnShowEjectionEnd, Shoot, VictoryDisplay,
        Celebrate, onSelectTarget, Garden)
    STATE(speed, shown, pressed)

    void Created() override;
    void GameLoadRound(int mapConfigId, int ejectionTimes, int jammingEjection); // another garden
    void Show(int mapConfigId, Game16Garden next);
    Routine PlayEnter();
    Routine PlayExit();

    void ShowEjection(bool isShown);                       // all bars
    void ShowStart();                                      // of the ball
    void OnShowEjectionEnd(const std::vector<int>& awake); // It is seen, and these flowers wake.
    Routine Shoot(int target);                             // The ball flies; all other flowers sleep.
    Routine VictoryDisplay(int from);                      // They wake, one after another.
    void Celebrate(int from);

    Event<int> onSelectTarget; // a flower that is awake
    const Game16Garden& Garden() const { return garden; }
    std::vector<Ref<DSContrl>> Controls; // the cells
    Ref<Object> Buttle;                  // the ball
    float speed = 1;                     // so much faster it flies

private:
    Routine Slide(float from, float to);
    void OnClick(const TouchEvent& touch);

    Game16Garden garden;
    int shown = 0; // gardens so far: what belongs to an earlier one is over
    double pressed = 0;
    int answer = 0, turns = 0, bars = 0; // for scripts: the flower, and what must be thought of for it
    Ref<DSContrl> ContrlClone;
    Ref<Grid> CheckerGrid;
    Ref<Object> way, ways; // a dotted line from cell to cell, to be copied, and where they lie
    float MoveSpeed = 700; // points a second
};
