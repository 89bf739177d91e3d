#pragma once
#include "stage/Control.h"
#include "stage/InputField.h"

class LoginNode;

// Signing in with a phone's number and a password, over the other ways
class LoginByPassPanl : public Component {
public:
    FIELDS(node, LoginBtn, forgetPasswordBtn, closeBtn, inputPhone, inputPass)
    METHODS(Close, JudgeLoginBtnStatus, LoginClick, RequestPhoneRegisteredStatusC2S, CheckNewPhoneIsRegistLogic,
        LoginMessage)
    void Created() override;
    void Disabled() override; // Both fields are empty when it comes back.
    void Close();
    void JudgeLoginBtnStatus();

private:
    void LoginClick();
    void RequestPhoneRegisteredStatusC2S();
    void CheckNewPhoneIsRegistLogic(bool isRegistered);
    void LoginMessage();

    Ref<LoginNode> node;
    Ref<Button> LoginBtn;
    Ref<Object> forgetPasswordBtn, closeBtn;
    Ref<InputField> inputPhone, inputPass;
};
