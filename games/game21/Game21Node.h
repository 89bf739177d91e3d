#pragma once
#include "games/framework/GameOf.h"
#include "games/game21/Game21MapManager.h"

struct Game21Round {
    FIELDS(roundId, mapSize, foodCategory, menuIngredients, cookingTime, targetNumber)
    int roundId = 0;
    int mapSize = 0;                       // pots, and menus
    int foodCategory = 0;                  // foods on offer
    std::vector<int> menuIngredients;      // foods in a dish: so many, or from … to
    int cookingTime = 0, targetNumber = 0; // seconds; dishes

    int Target() const { return targetNumber; }
};

// Several dishes cook at once, and each is served before it burns.
class Game21Node : public GameOf<Game21Round> {
public:
    FIELDS(kitchens, map)
    METHODS(OnTakenOut, OnBurnt, Help)

    void InitGameDataAndPnl() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void OnTakenOut(Ref<Game21PenItem> pen, int menu);
    void OnBurnt(Ref<Game21PenItem> pen);
    void Help();
    void TellOfPen(Game47PenStatu now);

    std::vector<Ref<Game21MapManager>> kitchens; // one for all, and one with two views
    Ref<Game21MapManager> map;
};
