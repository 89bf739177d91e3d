/*
 * Runs the rounds of paying an exact price: a tap changes the rules in the shop, and Judge then
 * compares the sum and ends in Victory, Defeat or, after three overpayments, a hint.
 */
#pragma once
#include "games/framework/GameOf.h"
#include "games/game25/Game25Shop.h"

// Pay exactly the price.
class Game25Node : public GameOf<Game25Round> {
public:
    FIELDS(shop)
    METHODS(OnTapped, Judge, Victory, Defeat, ExplainCoins)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void OnTapped(int piece);
    void Judge(); // the sum on the counter
    void Victory();
    void Defeat();
    bool NeedsHelp() const;
    Routine ExplainCoins();

    Ref<Game25Shop> shop;
    // Victory sets it to 0; a new round doesn't.
    int tooMuch = 0; // times in a row
};
