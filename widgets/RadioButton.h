#pragma once
#include "stage/Control.h"

// Shows one of two things, and the other one after a tap:  RadioButton trueOption=Switch/On falseOption=Switch/Off
class RadioButton : public Control {
public:
    FIELDS(isTrue, trueOption, falseOption)
    METHODS(onValueChanged, IsTrue, SetValue, RefreshActive)

    Ref<Object> trueOption, falseOption;
    Event<bool> onValueChanged; // also when the same value was set

    bool IsTrue() const { return isTrue; }
    void SetValue(bool value);
    void RefreshActive();

    void Started() override { RefreshActive(); }
    void Changed() override;

private:
    void Click() override { SetValue(!isTrue); }
    bool isTrue = false, wasTrue = false; // as it was last told
};
