#include "pages/plan/MoreListGame.h"
#include "games/framework/GameReadyNode.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/plan/GameMoreListNode.h"
#include "pages/plan/TaskRoad.h"
#include "widgets/UiEventListener.h"

COMPONENT(MoreListGame, Component)

MoreListGame::MoreListGame()
    : taskItem(std::make_unique<protocol::TaskItem>())
{
}
MoreListGame::~MoreListGame() = default;

void MoreListGame::Started()
{
    HOTFIX();
    UiEventListener::Get(object, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Play(); });
}

void MoreListGame::Init(const protocol::TaskItem& item)
{
    HOTFIX(item);
    *taskItem = item;
    for (int i = 0; i < int(star.size()); ++i)
        star[i]->SetActive(i < item.star());
    const SingleGameManager& games = SingleGameManager::Instance();
    const std::string id = std::to_string(item.gameid());
    for (const Ref<Picture>& one : icon)
        one->SetSprite(games.GetGameIcon(id));
    for (const Ref<Label>& one : gameName)
        one->SetText(games.GetGameName(id));
}

void MoreListGame::Play()
{
    HOTFIX();
    const Ref<GameMoreListNode> list = gameMoreListNode;
    if (list->seletDay < list->nowDay || taskItem->finish())
        return;
    if (!taskItem->enable())
        return TellClosed("TaskList_2", "EARLIER_TASKS_FIRST");
    GameReadyNode::OpenGameReadyNode(
        taskItem->gameid(), protocol::GAME_MODE_TRAINING_CAMP_TASK, list->ShownGames(), taskItem->recordid());
}
