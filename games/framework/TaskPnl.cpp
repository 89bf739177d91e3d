#include "games/framework/TaskPnl.h"
#include "framework/AudioManager.h"
#include "framework/DataManager.h"
#include "games/framework/GameCommonPnl.h"
#include "games/framework/GameSettleNode.h"
#include "games/framework/SingleGameManager.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Input.h"
#include "stage/Random.h"
#include "utils/MiscUtils.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(TaskPnl, Component)

static Sprite RandomRobot() { return Sprite(fmt::format("Common/OtherSprite/robot_{}", Random::Between(0, 2))); }

void TaskPnl::Init(bool isRight, int time)
{
    HOTFIX(isRight, time);
    const auto on = [this](Ref<Object> button, void (TaskPnl::*deed)()) {
        UiEventListener::Get(button, "ButtonClick")->onClick.Set(this, [this, deed](Ref<Object>) { (this->*deed)(); });
    };
    on(btnClose, &TaskPnl::Exit);
    on(btnClose_1, &TaskPnl::Exit);
    on(btnNext, &TaskPnl::PlayNext);
    title->SetText(isRight ? DataManager::GetRandomSettleLage() : "@30000300675");
    if (isRight) {
        winRobot->SetSprite(RandomRobot());
        countCa->pointAnimationList[0].endAction.Set(this, [this] { winIcon->SetActive(true); });
        AfterReal(3, [this] { OnFinish(); });
    } else {
        fileIcon->SetActive(true);
        wrongObj->SetActive(true);
        UiEventListener::Get(btnReset, "ButtonClick")->onClick.Set(this, [](Ref<Object>) {
            SingleGameManager::Instance().GameReset();
        });
    }
    ReportDepth();
}

void TaskPnl::Started()
{
    HOTFIX();
    AudioManager::PlayCommon("GameEnterOrExit");
    countCa->PlayPoint(0);
}

// For work: X shows how a win looks, again and again. Families read no share that nobody has counted.
void TaskPnl::Update()
{
    HOTFIX();
    if (!RuntimeTool::IsTestChannel() || !Input::WasKeyPressed("X"))
        return;
    winRobot->SetSprite(RandomRobot());
    title->SetText(DataManager::GetStarMantar(3));
}

void TaskPnl::Exit()
{
    HOTFIX();
    if (!std::exchange(isCanClick, false))
        return;
    countCa->pointAnimationList[1].endAction.Set(this, [this] {
        if (settleNode)
            settleNode->Close(true);
    });
    AudioManager::PlayCommon("GameEnterOrExit");
    countCa->PlayPoint(1);
}

// ---- What comes next ----

void TaskPnl::OnFinish()
{
    HOTFIX();
    const SingleGameManager& games = SingleGameManager::Instance();
    if (games.entryType == EntryType::BrainTrain && games.gameMode == protocol::GAME_MODE_TASK && IsFinishAll()) {
        WriteLog(LogKind::Error, "TaskPnl Line:129 ======= 所有任务已经完成 所以回到任务列表会强制打开一次报告页");
        GameCommonPnl::openReportOnce();
    }
    ShowItem2();
}

void TaskPnl::ShowItem2()
{
    HOTFIX();
    if (std::exchange(isShowItem2, true))
        return;
    rightObj->SetActive(true);
    SetRightListen();
    const bool isExtra = SingleGameManager::Instance().entryType == EntryType::MoreTrain;
    btnNext->SetActive(!(isExtra ? isFinishMoreTrain() : IsFinishAll()));
    PlayItem2Anim();
}

void TaskPnl::SetRightListen() { HOTFIX(); }

void TaskPnl::PlayItem2Anim()
{
    HOTFIX();
    item1Ca->pointAnimationList[0].endAction.Set(this, [this] { item2Ca->PlayAll(); });
    item2Ca->pointAnimationList[0].endAction.Set(this, [this] {
        for (const Ref<CommonAnimationNew>& part : cas)
            part->PlayAll();
    });
    AudioManager::PlayCommon("GameEnterOrExit");
    item1Ca->PlayAll();
}

bool TaskPnl::IsFinishAll() const
{
    HOTFIX();
    const std::optional<protocol::TaskItem> next = GetNextTask();
    return !next || next->success();
}

std::optional<protocol::TaskItem> TaskPnl::GetNextTask() const
{
    HOTFIX();
    const protocol::TaskItem* next = SingleGameManager::Instance().GetNextTask();
    return next ? std::optional(*next) : std::nullopt;
}

