#include "framework/MultilingualManager.h"
#include "framework/TipManager.h"
#include "framework/tests/App.h"
#include "net/OfflineManager.h"

using namespace protocol;

namespace {

std::string Tip()
{
    const Ref<TipItem> tip = TipManager::Instance()->GetCurrentShowTip();
    return tip ? tip->object->FindBelow<Label>()->Text() : "";
}
std::string Words(const std::string& id) { return MultilingualManager::GetTextDescribeFromId(id); }

int loginsFailed = 0;
const MessageProcessor::Result loginFailed { REQUEST_LOGIN_C2S,
    [](const auto& result) { loginsFailed += !result.success(); } };

Msg_S2C ResultFor(ProtoId request, int code, const std::string& params = "")
{
    Msg_S2C msg;
    msg.set_protoid(COMMON_RESULT_S2C);
    CommonResult_S2C& result = *msg.mutable_commonresult();
    result.set_protoid(request);
    result.set_success(code == ERROR_NORMAL);
    result.set_errorcode(ErrorCode(code));
    result.set_params(params);
    return msg;
}

}

TEST_F(App, TheAppSaysWhatWentWrongAndOnlyWhereItMatters)
{
    Msg_S2C elsewhere;
    elsewhere.set_protoid(ALERT_SINGLE_SIGN_ON_S2C);
    struct Case {
        Msg_S2C heard;
        std::string said;
    };
    const Case cases[] = {
        { elsewhere, "30012000570" },
        { ResultFor(REQUEST_GAME_LIST_C2S, ERROR_LOGIN_TOKEN_EXPIRED), "30012000050" },
        { ResultFor(REQUEST_USER_SIGNIN_C2S, ERROR_LOGIN_TOKEN_EXPIRED), "30012000050" },
        { ResultFor(REQUEST_LOGIN_C2S, 1008, "wrong code"), "wrong code" },
        { ResultFor(REQUEST_PHONE_CODE_C2S, ERROR_NORMAL), "30012000290" },
        { ResultFor(REQUEST_USER_SIGNIN_C2S, ERROR_NORMAL), "" },
        { ResultFor(REQUEST_GAME_LIST_C2S, ERROR_NORMAL), "" },
        { ResultFor(REPORT_USER_ACTION_C2S, 1008), "" }, // Its screen knows.
        { ResultFor(REQUEST_USER_REPORT_C2S, 1020), "80000800079" },
        { ResultFor(REQUEST_USER_REPORT_C2S, ERROR_TASK_REPORT_ERROR), "" },
    };
    MessageProcessor::CommonMessageEventBind();
    for (const Case& row : cases) {
        TipManager::Instance()->CloseAllTip();
        MessageProcessor::AnalysisMessage(row.heard);
        EXPECT_EQ(Tip(), Words(row.said)) << row.heard.ShortDebugString();
    }
}

TEST_F(App, WhoWaitedInVainIsAskedToTapOnceMore)
{
    Msg_C2S msg = MessageProcessor::Request(REQUEST_GAME_LIST_C2S);
    Reach(false);
    MessageProcessor::Await(Scene::Root(), msg, nullptr);
    Pass(0.1);
    EXPECT_EQ(Tip(), Words("TRY_AGAIN"));
}

TEST_F(App, ALossOfTheNetworkIsToldOnceAndTheStartWaitsForItsReturn)
{
    const Ref<OfflineManager> offline = OfflineManager::Instance();
    const auto answer = [this] {
        TipManager::Instance()->CloseTargetTip(TipManager::Instance()->GetCurrentShowTip());
        Pass(0.1);
    };
    Reach(false);
    EXPECT_TRUE(offline->IsOffline());
    EXPECT_EQ(Tip(), Words("30012000410"));
    answer();
    EXPECT_TRUE(offline->IsOffline());
    EXPECT_EQ(Tip(), ""); // The child plays on.

    bool isStarted = false;
    offline->CheckNet([&] { isStarted = true; });
    answer();
    EXPECT_EQ(Tip(), Words("30012000410"));
    Reach(true);
    EXPECT_FALSE(isStarted);
    answer();
    EXPECT_TRUE(isStarted);
    EXPECT_EQ(Tip(), "");
    EXPECT_FALSE(offline->IsOffline());
}
