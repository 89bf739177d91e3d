#pragma once
#include "games/framework/GameOf.h"
#include "games/game31/Game31Card.h"

struct Game31Round {
    FIELDS(roundId, sizeId)
    int roundId = 0, sizeId = 0;
    int Target() const { return 0; } // the pairs on the table, whose number the size tells
};

// Turn two cards at a time, and remember where their twins lie.
class Game31Node : public GameOf<Game31Round> {
public:
    FIELDS(cardTemplate, cardsContainer, stump, controller)
    METHODS(Appear, OnClick, OnCardClick)
    STATE(cards, CardCount, isOpening, early)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    Routine Appear(std::function<void()> callback);
    void OnClick(int index);
    Routine OnCardClick(int index);
    Routine Vanish(Ref<Game31Card> card, Ref<Game31Card> other);
    float Say(const std::string& name);

    Game31Controller controller;
    Ref<Object> cardTemplate, cardsContainer, stump;
    std::vector<Ref<Game31Card>> cards;
    int CardCount = 0; // of all rounds
    static constexpr int none = Game31Controller::none;
    bool isOpening = false; // The first card of a try turns. Who knows the second one taps it already:
    int early = none;
};
