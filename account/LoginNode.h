#pragma once
#include "account/PhoneCode.h"
#include "framework/Location.h"
#include "framework/Node.h"
#include "framework/ThirdPartySdkManager.h"
#include "stage/Hook.h"
#include "stage/Label.h"
#include "stage/Toggle.h"

class LoginByPassPanl;

namespace protocol {
class Msg_S2C;
class RequestLogin_C2S;
}

// The ways of signing in, and what follows the server's answer. Each way is there only on a device that has it.
class LoginNode : public Node {
public:
    FIELDS(btnAgreement, btnPrivacy, btnPrivacyChild, LoginBtn, btnPhoneLogin, btnVisitorLogin, btnVisitorLoginText,
        btnVisitorLogin2, btnOtherChild, btnOneClick, loginByPasswordBtn, phone, ContentHide, infoContent, btns, toggle,
        togs, maskBlock, agreement, loginByPassPanl)
    METHODS(TryTokenLogin, VisitorLogin, ContentHideStatus, LoginFail, Send, OneClickLogin, RequestUserAction, ToLogin,
        ToggleClick, LoginClick, SendVerCodeClick, LoginSuccess, GetLocation, TokenLogin, CodeFastLogin, AppleLogin,
        HUAWEILogin, PhoneLoginBtnClick, ShowPhoneForm, JudgeLoginBtnStatus, RequestLoginS2C, LoginSuccRecordStatus,
        BtnClick, RefreshThirdLoginPnl, DoShake, RequestPhoneRegisteredStatusC2S, SaveLoginData, ReportUserInfo,
        CheckNewPhoneIsRegistLogic, CutDownAndRequestPhoneCode, WechatLogin, QQLogin, OnAppleLogin)
    STATE(logining, isQuit)

    void Init() override;
    void Open() override;
    void ClearAudio() override;
    void PhysicClose() override;

    // ---- Signing in ----
    void TryTokenLogin(); // silently with the stored token; without one the choices are shown
    void VisitorLogin();  // or back, where the node was opened as a screen with a way back: its button reads so then
    void ContentHideStatus(bool isShown);
    void LoginFail(); // All ways are open again.
    void Send(protocol::RequestLogin_C2S& login);
    void OneClickLogin(const std::string& token); // of the phone's carrier

    static inline Hook<void(std::string_view title, std::string_view content)> showAgreement;
    static inline Event<> onSignedIn;                                  // Lists and guides ask the server anew.
    static inline Hook<void(std::function<void()> passed)> askParents; // at their gate

    // ---- What the server answers ----
    void RequestUserAction(const protocol::Msg_S2C& msg);

private:
    void BtnClick();
    void GuestClick();
    enum class Way { Guest = 1, QQ, WeChat, Phone, Apple = 6, OneClick, HuaWei }; // as modules count them
    static constexpr Way toggled[] = { Way::WeChat, Way::QQ, Way::Phone, Way::Apple, Way::HuaWei };
    void ToLogin(Way way);
    void ToggleClick(int index, bool isOn);
    bool IsOffered(Way way) const;
    void RefreshThirdLoginPnl(); // which ways there are
    bool IsWayBack() const;
    void AskOther(Way way);
    void WechatLogin(const std::string& person); // what the other app says of it, as JSON
    void QQLogin(const std::string& person);
    void OnAppleLogin();
    void OtherLogin(const std::optional<protocol::RequestLogin_C2S>& login);
    void AppleLogin(const ThirdPartySdkManager::AppleAnswer& answer);
    void HUAWEILogin(const HUAWEI::UserInfo& info);
    void TokenLogin(std::string_view token);
    void CodeFastLogin();
    bool HasAgreed(); // says so, and shakes the row, when not
    void DoShake();
    void PhoneLoginBtnClick();
    void ShowPhoneForm(bool isShown);
    void LoginClick();
    void SendVerCodeClick();
    void RequestPhoneRegisteredStatusC2S();
    void CheckNewPhoneIsRegistLogic(bool isRegistered);
    void CutDownAndRequestPhoneCode(int kind = -1); // kind: for modules
    void JudgeLoginBtnStatus();

    void RequestLoginS2C(const protocol::Msg_S2C& msg);
    void LoginSuccess();
    void SaveLoginData(const std::string& token, const std::string& userId);
    void GetLocation(); // and tells the server, with what it knows of the device
    static void ReportUserInfo(const std::optional<MiscUtils::Location>& location);
    void LoginSuccRecordStatus();
    void RememberQuestions(); // They are answered.
    void GoHome();
    void GoOnWithout(); // an answer

    Ref<Object> btnAgreement, btnPrivacy, btnPrivacyChild, btnPhoneLogin, btnVisitorLogin, btnVisitorLogin2,
        btnOtherChild, btnOneClick, loginByPasswordBtn, ContentHide, infoContent, btns, agreement;
    Ref<Label> btnVisitorLoginText;
    Ref<Button> LoginBtn;
    Ref<PhoneCode> phone;
    Ref<Toggle> toggle;
    std::vector<Ref<Toggle>> togs; // the ways through other apps, and the phone's
    Ref<Object> maskBlock;         // while a chosen one is seen
    Ref<LoginByPassPanl> loginByPassPanl;

    bool logining = false; // An attempt is under way.
    bool isQuit = false;   // The back key was pressed a moment ago.
};
