#include "pages/plan/GameMoreListNode.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/TaskLists.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/plan/GameMoreResultNode.h"
#include "pages/plan/MoreListDay.h"
#include "pages/plan/MoreListGame.h"
#include "pages/plan/TaskRoad.h"
#include "stage/HotFix.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameMoreListNode, Node)

GameMoreListNode::GameMoreListNode()
    : trainingCampEnum(protocol::TRAINING_CAMP_NORMAL)
{
}
GameMoreListNode::~GameMoreListNode() = default;

void GameMoreListNode::OpenNode(protocol::TrainingCampEnum camp)
{
    HOTFIX_STATIC(camp);
    SingleGameManager::Instance().entryType = EntryType::CampTrain;
    SingleGameManager::Instance().trainingCampEnum = camp;
    NodeManager::CloseNode<GameMoreListNode>(false); // that of another camp
    NodeManager::OpenNode<GameMoreListNode>();
}

void GameMoreListNode::Init()
{
    HOTFIX();
    Node::Init();
    SingleGameManager& games = SingleGameManager::Instance();
    if (games.trainingCampEnum == protocol::TRAINING_CAMP_NORMAL) // Opened by its name alone: the first camp
        games.trainingCampEnum = protocol::TrainingCampEnum(protocol::TRAINING_CAMP_NORMAL + 1);
    trainingCampEnum = games.trainingCampEnum;
    for (int i = 0; i < int(bgs.size()); ++i)
        bgs[i]->SetActive(trainingCampEnum == i + 1);
    campName->SetText(names.at(trainingCampEnum - 1));
    m_LoadingMask->SetActive(true);
    for (const Ref<MoreListGame>& game : moreListGames)
        game->gameMoreListNode = this;
    UiEventListener::Get(reportGo, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { ReadReport(); });
    UiEventListener::Get(m_LoadingMask->Child("Again"), "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        RequestData();
    });
}

void GameMoreListNode::RequestData()
{
    HOTFIX();
    const Ref<Object> again = m_LoadingMask->Child("Again");
    again->SetActive(false);
    Ask(0, [again] { again->SetActive(true); });
}

void GameMoreListNode::Ask(int day, std::function<void()> lost)
{
    MessageProcessor::Hear(this, protocol::REQUEST_TRAINING_CAMP_TASK_LIST_S2C,
        [this](const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question) {
            if (question.requesttrainingcamptasklist().trainingcampenum() == trainingCampEnum)
                Result(answer);
        });
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_TRAINING_CAMP_TASK_LIST_C2S);
    msg.mutable_requesttrainingcamptasklist()->set_trainingcampenum(trainingCampEnum);
    if (day)
        msg.mutable_requesttrainingcamptasklist()->set_days(day);
    const bool asksNext = nowDay && day > nowDay;
    const auto answered = [this, asksNext](const protocol::Msg_S2C& answer) {
        if (asksNext && answer.requesttrainingcamptasklist().trainingcamptaskday() == nowDay)
            lastDay = nowDay;
        Result(answer);
    };
    const auto refused = [this, asksNext](const protocol::CommonResult_S2C&) {
        if (!nowDay) // A camp without a game stays shut; the server has said so.
            Close(true);
        if (asksNext)
            lastDay = nowDay;
    };
    const bool isTapped = day && day < nowDay; // The others come by themselves.
    if (asksNext)
        lost = [] { TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN"); };
    TaskLists::Ask(this, msg, answered, std::move(lost),
        { .how = isTapped ? Asking::OnButton : Asking::UntilAnswered, .refused = refused });
}

// ---- The days ----

void GameMoreListNode::RequestTask(int dayNum)
{
    HOTFIX(dayNum);
    MessageProcessor::StopWaiting(this, protocol::REQUEST_TRAINING_CAMP_TASK_LIST_C2S); // for the day chosen before
    const auto known = tasks.find(dayNum);
    if (known == tasks.end() || dayNum == nowDay)
        return Ask(dayNum);
    seletDay = dayNum;
    InitTask(known->second, dayNum);
}

void GameMoreListNode::Result(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    const protocol::RequestTrainingCampTaskList_S2C& list = answer.requesttrainingcamptasklist();
    const int day = list.trainingcamptaskday();
    if (day > nowDay) {
        nowDay = day;
        InitDay();
    }
    protocol::Task& task = tasks[day];
    task.set_taskfinishcount(list.taskfinishcount());
    *task.mutable_items() = list.taskitem();
    m_LoadingMask->SetActive(false);
    seletDay = day;
    InitTask(task, day);
}

void GameMoreListNode::InitDay()
{
    HOTFIX();
    constexpr int daysOfBlock = 30;
    const int today = (nowDay - 1) % daysOfBlock;
    for (int i = 0; i < daysOfBlock; ++i) {
        if (i == int(taskDays.size())) {
            taskDays.push_back(taskDayPrb->Copy(dayParent)->Find<MoreListDay>());
            taskDays.back()->gameMoreListNode = this;
        }
        taskDays[i]->Init(nowDay - today + i, nowDay);
    }
    CentreDay(dayParent, today);
}

std::vector<protocol::TaskItem> GameMoreListNode::ShownGames() const
{
    HOTFIX();
    const protocol::Task& task = tasks.at(seletDay);
    return { task.items().begin(), task.items().end() };
}

void GameMoreListNode::InitTask(const protocol::Task& task, int day)
{
    HOTFIX(task, day);
    for (int i = 0; i < int(moreListGames.size()); ++i) {
        moreListGames[i]->object->SetActive(i < task.items_size());
        if (i < task.items_size())
            moreListGames[i]->Init(task.items(i));
    }
    const int done = task.taskfinishcount(), reportIsDue = int(moreListGames.size());
    road->Show(done);
    if (day != nowDay)
        return;
    if (done == reportIsDue && std::exchange(reportedDay, day) != day)
        return ReadReport();
    if (done <= reportIsDue)
        return;
    if (lastDay == day)
        return TipManager::OpenTip(TipType::SimpleTip, "TRAINED_TODAY");
    Ask(day + 1);
}

void GameMoreListNode::ReadReport()
{
    HOTFIX();
    const auto shown = tasks.find(seletDay);
    if (shown == tasks.end())
        return;
    if (seletDay < nowDay)
        return GameMoreResultNode::OpenNode(trainingCampEnum, seletDay, nullptr);
    if (shown->second.taskfinishcount() < int(moreListGames.size()))
        return TellClosed("TaskList_2", "EARLIER_TASKS_FIRST");
    GameMoreResultNode::OpenNode(trainingCampEnum, seletDay, [node = Ref(this)] {
        if (node)
            node->RequestTask(node->nowDay);
    });
}

static void OnPlayed(const protocol::Msg_S2C&)
{
    const Ref<GameMoreListNode> list = NodeManager::GetNode<GameMoreListNode>();
    if (list && list->seletDay == list->nowDay)
        list->RequestTask(list->nowDay);
}
// The result of a game that was played before the list opened
static const MessageProcessor::Arrival played { protocol::REPORT_GAME_SETTLE_S2C, OnPlayed };
