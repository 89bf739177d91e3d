#pragma once
#include "games/framework/GameOf.h"
#include "games/game26/Game26Board.h"

struct Game26Round {
    FIELDS(roundId)
    int roundId = 0; // of its board in Game26DataConfig
    int Target() const { return 1; }
};

// Slide the blocks out of the way, until the little animal can leave through the gate.
class Game26Node : public GameOf<Game26Round> {
public:
    FIELDS(board, isHelped, wasHelped)
    METHODS(OnMoved, OnFinish)
    STATE(ChessTotalCount, moves, enough)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    void RoundOver() override;
    std::string GetDepValue() override;
    int GetStarCount(float time, int rightCount, int wrongCount) override;

private:
    void OnMoved();
    Routine LookThere();
    void OnFinish();

    Ref<Game26Board> board;
    int ChessTotalCount = 0;
    int moves = 0, enough = 0;                // in this round, and after how many it has lost its way
    bool isHelped = false, wasHelped = false; // now, and ever in this game
};
