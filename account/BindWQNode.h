#pragma once
#include "account/PhoneCode.h"
#include "account/UserInfoModel.h"
#include "framework/Node.h"
#include "framework/SecondaryWindow.h"
#include "stage/Control.h"
#include <optional>

enum class PhoneType { NoBind, ReBindPhone, NewBindPhone }; // Rebinding begins with the old number.

struct BindLine { // of an account that can be bound
    FIELDS(line, bind, bound)
    Ref<Object> line, bind, bound; // the whole line; its button; the mark in its place
};

// Binds a phone, WeChat and QQ to the account, so that the family finds it again on another phone.
class BindWQNode : public Node {
public:
    FIELDS(phoneLine, weChat, qq, phoneBindWin, phone, bindBtn, phoneHint, loginChooseTipPanl)

    void Init() override;
    void Open() override;
    void Close(bool isActiveClose) override;

    void BindLogicResult();               // A phone is bound,
    void RequestBindThirdAccountResult(); // or another app.

private:
    void BindClick();
    void DefaultStatus(const UserOtherInfoModel& account);
    void OpenPhone(bool isOpen);
    void SetPhoneType(PhoneType type);

    void SendVerCode();
    void RequestPhoneRegisteredStatusC2S();
    void RequestCheckPhoneCode();
    void RequestBindPhone();
    void RequestBindThirdAccount(protocol::LoginType app, const std::optional<std::string>& info);

    std::vector<BindLine> phoneLine, weChat, qq; // one each
    Ref<SecondaryWindow> phoneBindWin;
    Ref<PhoneCode> phone;
    Ref<Button> bindBtn;
    Ref<Label> phoneHint; // which number is wanted
    Ref<Object> loginChooseTipPanl;
    PhoneType phoneType = PhoneType::NoBind;
};
