// What a person is told of common results and pushes, wherever they are.
#include "framework/AudioManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/Signs.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "utils/LogUtils.h"

using namespace protocol;

namespace {

// An expired token takes the way through MessageProcessor::ErrorAction, because only the alert
// there leads to ExitLogin. A caller that leaves out `params` loses those of the result: they are
// not taken from it here.
void TellError(const CommonResult_S2C& result, std::string_view params = "")
{
    if (ErrorCodeOf(result) == ERROR_LOGIN_TOKEN_EXPIRED)
        return MessageProcessor::ErrorAction(result);
    RuntimeTool::AnalyisErrorCode(ErrorCodeOf(result), params);
}

void Tip(std::string_view text) { TipManager::OpenTip(TipType::SimpleTip, text); }
std::string Flag(bool isSo) { return isSo ? "True" : "False"; }

// ---- Results that need more than the usual words ----

void OnLogin(const CommonResult_S2C& result)
{
    // Goes straight to AnalyisErrorCode with the server's params, so an expired token does not
    // open the alert that ends in ExitLogin.
    if (!result.success())
        RuntimeTool::AnalyisErrorCode(ErrorCodeOf(result), result.params());
}

void OnReport(const CommonResult_S2C& result)
{
    if (ErrorCodeOf(result) == ERROR_TASK_REPORT_ERROR)
        return; // There is none yet; the page says so.
    Tip("80000800079");
    AudioManager::Instance()->PlayTempSound("GrowthReportError");
}

// The code itself is shown only if isServerInside is set and params holds something; other
// successes get the plain tip.
void OnPhoneCode(const CommonResult_S2C& result)
{
    if (!result.success())
        TellError(result);
    else if (NetWorkConfigUtils::isServerInside && !result.params().empty())
        TipManager::OpenTip(TipType::SimpleTip, "验证码：" + result.params());
    else
        Tip("30012000290");
}
// A failure gets no words here. It is handed on as false.
void OnStars(const CommonResult_S2C& result) { OutLineGameManager::Instance()->RequestGameModel(result.success()); }
void TellFailure(const CommonResult_S2C& result)
{
    if (!result.success())
        TellError(result);
}
// That it is bound already would sound as if it was done.
void OnBinding(const CommonResult_S2C& result)
{
    LogUtils::Log(std::string(18, '`') + ErrorNameOf(result) + "   " + Flag(result.success()) + "  " + result.params());
    // The result carries the request it answers, and only that tells which kind of account was to
    // be bound.
    const BindAccountType type = result.c2s().requestbindthirdaccount().bindtype();
    // Any other code keeps to TellFailure, so a plain success stays silent here.
    if (ErrorCodeOf(result) != ERROR_SETTING_FINISH_BIND)
        TellFailure(result);
    else if (type == BIND_PHONE)
        Tip("30012000530");
    else
        Tip(type == BIND_QQ ? "这个QQ已经用在别的账号上了" : "这个微信已经用在别的账号上了");
}
// Unlike TellFailure it does not look at success(), so a purchase that went well also reaches
// AnalyisErrorCode with its code.
void TellAlways(const CommonResult_S2C& result) { TellError(result); }
// Does nothing on purpose: a row with it keeps a failure from falling through to ErrorAction.
void LeaveToScreen(const CommonResult_S2C&) { }

// Requests without a row end in ErrorAction when they fail.
struct Rule {
    ProtoId request;
    void (*act)(const CommonResult_S2C&);
};
// A row takes over the successes of its request as well as the failures, so each function has to
// tell them apart itself. The first row with a request's id counts.
constexpr Rule rules[] = {
    { REQUEST_RESET_USER_INFO_C2S, TellFailure },
    { REQUEST_BUY_SKU_C2S, TellAlways },
    { REPORT_USER_ACTION_C2S, LeaveToScreen },
    { REQUEST_USER_REPORT_C2S, OnReport },
    { REQUEST_LOGIN_C2S, OnLogin },
    { REQUEST_PHONE_CODE_C2S, OnPhoneCode },
    { REQUEST_RESET_PSWD_C2S, TellFailure },
    { REQUEST_BIND_THIRD_ACCOUNT_C2S, OnBinding },
    { REQUEST_CHECK_PHONE_CODE_C2S, TellFailure },
    { REQUEST_CANCEL_ACCOUNT_C2S, LeaveToScreen },
    { REPORT_FEEDBACK_C2S, LeaveToScreen },
    { REPORT_TIME_LIMIT_SETTING_C2S, TellFailure },
    { SYNC_OFFLINE_FREE_GAME_STATUS_C2S, OnStars },
    { REQUEST_USER_TRAINING_PREFERENCES_C2S, LeaveToScreen },
    { REQUEST_USER_SURVEY_REPORT_C2S, TellFailure },
    { REQUEST_USER_SIGNIN_C2S, TellFailure },
    { REPORT_RESET_TRAINING_REMINDER_C2S, TellFailure },
    { REQUEST_USER_ANSWER_C2S, TellFailure },
    { REQUEST_SURVEY_LIST_C2S, TellFailure },
    { REQUEST_SURVEY_DETAIL_C2S, TellFailure },
    { REPORT_USER_SURVEY_RESULT_C2S, LeaveToScreen },
    { REPORT_USER_TASK_SURVEY_STATUS_C2S, LeaveToScreen },
};

void ShowResult(const CommonResult_S2C& result)
{
    // A failed REQUEST_LOGIN_C2S finds its row and runs OnLogin. A failed request without a row
    // goes to ErrorAction, and a successful one without a row shows nothing.
    if (const Rule* rule = std::ranges::find(rules, result.protoid(), &Rule::request); rule != std::end(rules))
        rule->act(result);
    else if (!result.success())
        MessageProcessor::ErrorAction(result);
}

void ErrorAction(const CommonResult_S2C& result)
{
    const int code = ErrorCodeOf(result);
    // Logged before the early return, so that a result with ERROR_NORMAL leaves a trace too.
    LogUtils::Log("success:" + Flag(result.success()) + "  errorCode:" + ErrorNameOf(result)
        + "  protoId:" + NameOf(result.protoid()) + "  params:" + result.params());
    if (code == ERROR_NORMAL)
        return;
    // ExitLogin is the alert's callback and does not run here, so this function returns with the
    // user still signed in.
    if (code == ERROR_LOGIN_TOKEN_EXPIRED)
        TipManager::OpenTip(TipType::AlertTip, "30012000050", 0, [] { RuntimeTool::ExitLogin(); });
    else
        RuntimeTool::AnalyisErrorCode(code);
}

// ---- Pushes, and answers that concern everyone ----

void SingleSignOn(const Msg_S2C&)
{
    // Both steps are left to the alert's callback, and onSignedInElsewhere comes before ExitLogin
    // there.
    TipManager::OpenTip(TipType::AlertTip, "30012000570", 0, [] {
        MessageProcessor::onSignedInElsewhere();
        RuntimeTool::ExitLogin();
    });
}

void TryAgain() { Tip("TRY_AGAIN"); }
void NoNetwork(std::function<void()> answered)
{
    // `answered` is moved into the alert as its callback; nothing here calls it directly.
    TipManager::OpenTip(TipType::AlertTip, "30012000410", 0, std::move(answered));
}

// These constants tie the functions above to the hooks that the rest of the program calls. Without
// its line a function would still compile but no longer be reached that way; TellError, too, gets
// to ErrorAction through its hook.
const Filler showResult(MessageProcessor::showResult, ShowResult);
const Filler errorAction(MessageProcessor::ErrorAction, ErrorAction);
const Filler tryAgain(Signs::tryAgain, TryAgain);
const Filler noNetwork(Signs::noNetwork, NoNetwork);
const MessageProcessor::Arrival elsewhere { ALERT_SINGLE_SIGN_ON_S2C, SingleSignOn };

}
