#pragma once
#include "games/framework/GameOf.h"
#include "games/game5/Game5Board.h"

struct Game5Round {
    FIELDS(passID, mapID)
    int passID = 0;
    int mapID = 0; // its figure in Game5MapDateConfig
    int Target() const { return 1; }
};

// Drag the pieces into the outline until the figure is whole.
class Game5Node : public GameOf<Game5Round> {
public:
    FIELDS(board)
    METHODS(ShowProgress, MakeRoom)
    STATE(place, top)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void RoundStart() override;
    bool IsRoundOver(bool isRightAction) override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void ShowProgress();
    void MakeRoom();

    Ref<Game5Board> board;
    Vec2 place;    // of 亮亮
    float top = 0; // of 亮亮 there, on the canvas
};
