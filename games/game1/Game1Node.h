#pragma once
#include "games/framework/GameOf.h"
#include "games/game1/Game1Item.h"

class Grid;

// Find the tile that has no twin.
class Game1Node : public GameOf<Game1Round> {
public:
    FIELDS(itemTemplate, itemsContainer, correctCA, incorrectCA, redFlash, allPossibleColors, allPossibleTextures, idle)

    void InitGameDataAndPnl() override { BuildBoard(); }
    void LoadRoundScene() override { }
    void RoundStart() override;
    void RoundOver() override;
    std::string GetDepValue() override; // right answers a second
    bool IsRoundOver(bool isRightAction) override;

private:
    void BuildBoard();
    void BuildLater(float seconds);
    Ref<Game1Item> AddTile(Vec2 cell);
    void OnTapped(Ref<Game1Item> tile);
    void OnAnswerClick(Ref<Game1Item> tile);
    void OnIncorrectAnswerClick(Ref<Game1Item> tile);
    void React(Ref<CommonAnimationNew> reaction, std::function<void()> then);

    Ref<Object> itemTemplate, redFlash;
    Ref<Grid> itemsContainer;
    Ref<CommonAnimationNew> correctCA, incorrectCA; // what the friend beside the board does
    Ref<Object> idle;                               // the friend when nothing happens
    std::vector<Color> allPossibleColors;
    std::vector<Sprite> allPossibleTextures;
    Ref<Game1Item> Answer;
    bool isBoardNew = false, isRoundOn = false;
};
