#include "account/LoginByPassPanl.h"
#include "account/LoginNode.h"
#include "framework/DisplayTexts.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "utils/Hashes.h"

COMPONENT(LoginByPassPanl, Component)

void LoginByPassPanl::Created()
{
    UIUtils::OnClick(LoginBtn->object, [this] { LoginClick(); });
    UIUtils::OnClick(closeBtn, [this] { Close(); });
    UIUtils::OnClick(forgetPasswordBtn, [this] {
        NodeManager::OpenFloatNode("ForgetPasswordNode");
        Close();
    });
    inputPhone->onChange.Add<&LoginByPassPanl::JudgeLoginBtnStatus>(this);
    inputPass->onChange.Add<&LoginByPassPanl::JudgeLoginBtnStatus>(this);
    inputPass->onSubmit.Add(this, [this] {
        if (LoginBtn->IsEnabled())
            LoginClick();
    });
    JudgeLoginBtnStatus();
    MessageProcessor::Hear(this, protocol::REQUEST_PHONE_REGISTERED_STATUS_S2C,
        [this](const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question) {
            if (IsActive() && question.requestphoneregisteredstatus().phone() == inputPhone->Text())
                CheckNewPhoneIsRegistLogic(answer.requestphoneregisteredstatus().finishregistered());
        });
}

void LoginByPassPanl::Close()
{
    HOTFIX();
    object->SetActive(false);
}

void LoginByPassPanl::Disabled()
{
    for (const Ref<InputField>& field : { inputPhone, inputPass })
        if (field) // All may go at once.
            field->SetText("");
}

void LoginByPassPanl::JudgeLoginBtnStatus()
{
    HOTFIX();
    LoginBtn->SetEnabled(!inputPhone->Text().empty() && !inputPass->Text().empty());
}

void LoginByPassPanl::LoginClick()
{
    HOTFIX();
    if (!RuntimeTool::IsRightTelNum(inputPhone->Text()))
        return TipManager::OpenTip(TipType::SimpleTip, "30012000210");
    RequestPhoneRegisteredStatusC2S();
}

// The server's word whether the number is known changes nothing here; it only has to be asked.
void LoginByPassPanl::RequestPhoneRegisteredStatusC2S()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_PHONE_REGISTERED_STATUS_C2S);
    msg.mutable_requestphoneregisteredstatus()->set_phone(inputPhone->Text());
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) {
        CheckNewPhoneIsRegistLogic(answer.requestphoneregisteredstatus().finishregistered());
    });
}

void LoginByPassPanl::CheckNewPhoneIsRegistLogic(bool isRegistered)
{
    HOTFIX(isRegistered);
    LoginMessage();
}

void LoginByPassPanl::LoginMessage()
{
    HOTFIX();
    if (!RuntimeTool::IsRightTelNum(inputPhone->Text())) // It may have changed meanwhile.
        return TipManager::OpenTip(TipType::SimpleTip, "30012000210");
    const std::string& password = inputPass->Text();
    if (password.empty() || RuntimeTool::InputPassOnEndEdit(password))
        return TipManager::OpenTip(TipType::SimpleTip, "30012000360");
    LoginBtn->SetEnabled(false); // until the server has refused it
    protocol::RequestLogin_C2S login;
    login.set_logintype(protocol::LOGIN_BY_PHONE_PASSWORD);
    login.set_phonenum(inputPhone->Text());
    login.set_md5password(MiscUtils::GetMd5Hash(password));
    node->Send(login);
}
