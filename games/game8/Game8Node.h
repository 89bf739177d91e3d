#pragma once
#include "games/framework/GameOf.h"
#include "games/game8/Game8Board.h"
#include <set>

struct GameMapModel;

struct Game8Round {
    FIELDS(roundId, mapConfigId, lineCount, isGenerateColors, lineColors)
    int roundId = 0;
    int mapConfigId = 1; // the place of its board in Game8MapSizeConfig, from 1 on
    int lineCount = 2;
    ExactlyOne isGenerateColors; // the first ones, in place of those listed
    std::vector<int> lineColors { 0, 1 };

    std::vector<int> Colors() const; // one for each line; throws when there are too few
    int Target() const { return 1; }
};

// Join lanterns of one colour until every tile is lit.
class Game8Node : public GameOf<Game8Round> {
public:
    FIELDS(stage, enterCA, correctCA, title, solution, Controller)
    METHODS(OnDown, OnEnter, OnUp, CheckGameWin, InitTilesEnumerator, SetLayout)
    STATE(lighting, shown)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    GameMapModel SetLayout();
    void NewBoard(const GameMapModel& size, const std::vector<int>& colors);
    Routine InitTilesEnumerator();
    void OnDown(int tile);
    void OnEnter(int tile);
    void OnUp();
    void CheckGameWin();
    void ShowForgotten(bool isShown);

    Game8Controller Controller;
    std::vector<std::vector<int>> solution; // for scripts
    Ref<Game8Board> stage;
    Ref<CommonAnimationNew> enterCA;   // its first way brings the board, the second one takes it away
    Ref<CommonAnimationNew> correctCA; // praises where the title was
    Ref<Object> title;
    RoutineRef lighting; // of the lanterns
    std::set<int> shown; // by help, on this board: the tiles of lanterns
};
