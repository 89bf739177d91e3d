#pragma once
#include "framework/NodeManager.h"

enum class GameTeachingTypeEnum { Normal, Eval };
CHOICES(GameTeachingTypeEnum, Normal, Eval)

// Shows a tutorial outside of a running game.
class GameTeachingNode : public Node {
public:
    FIELDS(GameTeachNode)
    METHODS(OpenGameTeaching, CloseGameTeaching, Replay)
    STATE(gameId, gameTeachingType, isOverPlayGame)

    // isOverPlayGame: a game follows, so a normal tutorial's end leaves the node open.
    static void OpenGameTeaching(int gameID, bool isOverPlayGame, GameTeachingTypeEnum teachingType);
    static void CloseGameTeaching(bool isFinishTraching);

    void LoadGameTeaching(int gameID);
    void LoadGameTeaching(const std::string& gameID, bool IsAgain);
    void Replay(Ref<Object> tutorial); // a fresh copy in its place

    int gameId = 0;

private:
    void Place(const std::string& name, const std::string& gameID, bool isAgain);

    static inline PerRun<Ref<GameTeachingNode>> gameTeachingNode; // opened by OpenGameTeaching
    GameTeachingTypeEnum gameTeachingType = GameTeachingTypeEnum::Normal;
    Ref<Object> GameTeachNode; // The tutorial lies in it.
    bool isOverPlayGame = false;
};
