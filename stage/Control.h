#pragma once
#include "stage/Picture.h"
#include "stage/Touch.h"
#include <memory>

class Tween;

// What fingers press: it sinks while it is held, and springs back. Base of buttons and toggles.
class Control : public Component {
public:
    FIELDS(isEnabled, face, pressed, off, pressedColor, offColor, sinks, sound, normal, shown, normalColor, shownColor,
        normalScale, shownScale, isSunk)
    METHODS(SetEnabled, IsPressed, IsEnabled)

    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled); // Switched off, it is still seen.
    bool IsPressed() const { return isPressed; }

    void Created() override;
    void Enabled() override { Show(); }
    void Disabled() override;
    void Changed() override;

protected:
    virtual void Click() { }

    Ref<Object> springy; // what sinks and springs back; none: all of it
    Ref<Picture> face;   // none: its own picture
    Sprite pressed, off; // in place of the face's own
    Color pressedColor, offColor;

private:
    void OnPress();
    void OnRelease();
    void OnClick();
    void Show();
    void Squash(Vec3 by);

    bool isEnabled = true;
    float sinks = 0; // how far what lies on it goes down when it is pressed
    std::string sound;

    bool isPressed = false, isSunk = false;
    std::shared_ptr<Tween> motion; // shared, since only Control.cpp knows how to end it
    Vec3 squashed { 1, 1, 1 };
    // How it looks when nothing presses it, and how it was made to look last: what differs from that was given to it by
    // others, and is its normal look from then on.
    Sprite normal, shown;
    Color normalColor, shownColor;
    Vec3 normalScale { 1, 1, 1 }, shownScale { 1, 1, 1 };
};

// Button sound=ButtonClick        button->onClick.Add<&Shop::OnBuy>(this);
class Button : public Control {
public:
    METHODS(onClick)
    Event<> onClick;

private:
    void Click() override { onClick(); }
};
