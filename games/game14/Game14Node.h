#pragma once
#include "framework/MultilingualManager.h"
#include "games/framework/GameOf.h"
#include "games/game14/Game14Road.h"

// Drive for coins, and around barriers.
class Game14Node : public GameOf<Game14Round> {
public:
    FIELDS(road, finishObj, finishTimeText, color_newBar, Controller)
    METHODS(PlaySceneExitAnimation, OnTwoLaneClick, OnItemEnterCar, OnBarrierEnterCar, OnCoinEnterCar, PlayFiniashFunc)
    STATE(OnePixelOdometer, isDriving, finishedAt)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    void RoundOver() override;
    bool IsRoundOver(bool isRightAction) override;
    std::string GetDepValue() override;
    Ref<Object> NextPiece() override;
    void Update() override;
    // A short end without the banner: engines and road rest, and half a second later it calls back.
    void PlaySceneExitAnimation(std::function<void()> callback);

private:
    void OnTwoLaneClick(int road);
    void OnItemEnterCar(Ref<Game14Item> item, int road);
    void OnBarrierEnterCar(Ref<Game14Item> barrier, const Game14Car& car);
    void OnCoinEnterCar(Ref<Game14Item> coin, const Game14Car& car);
    void PlayFiniashFunc();

    Game14Controller Controller;
    Ref<Game14Road> road;
    float OnePixelOdometer = 0; // driven, and not yet told
    bool isDriving = false;     // The finish was not reached yet.
    double finishedAt = 0;
    Ref<Object> finishObj; // the banner at the end
    Ref<MultilingualText> finishTimeText;
    Ref<Object> color_newBar; // confetti for who has reached the score
};
