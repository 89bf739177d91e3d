#pragma once
#include "games/game9/Game9Card.h"
#include "stage/Event.h"

// Ropes on which cards glide past: in the game, and in its tutorial.
class Game9Lane : public Component {
public:
    FIELDS(cardTemplate, ropes, largest, controller)
    METHODS(Lay, SetLayout, Run, Leave, onDown, AddColumn)
    STATE(cards, scale, pitch, isRunning, since)

    void Lay();       // the ropes for the controller's round, without a card
    void Run();       // The first cards come quickly, so that nobody waits.
    void SetLayout(); // the ropes anew; cards go on coming, if they do
    void Leave();     // The last ones go quickly, too, and no others come.
    void Update() override;

    Game9Controller controller;
    Event<Ref<Game9Card>> onDown; // a finger on a card that is not yet caught
    static constexpr float leaving = 0.45f;

private:
    void Rush(float distance, float seconds);
    void Move(float distance);
    void AddColumn(float x);
    Ref<Game9Card> FreeCard();

    Ref<Game9Card> cardTemplate;
    std::vector<Ref<Object>> ropes;
    float largest = 1; // by which cards grow at most

    std::vector<Ref<Game9Card>> cards;
    float scale = 1, pitch = 0; // of a card; from rope to rope
    bool isRunning = false;
    float since = 0; // the way since the last column
};
