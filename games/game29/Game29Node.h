#pragma once
#include "games/framework/GameOf.h"
#include "games/game29/Game29MapManager.h"

class CommonAnimationNew;

// One stroke fills the board: a creature eats all leaves.
class Game29Node : public GameOf<Game29Round> {
public:
    FIELDS(map, mapAnim, rightAnim, wrongAnim, game29DataModel)
    METHODS(Rest, Next, ShowDeadEnd, ShowWon, Draw)
    STATE(DepthValue)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    std::string GetDepValue() override;
    Ref<Object> NextPiece() override;

    // For scripts
    std::vector<int> Rest() const { return game29DataModel.Rest(); }
    int Next() const { return game29DataModel.Next(); }

private:
    void Draw(int cell, bool isDown);
    void ShowDeadEnd();
    void ShowWon();

    Game29Controller game29DataModel;
    Ref<Game29MapManager> map;
    Ref<CommonAnimationNew> mapAnim;              // brings the board, and takes it away
    Ref<CommonAnimationNew> rightAnim, wrongAnim; // what is written when the last board is done, or the time is up
    int DepthValue = 0;                           // cells without a leaf, and starts, of all boards
};
