#include "widgets/RadioButton.h"
#include "stage/HotFix.h"

COMPONENT(RadioButton, Control)

void RadioButton::SetValue(bool value)
{
    HOTFIX(value);
    isTrue = value;
    RefreshActive();
    onValueChanged(value);
}

void RadioButton::RefreshActive()
{
    HOTFIX();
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
