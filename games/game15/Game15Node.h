#pragma once
#include "games/framework/GameOf.h"
#include "games/game15/Game15MapManager.h"

// Turn the tiles until the road is whole again, and the duckling gets to its treasure.
class Game15Node : public GameOf<Game15Round> {
public:
    FIELDS(map, model, BtnTarget, Trigger, OnUpcolor, OnDowncolor)
    METHODS(GameStart, ShowTargetMap, ItemClick, Arrive)
    STATE(boardId)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    void RoundOver() override;
    std::string GetDepValue() override;
    Ref<Object> NextPiece() override;
    bool IsRoundOver(bool isRightAction) override;

private:
    void GameStart();
    void ShowTargetMap(bool isShown);
    void ItemClick(int tile);
    void Arrive(); // The road is whole.
    void Tell(std::string_view voice, std::string_view textId);

    Game15Model model;
    int boardId = 1; // its place in Game15MapDataConfig
    Ref<Game15MapManager> map;
    Ref<Picture> BtnTarget;       // opens the map,
    Ref<Object> Trigger;          // and a tap anywhere closes it.
    Color OnUpcolor, OnDowncolor; // of the button, while the map is closed and open
};
