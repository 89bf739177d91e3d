#pragma once
#include "framework/Node.h"
#include "stage/InputField.h"
#include "stage/Toggle.h"

namespace protocol {
class Msg_S2C;
class RequestLogin_C2S;
}

// The ways of signing in, and what follows the server's answer. Each way is there only on a device that has it.
class LoginNode : public Node {
public:
    FIELDS(btnAgreement, btnPrivacy, btnPrivacyChild, LoginBtn, clearPhoneBtn, btnGetVerCode, btnPhoneLogin,
        btnVisitorLogin, btnVisitorLogin2, inputCode, inputPhone, countdown, ContentHide, infoContent, btns, toggle,
        agreement)

    void Init() override;
    void Open() override;
    void ClearAudio() override { }
    void PhysicClose() override;

    // ---- Signing in ----
    void TryTokenLogin(); // silently with the stored token; without one the choices are shown
    void VisitorLogin();
    void ContentHideStatus(bool isShown);
    void LoginFail(); // All ways are open again.

    static inline std::function<void(std::string_view title, std::string_view content)> showAgreement;
    static inline Event<> onSignedIn; // Lists and guides ask the server anew.

    // ---- What the server answers ----
    void CutDownAndRequestPhoneCode();
    void RequestUserAction(const protocol::Msg_S2C& msg);

private:
    void BtnClick();
    void ToLogin();
    void TokenLogin(std::string_view token);
    void CodeFastLogin();
    void Send(protocol::RequestLogin_C2S& login);
    bool HasAgreed(); // says so, and shakes the row, when not
    void PhoneLoginBtnClick(bool isShown);
    void LoginClick();
    void SendVerCodeClick();
    Routine CountDown();
    void JudgeLoginBtnStatus();

    void RequestLoginS2C(const protocol::Msg_S2C& msg);
    void LoginSuccess();
    void GetLocation(); // and tells the server of the user's device
    void LoginSuccRecordStatus();
    void GoHome();
    void GoOnWithout(); // an answer

    Ref<Object> btnAgreement, btnPrivacy, btnPrivacyChild, clearPhoneBtn, btnGetVerCode, btnPhoneLogin, btnVisitorLogin,
        btnVisitorLogin2, ContentHide, infoContent, btns, agreement;
    Ref<Button> LoginBtn;
    Ref<InputField> inputCode, inputPhone;
    Ref<Label> countdown; // in place of the code's button while it runs
    Ref<Toggle> toggle;

    bool logining = false; // An attempt is under way.
    bool isQuit = false;   // The back key was pressed a moment ago.
};
