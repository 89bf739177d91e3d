#include "games/teaching/GameTeachingNode.h"
#include "stage/HotFix.h"
#include <fmt/format.h>

COMPONENT(GameTeachingNode, Node)

void GameTeachingNode::OpenGameTeaching(int gameID, bool isOverPlayGame, GameTeachingTypeEnum teachingType)
{
    HOTFIX_STATIC(gameID, isOverPlayGame, teachingType);
    const Ref<GameTeachingNode> node = *gameTeachingNode = NodeManager::OpenFloatNode<GameTeachingNode>();
    if (!node)
        return;
    node->gameId = gameID;
    node->isOverPlayGame = isOverPlayGame;
    node->gameTeachingType = teachingType;
    node->LoadGameTeaching(gameID);
}

void GameTeachingNode::CloseGameTeaching(bool isFinishTraching)
{
    HOTFIX_STATIC(isFinishTraching);
    const Ref<GameTeachingNode> node = *gameTeachingNode;
    if (node && (node->gameTeachingType != GameTeachingTypeEnum::Normal || !node->isOverPlayGame))
        node->Close(true);
}

void GameTeachingNode::LoadGameTeaching(int gameID)
{
    HOTFIX(gameID);
    const bool isNormal = gameTeachingType == GameTeachingTypeEnum::Normal;
    Place(fmt::format("Game{}{}Teaching", isNormal ? "" : "Eval", gameID), std::to_string(gameID), false);
}

void GameTeachingNode::LoadGameTeaching(const std::string& gameID, bool IsAgain)
{
    HOTFIX(gameID, IsAgain);
    Place("Game" + gameID + "Teaching", gameID, IsAgain);
}

void GameTeachingNode::Place(const std::string& name, const std::string& gameID, bool isAgain)
{
    if (!isAgain && GameTeachNode->Child(name))
        return;
    if (const Ref<Object> made = BundleManager::GetSceneObject(name, "GameTeaching/Game" + gameID)) {
        made->SetParent(GameTeachNode);
        made->SetIndex(0);
    }
}

void GameTeachingNode::Replay(Ref<Object> tutorial)
{
    HOTFIX(tutorial);
    tutorial->Destroy();
    LoadGameTeaching(std::to_string(gameId), true);
}
