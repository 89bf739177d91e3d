#include "account/PhoneCode.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "utils/MiscUtils.h"
#include "widgets/Timer.h"

COMPONENT(PhoneCode, Component)

static const MessageProcessor::Result code { protocol::REQUEST_PHONE_CODE_C2S,
    [](const protocol::CommonResult_S2C& result) {
        if (!result.success())
            PhoneCode::onNoCode();
    } };

void PhoneCode::Created()
{
    inputPhone->onChange.Add(this, [this] { onChange(); });
    inputCode->onChange.Add(this, [this] { onChange(); });
    UIUtils::OnClick(btnGetVerCode, [this] { onGetCode(); });
    countdownTimer->endAction.Add(this, [this] { SetCountdownActiveState(false); });
    onNoCode.Add(this, [this] { SetCountdownActiveState(false); });
    MessageProcessor::onLost.Add(this, [this](protocol::ProtoId request) {
        if (request != protocol::REQUEST_PHONE_CODE_C2S || !countdownTimer->object->IsShown())
            return;
        SetCountdownActiveState(false);
        TipManager::OpenTip(TipType::SimpleTip, MiscUtils::IsNetworkConnecting() ? "TRY_AGAIN" : "30012000490");
    });
}

void PhoneCode::RequestCode()
{
    SetCountdownActiveState(true);
    RuntimeTool::RequestPhoneCodeC2S(inputPhone->Text());
}

void PhoneCode::Reset()
{
    inputPhone->SetText("");
    inputCode->SetText("");
    SetCountdownActiveState(false);
}

void PhoneCode::SetCountdownActiveState(bool isActive)
{
    countdownTimer->object->SetActive(isActive);
    btnGetVerCode->SetActive(!isActive);
}
