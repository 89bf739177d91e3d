/*
 * Takes a phone number, a code and a new password, and sends them as a request to reset the
 * password. Each change in a field decides anew whether the button is enabled. Send then checks
 * number and password in turn, and the first check that fails shows its tip and ends the attempt.
 * The result is not handled here.
 */
#include "account/PasswordForm.h"
#include "framework/DisplayTexts.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "utils/Hashes.h"

COMPONENT(PasswordForm, Component)

void PasswordForm::Created()
{
    phone->onChange.Add<&PasswordForm::JudgeLoginBtnStatus>(this);
    inputPass->onChange.Add<&PasswordForm::JudgeLoginBtnStatus>(this);
    JudgeLoginBtnStatus();
}

void PasswordForm::JudgeLoginBtnStatus()
{
    HOTFIX();
    const std::string& password = inputPass->Text();
    // True from InputPassOnEndEdit means that the password is refused. With tellsOdd the button
    // stays enabled all the same, so that Send can show the tip.
    const bool isOdd = !tellsOdd && RuntimeTool::InputPassOnEndEdit(password);
    yesBtn->SetEnabled(phone->IsFull() && !password.empty() && !isOdd);
}

bool PasswordForm::IsGood(std::string_view password) const
{
    const auto has = [password](auto is) { return std::ranges::any_of(password, is); };
    const auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    // With shortest at 6, "abcdef" passes by its length and "ab1" by its digit; "abc" fails, and
    // so does "123456", which has no letter.
    return has(isLetter) && (std::ssize(password) >= shortest || has(isDigit));
}

void PasswordForm::Send(SetResetPswdType from)
{
    HOTFIX(from);
    if (!RuntimeTool::IsRightTelNum(phone->inputPhone->Text()))
        return TipManager::OpenTip(TipType::SimpleTip, "30012000210");
    if (RuntimeTool::InputPassOnEndEdit(inputPass->Text()))
        return TipManager::OpenTip(TipType::SimpleTip, "30012000360");
    if (!IsGood(inputPass->Text()))
        return TipManager::OpenTip(TipType::SimpleTip, "30013000220");
    // Set before the request leaves: the handler of the result compares it to learn whether the
    // answer is its own.
    UserInfoModel::setResetPswdType = from;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_RESET_PSWD_C2S);
    protocol::RequestResetPswd_C2S& reset = *msg.mutable_requestresetpswd();
    reset.set_phonenum(phone->inputPhone->Text());
    reset.set_code(phone->inputCode->Text());
    reset.set_md5password(MiscUtils::GetMd5Hash(inputPass->Text()));
    MessageProcessor::Await(this, msg, nullptr);
}
