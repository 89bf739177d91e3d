#include "pages/plan/GameMoreResultNode.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/plan/CampGame.h"
#include "stage/Random.h"
#include "utils/Dates.h"
#include <fmt/chrono.h>

COMPONENT(GameMoreResultNode, Node)

GameMoreResultNode::GameMoreResultNode()
    : trainingCampEnum(protocol::TRAINING_CAMP_NORMAL)
{
}

void GameMoreResultNode::OpenNode(protocol::TrainingCampEnum camp, int day, std::function<void()> then)
{
    HOTFIX_STATIC(camp, day, then);
    const Ref<GameMoreResultNode> node = NodeManager::OpenNode<GameMoreResultNode>();
    if (!node)
        return;
    node->trainingCampEnum = camp;
    node->day = day;
    node->afterClose = std::move(then);
    node->SetTip();
    node->RequestData();
}

void GameMoreResultNode::SetTip()
{
    HOTFIX();
    if (trainingCampEnum != protocol::TRAINING_CAMP_NORMAL)
        tipText->SetText(fmt::format("@9300000{:03}{}", trainingCampEnum - 1, Random::Between(0, 9)));
}

void GameMoreResultNode::Init()
{
    HOTFIX();
    Node::Init();
    RuntimeTool::LoadHeadbyHeadIdOrUrl([face = headIcon](Sprite picture) {
        if (face)
            face->SetSprite(std::move(picture));
    });
}

void GameMoreResultNode::RequestData()
{
    HOTFIX();
    if (!day) // It is open, and yet to be told which one.
        return;
    MessageProcessor::Hear(this, protocol::REQUEST_TRAINING_CAMP_REPORT_S2C,
        [this](const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question) {
            const protocol::RequestTrainingCampReport_C2S& asked = question.requesttrainingcampreport();
            if (asked.trainingcampenum() == trainingCampEnum && asked.days() == day)
                Result(answer);
        });
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_TRAINING_CAMP_REPORT_C2S);
    msg.mutable_requesttrainingcampreport()->set_trainingcampenum(trainingCampEnum);
    msg.mutable_requesttrainingcampreport()->set_days(day);
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) { Result(answer); }, nullptr,
        { .how = Asking::UntilAnswered });
}

void GameMoreResultNode::Result(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    const protocol::RequestTrainingCampReport_S2C& report = answer.requesttrainingcampreport();
    gameTime->SetText(UIUtils::GetTimeStrToMS(int(report.sumtime())));
    starNum->SetText(fmt::format("x{}", report.sumstar()));
    const DateTime made = MiscUtils::MomentOf(report.reporttime());
    resultTime->SetText(fmt::format("报告生成日期：{:%Y/%m/%d}", CalendarOf(made)));
    const int count = std::min(report.taskgameids_size(), int(games.size()));
    for (int i = 0; i < int(games.size()); ++i) {
        games[i]->object->SetActive(i < count);
        if (i < count)
            games[i]->Init(report.taskgameids(i));
    }
    constexpr float row = 300;
    gameCount->SetSize({ gameCount->Size().x, row * float(count) - 24 });
    gameCount->SetActive(count > 0);
    nulObj->SetActive(count == 0);
    loading->SetActive(false);
    gameCount->Parent()->SetActive(true);
}
