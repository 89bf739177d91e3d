#pragma once
#include "games/framework/GameOf.h"
#include "games/game1/Game1Item.h"

class Grid;

// Find the tile that has no twin.
class Game1Node : public GameOf<Game1Round> {
public:
    FIELDS(itemTemplate, itemsContainer, redFlash, allPossibleColors, allPossibleTextures, controller)
    METHODS(BuildBoard, OnTapped, OnAnswerClick, OnIncorrectAnswerClickWhenRefresh, OnIncorrectAnswerClickWhenContinue)
    STATE(Answer, found)

    void LoadRoundScene() override;
    void RoundStart() override;
    void RoundOver() override;
    std::string GetDepValue() override;
    Ref<Object> NextPiece() override;

private:
    void BuildBoard();
    Routine TellOfTurns();
    Ref<Game1Item> AddTile(Vec2 cell);
    void OnTapped(Ref<Game1Item> tile);
    void OnAnswerClick(Ref<Game1Item> tile);
    void OnIncorrectAnswerClickWhenRefresh(Ref<Game1Item> tile);  // A mistake brings a new board,
    void OnIncorrectAnswerClickWhenContinue(Ref<Game1Item> tile); // or the child looks on.
    void ShowMistake(Ref<Game1Item> tile, std::function<void()> then);

    Game1Controller controller;
    Ref<Object> itemTemplate, redFlash;
    Ref<Grid> itemsContainer;
    std::vector<Color> allPossibleColors;
    std::vector<Sprite> allPossibleTextures;
    Ref<Game1Item> Answer;
    Ref<Object> found; // the last one of the round, as 亮亮 has it
};
