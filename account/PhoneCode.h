#pragma once
#include "stage/Event.h"
#include "stage/InputField.h"

class Timer;

// A phone's number, and the code that is sent to it. After each the button for a code rests for a minute.
class PhoneCode : public Component {
public:
    FIELDS(inputPhone, inputCode, btnGetVerCode, countdownTimer)
    METHODS(RequestCode, Reset, IsFull, onChange, onGetCode, SetCountdownActiveState)
    void Created() override;

    void RequestCode();
    void Reset(); // empty, and a code can be asked for at once
    bool IsFull() const { return !inputPhone->Text().empty() && !inputCode->Text().empty(); }

    Event<> onChange, onGetCode; // Whoever hears the second one calls RequestCode when the number is right.
    Ref<InputField> inputPhone, inputCode;

private:
    void SetCountdownActiveState(bool isActive);

    Ref<Object> btnGetVerCode;
    Ref<Timer> countdownTimer;
};