std::optional<protocol::TaskGame> TaskPnl::GetNextMoreTrainTask() const
{
    HOTFIX();
    const protocol::TaskGame* next = NextMoreTrainTask();
    return next ? std::optional(*next) : std::nullopt;
}

const protocol::TaskGame* TaskPnl::NextMoreTrainTask()
{
    HOTFIX_STATIC();
    const SingleGameManager& games = SingleGameManager::Instance();
    const auto played = std::ranges::find(games.taskGames, games.taskRecordId, &protocol::TaskGame::recordid);
    return played == games.taskGames.end() || played + 1 == games.taskGames.end() ? nullptr : &played[1];
}

bool TaskPnl::isFinishMoreTrain() const
{
    HOTFIX();
    const std::optional<protocol::TaskGame> next = GetNextMoreTrainTask();
    return !next || next->isfinish();
}

void TaskPnl::PlayNext()
{
    HOTFIX();
    SingleGameManager::WithNetwork(this, [this] {
        SingleGameManager& games = SingleGameManager::Instance();
        if (games.entryType != EntryType::MoreTrain) {
            if (const std::optional<protocol::TaskItem> next = GetNextTask())
                games.RequestStartGame(games.gameMode, next->gameid(), games.level, next->recordid());
            return;
        }
        const AbilityData* ability = DataManager::Instance().curAbilityData;
        if (const std::optional<protocol::TaskGame> next = GetNextMoreTrainTask(); next && ability)
            games.RequestStartGame(protocol::GAME_MODE_TASK, next->gameid(), games.level, next->recordid(),
                std::atoi(ability->id.c_str()));
    });
}

// ---- How deep the child has come ----

void TaskPnl::ReportDepth()
{
    const auto answered = [this](const protocol::Msg_S2C& answer) {
        const protocol::ReportGameDepthData_S2C& depth = answer.reportgamedepthdata();
        std::vector<float> values;
        for (const std::string& value : depth.value())
            values.insert(values.begin(), std::strtof(value.c_str(), nullptr)); // The newest stands at the end.
        const float max = values.empty() ? 0 : std::ranges::max(values);
        if (max <= 0)
            return;
        SetDeepBrokenDiamDataText(max);
        CreateBotm(line, values, max, 0);
        DeepDataStandredSet(std::strtof(depth.avgvalue().c_str(), nullptr), max);
    };
    const SingleGameManager& games = SingleGameManager::Instance();
    const GameSettleModel& result = games.settleData;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_GAME_DEPTH_DATA_C2S);
    protocol::ReportGameDepthData_C2S& report = *msg.mutable_reportgamedepthdata();
    report.set_gameid(result.gameId);
    report.set_gamelevel(result.gameLv);
    report.set_gamemode(
        protocol::GameMode_IsValid(result.gameMode) ? result.gameMode : games.gameMode); // Or none ended.
    report.set_value(result.depVulue);
    OfflineManager::Instance()->SendSafely("DeepDate", msg, this, answered);
}

void TaskPnl::SetDeepBrokenDiamDataText(float max)
{
    HOTFIX(max);
    for (size_t i = 0; i < TxtDeepBrokenData.size(); ++i) {
        std::string text = fmt::format("{:.2f}", float(i) * 0.25f * max);
        if (text == "0.00")
            text = "0";
        else if (text.back() == '0')
            text.pop_back();
        TxtDeepBrokenData[i]->SetText(text);
    }
}

void TaskPnl::CreateBotm(Ref<BrokenLineImage> image, std::vector<float> values, float yMax, float yMin)
{
    HOTFIX(image, values, yMax, yMin);
    image->width = float(values.size()) - 1;
    image->height = yMax - yMin;
    image->allPoints = { { 0, 0 } };
    for (size_t i = 0; i < values.size(); ++i)
        image->allPoints.push_back({ float(i), values[i] - yMin });
    image->allPoints.push_back({ image->width, 0 });
    image->Redraw();
}

void TaskPnl::DeepDataStandredSet(float standredValue, float max)
{
    HOTFIX(standredValue, max);
    DepthDataStdLineObj->SetActive(standredValue > 0);
    if (standredValue <= 0)
        return;
    const float y = std::min(standredValue / max, 1.f) * StandredHeightMax;
    DepthDataStandredLine->SetAt({ DepthDataStandredLine->At().x, y });
    DepthDataStdCrib->SetAt({ DepthDataStdCrib->At().x, y + DepthDataStdCrib->Size().y / 2 + 2 });
}
