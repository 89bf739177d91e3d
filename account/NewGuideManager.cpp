/*
 * Keeps a list of guide actions with a finished flag for each, and brings it in line with the
 * server's answers. Init fills the list as unfinished, SendMessageRequestUserAction asks about its
 * entries, and RequestUserAction writes the answer into the list and into the device's
 * preferences. SendMessageUserAction goes the other way: it reports an action and marks it
 * finished at once, without waiting for the reply. The state lives in one shared instance, which
 * Forget resets, so Init must fill the list again for the next user.
 */
#include "account/NewGuideManager.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "utils/Json.h"
#include "utils/Preferences.h"
#include <algorithm>

using namespace protocol;

// The order counts: Init copies it into allGuidStatusDic, and SearchIsFinishGuide returns the
// first unfinished entry. An action left out here is not asked about, and IsFinished reports it as
// finished.
constexpr ActionType forceGuideList[] = {
    ACTION_TASK_GUIDE,
    ACTION_VIEW_TASK_REPORT,
    ACTION_HOME_MARK,
    ACTION_MARK_SUCCESS,
    ACTION_FREE_GUIDE,
    ACTION_TASK_GAME_1,
    ACTION_TASK_GAME_2,
    ACTION_TASK_GAME_3,
    ACTION_TASK_GAME_4,
    ACTION_TASK_REPORT,
    ACTION_EVERY_RECOMMEND,
    ACTION_USER_FIRST_TASK_VIDEO,
    ACTION_USER_GIFT_PACK_1,
    ACTION_USER_GIFT_PACK_2,
    ACTION_USER_GIFT_PACK_3,
    ACTION_USER_GIFT_PACK_4,
    ACTION_USER_GIFT_PACK_5,
    ACTION_USER_GIFT_PACK_6,
    ACTION_USER_GIFT_PACK_7,
    ACTION_TRAINING_CAMP_GUIDE,
};

namespace {
// What the device remembers of them, for all its users: there while the action is finished.
struct Marker {
    ActionType type;
    const char *key, *value; // value: none where it is only deleted
};
}
// One action may have several rows, and two actions may share a key. With "DressUpNodeGuide" the
// status that comes later in an answer decides whether the key stays.
constexpr Marker markers[] = {
    { ACTION_TASK_GUIDE, "Datatime", nullptr },
    { ACTION_TASK_GUIDE, "FirstGuideObjGameTaskListNode", "NewGuide" },
    { ACTION_TASK_GUIDE, "SetFirstGuide", "SetFirstGuidesTipe" },
    { ACTION_FREE_GUIDE, "MainPageObjTipeKoop", "MainPageObjTipeKoop" },
    { ACTION_HOME_MARK, "FirstSignIntipe", "NewGuideIntipe" },
    { ACTION_MARK_SUCCESS, "PlayerSign", "playsign" },
    { ACTION_HOME_DRESS_UP, "DressUpNodeGuide", "DressUpNodeGuideAcess" },
    { ACTION_DRESS_UP_GUIDE, "DressUpNodeGuide", "DressUpNodeGuideAcess" },
    { ACTION_SECOND_DAY_MARK, "Seconday", "Releaxe" },
};

static PerRun<NewGuideManager> instance;

NewGuideManager& NewGuideManager::Instance() { return *instance; }

// Assigning a fresh object also resets isGetMessage, so the next user's first answer opens a guide
// again.
void NewGuideManager::Forget() { *instance = {}; }

void NewGuideManager::Init()
{
    // A list already filled is left alone, or its finished flags would be lost. Offline it stays
    // empty, and a later call can still fill it.
    if (!allGuidStatusDic.empty() || OfflineManager::Instance()->IsOffline())
        return;
    for (const ActionType type : forceGuideList)
        allGuidStatusDic.emplace_back(type, false);
}

bool NewGuideManager::IsFinished(ActionType type) const
{
    const auto guide = std::ranges::find(allGuidStatusDic, type, &std::pair<ActionType, bool>::first);
    return guide == allGuidStatusDic.end() || guide->second;
}

// ---- The server ----

void NewGuideManager::SendMessageRequestUserAction()
{
    Init();
    Msg_C2S msg = MessageProcessor::Request(REQUEST_USER_ACTION_C2S);
    for (const auto& [type, isFinished] : allGuidStatusDic)
        msg.mutable_requestuseraction()->add_actions()->set_type(type);
    MessageProcessor::SendHttpMessage(msg);
}

