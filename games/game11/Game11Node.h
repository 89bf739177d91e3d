#pragma once
#include "games/framework/GameOf.h"
#include "games/game11/Game11Lantern.h"
#include "games/game11/Game11MapManager.h"
#include "widgets/CommonAnimationNew.h"

struct Game11Round {
    FIELDS(roundId, sideLength, startingNumber, eequidiffer)
    int roundId = 0;
    int sideLength = 0; // the place of its board in Game11MapSizeConfig, from 1 on
    int startingNumber = 0, eequidiffer = 0;
    int Target() const { return 1; } // the whole sequence
};

// Tap the numbers in their order: with the last one the lantern wakes up.
class Game11Node : public GameOf<Game11Round> {
public:
    FIELDS(map, lantern, mapCa, RightCa, WrongCa)
    METHODS(OnTapped, Right, Wrong)
    STATE(wrongInRow)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void OnTapped(int card);
    void Right(Ref<Object> card);
    void Wrong(Ref<Object> card);

    Ref<Game11MapManager> map;
    Ref<Game11Lantern> lantern;
    Ref<CommonAnimationNew> mapCa;            // its first way brings the board, the second one takes it away
    Ref<CommonAnimationNew> RightCa, WrongCa; // how a round ends
    int wrongInRow = 0;
};
