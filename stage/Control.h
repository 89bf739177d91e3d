#pragma once
#include "stage/Picture.h"
#include "stage/Touch.h"

// What fingers press: it sinks while it is held, and springs back. Base of buttons and toggles.
class Control : public Component {
public:
    FIELDS(isEnabled, face, pressed, off, pressedColor, offColor, sinks, sound)

    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled); // Switched off, it is still seen.
    bool IsPressed() const { return isPressed; }

    void Created() override;
    void Enabled() override { Show(); }
    void Disabled() override;
    void Changed() override;

protected:
    virtual void Click() { }

private:
    void OnPress();
    void OnRelease();
    void OnClick();
    void Show();

    bool isEnabled = true;
    Ref<Picture> face;   // none: its own picture
    Sprite pressed, off; // in place of the face's own
    Color pressedColor, offColor;
    float sinks = 0; // how far what lies on it goes down when it is pressed
    std::string sound;

    bool isPressed = false, isSunk = false;
    Sprite normal;
    Color normalColor;
};

// Button sound=ButtonClick        button->onClick.Add<&Shop::OnBuy>(this);
class Button : public Control {
public:
    Event<> onClick;

private:
    void Click() override { onClick(); }
};
