/*
 * Keeps two objects in step with one bool. A tap and a changed isTrue both go through SetValue,
 * which switches the objects before it calls the listeners.
 */
#include "widgets/RadioButton.h"
#include "stage/HotFix.h"

COMPONENT(RadioButton, Control)

void RadioButton::SetValue(bool value)
{
    HOTFIX(value);
    // Setting both keeps a later Changed from reporting the same value again.
    isTrue = wasTrue = value;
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
    if (isTrue != wasTrue) // radio.isTrue = true
        SetValue(isTrue);
    else
        RefreshActive();
}
