#pragma once
#include "account/PhoneCode.h"

// A guest has entered the number of an account that is there already: he may change over to it. The form to
// sign in opens with the number in it.
class LoginChooseTipPanl : public Component {
public:
    FIELDS(phone, confirmBtn, cancelBtn)
    void Started() override;

private:
    Ref<PhoneCode> phone; // where he has entered it
    Ref<Object> confirmBtn, cancelBtn;
};
