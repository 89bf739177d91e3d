#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// A window of the home page that leads to the service
class ServerCenterTip : public Component {
public:
    FIELDS(contactServerBtn)
    void Started() override;

private:
    Ref<Object> contactServerBtn;
};
