#pragma once
#include "stage/Object.h"

// A guest has entered the number of an account that is there already: he may change over to it.
class LoginChooseTipPanl : public Component {
public:
    FIELDS(confirmBtn, cancelBtn)
    void Started() override;

private:
    Ref<Object> confirmBtn, cancelBtn;
};
