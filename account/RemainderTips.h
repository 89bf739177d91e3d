#pragma once
#include "stage/Object.h"

// A tip with one button, for modules. Whoever opens it hears of the tap, with the number that it was given:
//     tips:OpenTips(function(type) … end, 2)      with use=Controls/RemainderTips
class RemainderTips : public Component {
public:
    FIELDS(loginOldAccountBtn)
    METHODS(OpenTips, LoginOldAccountBtnClick)
    STATE(callback, type)
    void Created() override;
    void OpenTips(std::function<void(int type)> tapped, int number);

private:
    void LoginOldAccountBtnClick();

    Ref<Object> loginOldAccountBtn;
    std::function<void(int type)> callback;
    int type = 0;
};
