#pragma once
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

class UISwitchAnimation;

// A pop-up inside a page or node. It is shown by showing its object, and hides itself on its mask, its button or the
// back key.
class SecondaryWindow : public Component {
public:
    FIELDS(btnClose, maskLayer, isClickMaskClose, switchAnimation, isRespondDeviceKeyboard, m_Main)
    METHODS(UIAdapt, Close)

    void Enabled() override;
    void Disabled() override;
    void Started() override;
    virtual void UIAdapt();
    virtual void Close(Ref<Object> go = nullptr);

    static inline Event<> onClose; // Some screens below react to any pop-up that closes.

    bool isRespondDeviceKeyboard = true;

protected:
    Ref<Object> btnClose, maskLayer, m_Main;
    Ref<UISwitchAnimation> switchAnimation;
    bool isClickMaskClose = true;
};
