#include "pages/plan/TaskGameItem.h"
#include "games/framework/GameReadyNode.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/plan/GameTaskListNode.h"
#include "pages/plan/TaskRoad.h"
#include "widgets/UiEventListener.h"

COMPONENT(TaskGameItem, Component)

TaskGameItem::TaskGameItem()
    : taskItem(std::make_unique<protocol::TaskItem>())
{
}
TaskGameItem::~TaskGameItem() = default;

void TaskGameItem::Started()
{
    HOTFIX();
    UiEventListener::Get(object, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Play(); });
}

void TaskGameItem::Init(const protocol::TaskItem& item)
{
    HOTFIX(item);
    *taskItem = item;
    for (int i = 0; i < int(star.size()); ++i)
        star[i]->SetActive(i < item.star());
    const SingleGameManager& games = SingleGameManager::Instance();
    const std::string ability = games.GetGameAbilityIDByGameId(std::to_string(item.gameid()));
    const size_t kind = size_t(std::max(std::atoi(ability.c_str()) / 10 - 1, 0));
    icon->SetSprite(sps.at(kind));
    icon1->SetSprite(sps1.at(kind));
    gameName->SetText(games.GetGameAbilityNameById(ability));
    gameName1->SetText(gameName->text);
}

void TaskGameItem::Play()
{
    HOTFIX();
    const Ref<GameTaskListNode> list = gameTaskListNode;
    if (list->seletDay < list->nowDay || taskItem->finish())
        return;
    if (!taskItem->enable())
        return TellClosed("TaskList_2", "EARLIER_TASKS_FIRST");
    GameReadyNode::OpenGameReadyNode(
        taskItem->gameid(), protocol::GAME_MODE_TASK, list->ShownGames(), taskItem->recordid());
}
