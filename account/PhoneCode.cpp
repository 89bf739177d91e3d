/*
 * Holds the fields for a number and its code, and passes on their changes and the tap for a code
 * as events. Whoever hears onGetCode decides whether RequestCode follows. Button and countdown
 * take turns, and SetCountdownActiveState switches both together.
 */
#include "account/PhoneCode.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/NetWorkConfigUtils.h"
#include "stage/HotFix.h"
#include "utils/MiscUtils.h"
#include "widgets/Timer.h"

COMPONENT(PhoneCode, Component)

void PhoneCode::Created()
{
    inputPhone->onChange.Add(this, [this] { onChange(); });
    inputCode->onChange.Add(this, [this] { onChange(); });
    UIUtils::OnClick(btnGetVerCode, [this] { onGetCode(); });
    countdownTimer->endAction.Add(this, [this] { SetCountdownActiveState(false); });
}

void PhoneCode::RequestCode()
{
    HOTFIX();
    // Before the request, so that no second tap can ask for another code while the first is on its
    // way.
    SetCountdownActiveState(true);
    const auto lost = [this] {
        // When the timer is hidden, by its end or by Reset, the button is back already and the
        // loss is not told.
        if (!countdownTimer->object->IsShown())
            return;
        SetCountdownActiveState(false);
        TipManager::OpenTip(TipType::SimpleTip, MiscUtils::IsNetworkConnecting() ? "TRY_AGAIN" : "30012000490");
    };
    const auto answered = [this](bool isSent, const std::string& code) {
        if (!isSent)
            SetCountdownActiveState(false);
        else if (NetWorkConfigUtils::isServerInside) // The next touch closes the message that tells it.
            inputCode->SetText(code);
    };
    RuntimeTool::RequestPhoneCodeC2S(inputPhone->Text(), this, answered, lost);
}

void PhoneCode::Reset()
{
    HOTFIX();
    inputPhone->SetText("");
    inputCode->SetText("");
    SetCountdownActiveState(false);
}

void PhoneCode::SetCountdownActiveState(bool isActive)
{
    HOTFIX(isActive);
    countdownTimer->object->SetActive(isActive);
    btnGetVerCode->SetActive(!isActive);
}
