#pragma once
#include "account/PasswordForm.h"
#include "framework/Node.h"

// For who cannot sign in any more: the password of any phone's account is set anew.
class ForgetPasswordNode : public Node {
public:
    FIELDS(form, confirmBtn)
    void Init() override;
    void Open() override;

private:
    Ref<PasswordForm> form;
    Ref<Object> confirmBtn;
};
