#pragma once
#include "stage/Control.h"

// A value to drag, from its left end to its right one:
//     Seek  Picture sprite=./track  Slider handle=Seek/Knob fill=Seek/Fill most=60
//     seek->onRelease.Add<&Film::OnSeek>(this);
class Slider : public Control {
public:
    FIELDS(value, least, most, handle, fill)
    METHODS(SetValue, SetMost, onChange, onPress, onRelease, Value)

    float Value() const { return value; }
    void SetValue(float to);    // tells `onChange` like a finger
    void SetMost(float to);     // The value stays, as far as it can.
    Event<float> onChange;      // at each change, however it came
    Event<> onPress, onRelease; // by a finger; also when it is hidden or switched off in between

    void Created() override;
    void Disabled() override;
    void Changed() override;

private:
    void OnTouch(const TouchEvent& event);
    void LetGo();

    float value = 0, least = 0, most = 1;
    float told = 0;           // the value that was told last
    Ref<Object> handle, fill; // stands at the value, reaches to it
    float grip = 0;           // from the finger to the handle's middle
    bool isHeld = false;
};
