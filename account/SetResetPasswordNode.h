#pragma once
#include "account/PasswordForm.h"
#include "framework/Node.h"

// The first password of who is signed in, or another one; then one signs in anew with it.
class SetResetPasswordNode : public Node {
public:
    FIELDS(form, yesBtn, title, bound)
    METHODS(RequestResetPswdResult, Refresh, JudgeIsBindPhone)
    void Init() override;
    void RequestResetPswdResult();

private:
    void Refresh(const UserOtherInfoModel& account);
    void JudgeIsBindPhone();

    Ref<PasswordForm> form;
    Ref<Object> yesBtn;
    Ref<Label> title;
    Ref<Object> bound; // the number that cannot be changed here
};
