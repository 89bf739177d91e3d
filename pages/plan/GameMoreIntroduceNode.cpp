#include "pages/plan/GameMoreIntroduceNode.h"
#include "framework/CommonConfigManager.h"
#include "framework/NodeManager.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/plan/CampGame.h"
#include "pages/plan/GameMoreListNode.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameMoreIntroduceNode, Node)

void GameMoreIntroduceNode::OpenNode(protocol::TrainingCampEnum camp)
{
    HOTFIX_STATIC(camp);
    SingleGameManager::Instance().trainingCampEnum = camp;
    NodeManager::CloseNode<GameMoreIntroduceNode>(false); // that of another camp
    NodeManager::OpenNode<GameMoreIntroduceNode>();
}

void GameMoreIntroduceNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(btnPlay, "ButtonClick")->onClick.Set(this, [](Ref<Object>) {
        GameMoreListNode::OpenNode(SingleGameManager::Instance().trainingCampEnum);
    });
    InitBg();
}

void GameMoreIntroduceNode::InitBg()
{
    HOTFIX();
    const int camp =
        std::max<int>(SingleGameManager::Instance().trainingCampEnum, protocol::TRAINING_CAMP_ABILITY_MEMORY);
    for (int i = 0; i < int(counts.size()); ++i)
        counts[i]->SetActive(camp == i + 1);
    gradientColor->colorTop = bgColorTop.at(camp - 1);
    gradientColor->colorBottom = bgColorBottom.at(camp - 1);
    gradientColor->Refresh();

    constexpr int abilities[] = { protocol::ABILITY_MEMORY, protocol::ABILITY_LOGIC, protocol::ABILITY_FOCUS };
    size_t shown = 0;
    const Json* all = CommonConfigManager::GetCacheData("GameConfig");
    for (const Json& game : all ? all->Rows() : Json::Array())
        if (shown < games.size() && game.TryGetInt("GameAbilityMainType", 0) == abilities[camp - 1])
            games[shown++]->Init(game.TryGetInt("GameID", 0));
    for (size_t i = shown; i < games.size(); ++i)
        games[i]->object->SetActive(false);
}
