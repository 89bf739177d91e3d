#include "widgets/RadioButton.h"

COMPONENT(RadioButton, Control)

void RadioButton::SetValue(bool value)
{
    isTrue = value;
    RefreshActive();
    onValueChanged(value);
}

void RadioButton::RefreshActive()
{
    if (trueOption)
        trueOption->SetActive(isTrue);
    if (falseOption)
        falseOption->SetActive(!isTrue);
}

void RadioButton::Changed()
{
    Control::Changed();
    RefreshActive();
}