void NewGuideManager::RequestUserAction(const RequestUserAction_S2C& answer)
{
    for (const ActionStatus& status : answer.actions()) {
        const ActionType type = status.action().type();
        // The server's word replaces the local flag in both directions, so a finished action can
        // become unfinished again.
        for (auto& [tracked, isFinished] : allGuidStatusDic)
            if (tracked == type)
                isFinished = status.finish();
        // If ACTION_TASK_GUIDE is unfinished, all three of its keys are deleted. If it is
        // finished, two are written and "Datatime", which has no value, is left as it is.
        for (const Marker& marker : markers)
            if (marker.type == type && !status.finish())
                Preferences::Delete(marker.key);
            else if (marker.type == type && marker.value)
                Preferences::SetText(marker.key, marker.value);
    }
    // On an empty list IsFinished is true for whatever is asked, so the list must have entries
    // before its result means that training was done.
    isFinishMornTrain = !allGuidStatusDic.empty() && IsFinished(ACTION_EVERY_RECOMMEND);
    // Only the first answer since the last Forget opens a guide; later ones just update the flags.
    if (!std::exchange(isGetMessage, true))
        OpenNewestGuide();
}

constexpr int beforeScreens = -1;
// The instance is fetched when a message arrives, not while this static object is being built.
static const MessageProcessor::Arrival actions { REQUEST_USER_ACTION_S2C,
    [](const Msg_S2C& msg) { NewGuideManager::Instance().RequestUserAction(msg.requestuseraction()); }, beforeScreens };

void NewGuideManager::Report(ActionType type, Ref<Thing> owner, std::function<void(const Msg_S2C&)> answered)
{
    HOTFIX_STATIC(type, owner, answered);
    // An enum with int beneath it can hold numbers that name no action, so they are turned away
    // before a message is built.
    if (!ActionType_IsValid(type))
        throw std::invalid_argument("there is no such action");
    Msg_C2S msg = MessageProcessor::Request(REPORT_USER_ACTION_C2S);
    ActionStatus& status = *msg.mutable_reportuseraction()->add_actions();
    status.mutable_action()->set_type(type);
    status.set_finish(true);
    // The action's number is part of the key, so reports of different actions do not share one.
    OfflineManager::Instance()->SendSafely("UserAction" + std::to_string(type), msg, owner, std::move(answered));
}

void NewGuideManager::SendMessageUserAction(ActionType type)
{
    // An action outside the list counts as finished and ends here unreported; Report itself takes
    // any valid one.
    if (IsFinished(type) || OfflineManager::Instance()->IsOffline())
        return;
    Report(type);
    Json played { Json::Object() };
    for (auto& [tracked, isFinished] : allGuidStatusDic) {
        // The |= keeps the flags set earlier, and the text saved below holds the whole list, not
        // just this action.
        isFinished |= tracked == type;
        played.Set(ActionType_Name(tracked), isFinished);
    }
    Preferences::SetText("GuidIsPlayed", played.Write());
    OpenNewestGuide();
}

ActionType NewGuideManager::SearchIsFinishGuide() const
{
    // An empty list gives ACTION_NORMAL too, the same as when everything is finished.
    const auto next = std::ranges::find(allGuidStatusDic, false, &std::pair<ActionType, bool>::second);
    return next == allGuidStatusDic.end() ? ACTION_NORMAL : next->first;
}

bool NewGuideManager::GetGuidIsFinish(int index) const
{
    // If only ACTION_TASK_GAME_4 is finished, index 3 gives false and any other index true. On an
    // empty list the result is true for every index.
    return IsFinished(ACTION_TASK_GAME_1) || IsFinished(ACTION_TASK_GAME_2) || IsFinished(ACTION_TASK_GAME_3)
        || (index != 3 && IsFinished(ACTION_TASK_GAME_4));
}

void NewGuideManager::LateOpen()
{
    // The answer may come before home has opened; the call made then is repeated here.
    if (isGetMessage) // Else the first answer does it.
        OpenNewestGuide();
}

void NewGuideManager::CloseAllForceGuide() { taskGuide(false); }

static NewGuideManager& Guides() { return NewGuideManager::Instance(); }

// Modules reach the guides by these names. The lambdas look the instance up at each call, so the
// table holds no reference to it.
static const HotModule::Word words[] = {
    { "NewGuideManager.Forget", NewGuideManager::Forget },
    { "NewGuideManager.IsFinished", [](ActionType type) { return Guides().IsFinished(type); } },
    { "NewGuideManager.SendMessageUserAction", [](ActionType type) { Guides().SendMessageUserAction(type); } },
    { "NewGuideManager.Init", [] { Guides().Init(); } },
    { "NewGuideManager.SendMessageRequestUserAction", [] { Guides().SendMessageRequestUserAction(); } },
    { "NewGuideManager.RequestUserAction", // what the server says of them
        [](Msg_S2C answer) { Guides().RequestUserAction(answer.requestuseraction()); } },
    { "NewGuideManager.SearchIsFinishGuide", [] { return Guides().SearchIsFinishGuide(); } },
    { "NewGuideManager.GetGuidIsFinish", [](int index) { return Guides().GetGuidIsFinish(index); } },
    { "NewGuideManager.LateOpen", [] { Guides().LateOpen(); } },
    { "NewGuideManager.OpenNewestGuide", [] { Guides().OpenNewestGuide(); } },
    { "NewGuideManager.CloseAllForceGuide", [] { Guides().CloseAllForceGuide(); } },
};
CALLS(NewGuideManager::Report)
