#pragma once
#include "games/framework/GameOf.h"
#include "games/game99/Game99Controller.h"
#include "stage/Picture.h"

struct Game99Round { // what a line of tables/levels.txt says of its board
    FIELDS(roundId, tiles, targetNumber)
    int roundId = 0, tiles = 0, targetNumber = 0;
    int Target() const { return targetNumber; } // so many right answers end the round
};

// Find the star.
class Game99Node : public GameOf<Game99Round> {
public:
    FIELDS(tiles, star, other, controller)
    METHODS(OnTapped)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override; // also after each right answer
    std::string GetDepValue() override;

private:
    void OnTapped(int tile);

    Game99Controller controller;
    std::vector<Ref<Picture>> tiles;
    Sprite star, other;
};
