#pragma once
#include "account/PhoneBinding.h"
#include "account/UserInfoModel.h"
#include "framework/Node.h"
#include "framework/SecondaryWindow.h"
#include <optional>

namespace protocol {
enum BindAccountType : int;
}

struct BindLine { // of an account that can be bound
    FIELDS(line, bind, bound)
    Ref<Object> line, bind, bound; // the whole line; its button; the mark in its place
};

// Binds a phone, WeChat and QQ to the account, so that the family finds it again on another phone.
class BindWQNode : public Node {
public:
    FIELDS(phoneLine, weChat, qq, phoneBindWin, binding, phoneHint, loginChooseTipPanl, directBindObj)
    METHODS(ObjShowStatus, BindLogicResult, RequestBindThirdAccountResult, BindClick, DefaultStatus,
        RequestBindThirdAccount)

    void Init() override;
    void Open() override;
    void Close(bool isActiveClose) override;

    void BindLogicResult();               // A phone is bound,
    void RequestBindThirdAccountResult(); // or another app.
    void ObjShowStatus(bool isShown);     // A code was right while another app is being bound.

private:
    void BindClick();
    void DefaultStatus(const UserOtherInfoModel& account);
    void OpenPhone(bool isOpen);
    void ShowHint();
    static void RequestBindThirdAccount(protocol::BindAccountType app, const std::optional<std::string>& info);

    std::vector<BindLine> phoneLine, weChat, qq; // one each
    Ref<SecondaryWindow> phoneBindWin;
    Ref<PhoneBinding> binding;
    Ref<Label> phoneHint; // which number is wanted
    Ref<Object> loginChooseTipPanl, directBindObj;
};
