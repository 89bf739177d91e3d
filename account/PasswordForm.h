#pragma once
#include "account/PhoneCode.h"
#include "account/UserInfoModel.h"
#include "stage/Control.h"

// A new password for the account of a phone, with the code that is sent there
class PasswordForm : public Component {
public:
    FIELDS(phone, inputPass, yesBtn, pswdTitle, shortest, tellsOdd)
    METHODS(Send, JudgeLoginBtnStatus)
    void Created() override;
    void Send(SetResetPswdType from);
    void JudgeLoginBtnStatus(); // whether it can be sent

    Ref<PhoneCode> phone;
    Ref<InputField> inputPass;
    Ref<Label> pswdTitle;

private:
    bool IsGood(std::string_view password) const;

    Ref<Button> yesBtn;
    int shortest = 6;      // letters, when there is no digit among them
    bool tellsOdd = false; // The button can be tapped, too, when this cannot be a password, and tells so.
};
