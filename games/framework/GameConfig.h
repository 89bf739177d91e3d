#pragma once
#include "stage/Fields.h"
#include "stage/Ref.h"
#include "stage/Script.h"
#include "utils/Json.h"
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

namespace protocol {
enum GameMode : int;
}
class SingleGameBase;

// A level: a row of the table Game<N>_<mode>Config.
struct GameCommonConfig {
    FIELDS(gameId, gameLevel, maxLevel, allRoundNum, gameTime, maxWrongCount, allRoundByLevel, targetScore,
        levelUpScore, surplusTimeScore, surplusWrongScore, isTeach, failSwitch)
    STATE(clickRightScoreDic, clickWrongScoreDic)
    int gameId = 0, gameLevel = 0, maxLevel = 0;
    int allRoundNum = 0;
    int gameTime = 0;      // seconds: the countdown's start, or where the clock ends
    int maxWrongCount = 0; // in failure mode; one more ends the game, below 0 nothing does
    std::vector<std::string> allRoundByLevel;
    int targetScore = -1, levelUpScore = 0;
    int surplusTimeScore = 0, surplusWrongScore = 0; // for each second and each mistake that is left
    int isTeach = 0;
    bool failSwitch = false;                                     // A level that can be lost: score, target, countdown
    std::map<int, float> clickRightScoreDic, clickWrongScoreDic; // by item; -1 for all
};

// What a level's stars ask for: a row of Game<N>ScoreToStar.
struct GameDataToStarConfig {
    FIELDS(scoreToStar1, scoreToStar2, scoreToStar3, timeToStar1, errorToStar2, errorToStar1, timeToStar2)
    int scoreToStar1 = 0, scoreToStar2 = 0, scoreToStar3 = 0;
    int timeToStar1 = 0, errorToStar2 = 0; // at most these for three stars
    int errorToStar1 = 0, timeToStar2 = 0; // beyond one of these a single star is left
};

// A round: a row of Game<N>_<mode>PassConfig. Each game reads its own columns.
class GameRoundConfig {
public:
    FIELDS(curRoundTargetCount, roundId)
    METHODS(DecodeJsonData)
    virtual ~GameRoundConfig() = default;
    void DecodeJsonData(const Json& row, int id);
    const Json& DecodedRow() const { return decoded; }

    int curRoundTargetCount = 1; // right answers that end the round; below 1 they don't
    int roundId = 0;

protected:
    virtual void Read(const Json& row) = 0;

private:
    Json decoded;
};

// All that the tables say about a level of a game. What is missing there is told once, and the game goes on without.
class GameConfig {
public:
    FIELDS(commonConfig, gameDataToStarConfig)
    METHODS(RefreshAllJsonData)
    STATE(allTypeGameConfigs, allTypeRoundConfigs)
    GameConfig(int gameId, int gameLevel, std::shared_ptr<GameRoundConfig> roundConfig);
    void RefreshAllJsonData(int gameId, protocol::GameMode configType);
    static protocol::GameMode ModeOfTables(protocol::GameMode mode); // Tests and camps play the free levels.
    const Json& RoundRow(const std::string& roundId) const;          // throws when there is none

    GameCommonConfig commonConfig;
    std::shared_ptr<GameRoundConfig> roundConfig;
    GameDataToStarConfig gameDataToStarConfig;
    std::map<protocol::GameMode, Json> allTypeGameConfigs, allTypeRoundConfigs;
};

// What a running game counts. Each game derives its own, and says in RefreshRoundData what a round needs.
class GameModelBase {
public:
    FIELDS(currentGame, gameConfig, currentRoundIndex, allRightCount, allWrongCount, curRoundRightCount,
        curRoundWrongCount, rightRoundCount, currentScore, playTime)
    METHODS(ChangeScore, GetSurplusTimeScore, GetSurplusErrorScore)
    GameModelBase(std::shared_ptr<GameRoundConfig> roundConfig, SingleGameBase* game);
    virtual ~GameModelBase() = default;
    virtual void RefreshRoundData(GameRoundConfig* roundConfig) = 0;
    GameRoundConfig* GetNextRoundConfig(); // goes on to it; nullptr when the tables have none

    void ChangeScore(float diffScore); // never below 0
    int GetSurplusTimeScore() const;
    int GetSurplusErrorScore() const;

    Ref<SingleGameBase> currentGame;
    GameConfig gameConfig;
    int currentRoundIndex = 0;
    int allRightCount = 0, allWrongCount = 0, curRoundRightCount = 0, curRoundWrongCount = 0, rightRoundCount = 0;
    float currentScore = 0;
    float playTime = 0; // seconds, from the first round on
};

// Holds it. Before the game has begun there is none, and who asks for it then gets an exception.
struct GameModel : std::unique_ptr<GameModelBase> {
    using std::unique_ptr<GameModelBase>::operator=;
    GameModelBase* operator->() const
    {
        if (!*this)
            throw std::logic_error("the game has not begun");
        return get();
    }
    GameModelBase& operator*() const { return *operator->(); }
};

// What is told of a game that was played to its end.
struct GameSettleModel {
    FIELDS(gameId, playTime, gameLv, starNum, socor, isRight, isTeaching, depVulue, addGold)
    STATE(gameMode)
    int gameId = 0;
    int64_t playTime = 0; // seconds
    int gameLv = 0, starNum = 0, socor = 0;
    bool isRight = false, isTeaching = false;
    std::string depVulue; // how deep the child got, in the game's own measure
    protocol::GameMode gameMode {};
    int64_t addGold = 0; // what the server paid
};
