/*
 * Ends a round: builds the panel that fits, keeps a free level's stars on the device and reports
 * the result to the server, whose answer corrects the stars and brings the coins. All of it works
 * on SingleGameManager's settleData, which must be filled before Init. Init makes the panel, Open
 * sends the report, and OpenSettelPnl takes the answer if the node still exists. Closing actively
 * leaves the game through GameExit.
 */
#include "games/framework/GameSettleNode.h"
#include "framework/AudioManager.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/NodeManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "games/framework/LibertyPnl.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/TaskTeachingPnl.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "utils/LogUtils.h"
#include "utils/MiscUtils.h"
#include <fmt/format.h>

COMPONENT(GameSettleNode, Node)

void GameSettleNode::Init()
{
    HOTFIX();
    Node::Init();
    CreatSetle();
    const SingleGameManager& manager = SingleGameManager::Instance();
    const GameSettleModel& result = manager.settleData;
    if (manager.IsTask()) {
        IsCrash = OfflineManager::Instance()->IsOffline();
        if (IsCrash)
            TipManager::OpenTip(
                TipType::AlertTip, "30012000410", 0, [] { OfflineManager::Instance()->UploadOfflineData(); });
    } else if (result.gameMode != protocol::GAME_MODE_TEST && !result.isTeaching) { // Watching wins no level.
        OutLineGameManager::Instance()->SetLocalGameModel(result.gameId, result.gameLv, result.starNum);
    }
}

void GameSettleNode::Open()
{
    HOTFIX();
    Node::Open();
    NodeManager::CloseNode("GameMenuNode", false); // The game ended below it.
    const SingleGameManager& manager = SingleGameManager::Instance();
    // With no record id and nothing unanswered, no report is sent and the panel keeps the device's
    // own stars.
    if (manager.gameRecordId != 0 || manager.unanswered)
        RequestSettle([this](const protocol::ReportGameSettle_S2C& answer) { OpenSettelPnl(answer); });
    // Null when the tutorial's panel was made instead, or when the template failed to load.
    if (libertyPnl)
        libertyPnl->Open();
    constexpr float soft = 0.2f; // The game's music goes on below the cheers; after a lost game it is all there is.
    AudioManager::Instance()->PlayMusic("bgm3");
    AudioManager::Instance()->SetMusicVolume(soft);
}

void GameSettleNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void GameSettleNode::PhysicClose()
{
    HOTFIX();
    // A showing panel is closed first; the closeAction given to it in CreateLibertyPnl is its way
    // to Close(true).
    if (libertyPnl && libertyPnl->object->IsActive())
        libertyPnl->Close();
    else
        Close(true);
}

void GameSettleNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    // Several paths lead here, and a second pass would call GameExit again.
    if (IsClosing())
        return;
    Node::Close(isActiveClose);
    if (isActiveClose)
        SingleGameManager::Instance().GameExit(true, false);
}

// ---- The panel ----

void GameSettleNode::CreatSetle()
{
    HOTFIX();
    const SingleGameManager& manager = SingleGameManager::Instance();
    // A tutorial out of a task runs as a free game, so IsTask is false for it. IsTaskTeaching, set
    // when it was started, tells it from a tutorial in free play.
    if (!manager.IsTask() && manager.IsTaskTeaching && manager.settleData.isTeaching)
        CreateTaskTeachingPnl();
    else
        CreateLibertyPnl();
}

void GameSettleNode::CreateLibertyPnl()
{
    HOTFIX();
    const Ref<Object> panel = LoadPanelTemplate("LibertyPnl");
    if (!panel)
        return WriteLog(LogKind::Error, "创建结算页(游戏)失败，请联系开发人员");
    libertyPnl = panel->Find<LibertyPnl>();
    libertyPnl->closeAction = [this] { Close(true); };
    libertyPnl->Init();
}

void GameSettleNode::CreateTaskTeachingPnl()
{
    HOTFIX();
    const Ref<Object> panel = LoadPanelTemplate("TaskTeachingPnl");
    if (!panel)
        return WriteLog(LogKind::Error, "创建结算页(教学)失败，请联系开发人员");
    const GameSettleModel& result = SingleGameManager::Instance().settleData;
    taskTeachingPnl = panel->Find<TaskTeachingPnl>();
    taskTeachingPnl->settleNode = this;
    taskTeachingPnl->Init(result.isRight, int(result.playTime));
}

Ref<Object> GameSettleNode::LoadPanelTemplate(std::string_view panelName)
{
    HOTFIX(panelName);
    // A missing template is passed on as null; the callers log it and leave their panel unset.
    const Ref<Object> panel = GetTemplate(panelName);
    if (panel) {
        FrameworkNecessaryUtils::AttachAndReset(panel, PanelParent);
        panel->SetIndex(0);
    }
    return panel;
}

// ---- The server ----

void GameSettleNode::RequestSettle(std::function<void(const protocol::ReportGameSettle_S2C&)> action)
{
    HOTFIX(action);
    const SingleGameManager& manager = SingleGameManager::Instance();
    if (MiscUtils::IsNetworkConnecting()) {
        Json track { Json::Object() };
        track.Set("success", manager.settleData.isRight);
        RuntimeTool::RecordTrack(object->name, &track);
    }
    // The answer may come after this node is gone, so it is held by a Ref that can be tested, not
    // by a bare this. For the same reason the manager, not the node, is passed to SendSafely
    // below.
    const auto answered = [node = Ref(this), action = std::move(action)](const protocol::Msg_S2C& answer) {
        const protocol::ReportGameSettle_S2C& settled = answer.reportgamesettle();
        // The answer brings the report back with it. Game and level are taken from there, since
        // settleData may belong to another round by now.
        const protocol::ReportGameSettle_C2S& told = settled.olddata();
        OutLineGameManager::Instance()->SetTold(told.gameid(), told.gamelevel(), told.star());
        if (!told.isteach())
            OutLineGameManager::Instance()->AskLevels(told.gameid());
        if (node)
            action(settled);
        else if (settled.gold() > 0) // The child has gone on; its coins are counted all the same.
            MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
    };
    OfflineManager::Instance()->SendSafely(
        "Settle", manager.ReportOf(manager.settleData), &SingleGameManager::Instance(), answered);
}

void GameSettleNode::OpenSettelPnl(const protocol::ReportGameSettle_S2C& answer)
{
    HOTFIX(answer);
    LogUtils::Log(fmt::format(" msg.oldData.star:{}", answer.olddata().star()));
    GameSettleModel& result = SingleGameManager::Instance().settleData;
    // Stored before the panel is looked for, so the coins are kept even without one.
    result.addGold = answer.gold();
    // Puts in the server's stars and returns those shown so far: with 3 shown and 2 answered they
    // are drawn again, with 3 and 3 they stay.
    const int shown = std::exchange(result.starNum, answer.olddata().star());
    if (!libertyPnl)
        return;
    if (result.starNum != shown)
        libertyPnl->ShowStars();
    libertyPnl->RefreshGold();
}
