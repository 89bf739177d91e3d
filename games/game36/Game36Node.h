#pragma once
#include "games/framework/GameOf.h"
#include "games/game36/Game36MapManager.h"

struct Game36Round {
    FIELDS(RoundId, TargetNum, GroupId)
    int RoundId = 0, TargetNum = 0; // so many words
    int GroupId = 0;                // the highest that they are drawn from
    int Target() const { return TargetNum; }
};

// Tap the letters of a word, one after the other.
class Game36Node : public GameOf<Game36Round> {
public:
    FIELDS(map)
    METHODS(Right)
    STATE(curRoundWorlds, depValue)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    std::string GetDepValue() override;
    Ref<Object> NextPiece() override;

private:
    void ShowWord();
    void Right();

    std::vector<Game36Word> curRoundWorlds; // that are still to come
    Ref<Game36MapManager> map;
    int depValue = 0; // words of all rounds
};
