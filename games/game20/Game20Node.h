/*
 * Joins the rings board to the game framework: a round's ring count sets up the board, and the
 * drops made there decide when the round is won.
 */
#pragma once
#include "games/framework/GameOf.h"
#include "games/game20/Game20Board.h"

struct Game20Round {
    FIELDS(roundId, ringCount)
    int roundId = 0, ringCount = 0;
    // A round asks for one thing, the finished tower, which CheckGameWin reports with a single
    // RightAction.
    int Target() const { return 1; }
};

// Bring all rings onto one rod: never a larger one onto a smaller one.
class Game20Node : public GameOf<Game20Round> {
public:
    FIELDS(board)
    METHODS(OnDrop, CheckGameWin)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    void RoundOver() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void OnDrop(int from, int to);
    void CheckGameWin(int rod);

    Ref<Game20Board> board;
};
