/*
 * Binds a phone number to the account, or puts a new one in the place of the old, step by step as
 * the server answers. The tap for a code first settles whether this number may get one. The bind
 * button then has the code checked or binds at once, as isCheckedFirst and phoneType demand. When
 * the old number has passed its check, the form begins again as NewBindPhone. The handlers
 * registered in Created and the callbacks given to Await lead into the same methods.
 */
#include "account/PhoneBinding.h"
#include "account/UserInfoModel.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "utils/Preferences.h"

COMPONENT(PhoneBinding, Component)

constexpr size_t wholeNumber = 11;

static void Tip(std::string_view text) { TipManager::OpenTip(TipType::SimpleTip, text); }

void SendBinding(Ref<Thing> owner, const protocol::Msg_C2S& msg)
{
    MessageProcessor::Await(owner, msg, nullptr, [] {
        Tip("TRY_AGAIN");
        MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
    });
}

void PhoneBinding::Created()
{
    UIUtils::OnClick(bindBtn->object, [this] { Bind(); });
    phone->onGetCode.Add<&PhoneBinding::SendVerCode>(this);
    phone->onChange.Add<&PhoneBinding::BtnStatus>(this);
    // An answer counts only while this is active and the number that was asked about still stands
    // in the field. Otherwise a number typed in the meantime would get its code by the answer for
    // another one.
    MessageProcessor::Hear(this, protocol::REQUEST_PHONE_REGISTERED_STATUS_S2C,
        [this](const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question) {
            if (IsActive() && question.requestphoneregisteredstatus().phone() == phone->inputPhone->Text())
                CheckNewPhoneIsRegistLogic(answer.requestphoneregisteredstatus().finishregistered());
        });
    // This type of answer also belongs to other requests, so the question must really be a check
    // of a code. Comparing the numbers is not enough: a question without that part reads as an
    // empty phone, which equals an empty field.
    MessageProcessor::Hear(
        this, protocol::COMMON_RESULT_S2C, [this](const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question) {
            if (IsActive() && question.requestcheckphonecode().phone() == phone->inputPhone->Text()
                && question.has_requestcheckphonecode())
                BindChackPhoneCodeLogic(answer);
        });
}

void PhoneBinding::BtnStatus()
{
    HOTFIX();
    bindBtn->SetEnabled(phone->IsFull());
}

void PhoneBinding::Begin(PhoneType wanted)
{
    HOTFIX(wanted);
    phoneType = wanted;
    phone->Reset();
    // Disabled here directly, so that it does not depend on the emptied fields reporting a change.
    bindBtn->SetEnabled(false);
}

std::string PhoneBinding::Bound()
{
    HOTFIX_STATIC();
    const std::string& number = UserInfoModel::Instance().other.phoneNum;
    // The test of the length also keeps substr(7) within the text. A number of another length, or
    // none, shows only the stars.
    return number.size() == wholeNumber ? number.substr(0, 3) + "****" + number.substr(7) : "****";
}

// ---- The code ----

void PhoneBinding::SendVerCode()
{
    HOTFIX();
    const std::string& number = phone->inputPhone->Text();
    if (number.size() != wholeNumber)
        return Tip("30012000210");
    // Only rebinding can be judged on the device: the code has to go to the number that is bound
    // already. For the other types the server is asked first whether the number is registered, and
    // the code follows from its answer.
    if (phoneType != PhoneType::ReBindPhone)
        return RequestPhoneRegisteredStatusC2S();
    if (number == UserInfoModel::Instance().other.phoneNum)
        phone->RequestCode();
    else
        Tip("30012000580");
}

void PhoneBinding::RequestPhoneRegisteredStatusC2S()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_PHONE_REGISTERED_STATUS_C2S);
    msg.mutable_requestphoneregisteredstatus()->set_phone(phone->inputPhone->Text());
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) {
        CheckNewPhoneIsRegistLogic(answer.requestphoneregisteredstatus().finishregistered());
    });
}

// Only an unregistered number gets a code here. With a registered one a guest is left to whoever
// hears onKnown, and anybody else just gets a tip.
void PhoneBinding::CheckNewPhoneIsRegistLogic(bool isRegistered)
{
    HOTFIX(isRegistered);
    if (!isRegistered)
        phone->RequestCode();
    else if (UserInfoModel::Instance().other.isGuest)
        onKnown();
    else
        Tip("30012000530");
}

void PhoneBinding::Bind()
{
    // Rebinding is checked whatever isCheckedFirst says, since the old number is only to be
    // proved, not bound. For a new number the check can be left out, because the binding request
    // carries the code as well.
    if (isCheckedFirst || phoneType == PhoneType::ReBindPhone)
        RequestCheckPhoneCode();
    else
        RequestBindPhone();
}

void PhoneBinding::RequestCheckPhoneCode()
{
    HOTFIX();
    UserInfoModel::chackPhoneCodeType = ChackPhoneCodeType::BindPhoneChack;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_CHECK_PHONE_CODE_C2S);
    msg.mutable_requestcheckphonecode()->set_phone(phone->inputPhone->Text());
    msg.mutable_requestcheckphonecode()->set_code(phone->inputCode->Text());
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) { BindChackPhoneCodeLogic(answer); });
}

void PhoneBinding::BindChackPhoneCodeLogic(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    if (!answer.commonresult().success())
        return;
    // RequestBindPhone reads number and code from the fields again, so they must not be emptied
    // before it.
    if (phoneType != PhoneType::ReBindPhone)
        return RequestBindPhone();
    NewBind();
}

void PhoneBinding::NewBind()
{
    HOTFIX();
    // Comes before the event: whoever hears it finds Type() at NewBindPhone and the fields empty.
    Begin(PhoneType::NewBindPhone);
    onNewNumber();
}

// ---- The binding ----

void PhoneBinding::RequestBindPhone()
{
    HOTFIX();
    // Once it is bound, the device alone leads to another guest: the next start comes with its login, even if nobody
    // hears the answer.
    UserInfoModel::IsLogonByPhone = true;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_BIND_THIRD_ACCOUNT_C2S);
    protocol::RequestBindThirdAccount_C2S& bind = *msg.mutable_requestbindthirdaccount();
    bind.set_bindtype(protocol::BIND_PHONE);
    bind.set_phone(phone->inputPhone->Text());
    bind.set_code(phone->inputCode->Text());
    SendBinding(this, msg);
}

void PhoneBinding::BindLogicResult()
{
    HOTFIX();
    // Reads phoneType, so this has to be called before Begin sets another one.
    Tip(phoneType == PhoneType::NoBind ? "30012000540" : "30012000550");
    Preferences::SetInt("guestTypeKey", 2);
}
