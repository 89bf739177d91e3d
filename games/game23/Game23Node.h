#pragma once
#include "games/framework/GameOf.h"
#include "games/game23/Game23Board.h"

struct Game23Round { // what a line of tables/levels.txt says of its figures
    FIELDS(roundId, mapId, slipped)
    int roundId = 0;
    std::vector<int> mapId; // these figures, one after another
    int slipped = 0;        // So many stars have left their place; 0: all.
    int Target() const { return 1; }
};

// Stars are dragged until their lines are those of the picture above.
class Game23Node : public GameOf<Game23Round> {
public:
    FIELDS(consult, checker, themes, undo, current, rules)
    METHODS(OnMoved)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void OnMoved();

    Game23Controller rules;
    Ref<Game23Board> consult, checker; // the model, and what the child draws
    std::vector<Ref<Object>> themes;   // two skies
    Ref<Object> undo;
    int current = 0; // the figure
};
