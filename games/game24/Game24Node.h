#pragma once
#include "games/framework/GameOf.h"
#include "games/game24/Game24Board.h"
#include "games/game24/Game24Controller.h"

// The board turns. Where are the pictures that were lost on the way?
class Game24Node : public GameOf<Game24Round> {
public:
    FIELDS(Controller, hint, stage, scrolls, definedItemTextures, Bgs)
    METHODS(Unroll, OnClick, ShowRotationsEnumerator)
    STATE(pictures)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    bool IsRoundOver(bool isRightAction) override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    Routine ShowRotationsEnumerator();
    void Unroll(bool isOpen);
    void OnClick(int cell);

    Game24Controller Controller;
    Ref<Game24Board> hint, stage;
    std::vector<Ref<CommonAnimationNew>> scrolls; // unroll the map under the stage
    std::vector<Sprite> definedItemTextures;      // three sets of nine
    std::vector<Ref<Object>> Bgs;
    std::vector<Sprite> pictures; // the set of this game
};
