#pragma once
#include "stage/Hook.h"
#include "stage/Touch.h"

// Hears taps for a screen:  UiEventListener::Get(btnClose, "ButtonClick")->onClick.Add<&MyNode::OnClose>(this);
class UiEventListener : public Component {
public:
    METHODS(onClick, onDown, onEnter, onExit, onUp, onLongPress, OnPointerUp)
    STATE(mAudioType, isDown, time)

    // The object's listener, made when there is none; none for an object that is gone. Throws for an empty field.
    static Ref<UiEventListener> Get(const Ref<Object>& go);
    static Ref<UiEventListener> Get(const Ref<Object>& go, std::string_view clickAudio);

    Event<Ref<Object>> onClick, onDown, onEnter, onExit, onUp, onLongPress;
    std::string mAudioType; // played at a click, unless a sound plays already

    void Created() override;
    void Update() override;
    double Rests() const override { return isDown && !onLongPress.IsEmpty() ? 0 : untilWoken; }
    void OnPointerUp(); // also from code, to end a press

    // Plays the sounds of clicks; the audio manager stands behind it.
    static inline Hook<void(std::string_view sound)> playClick;

protected:
    bool IsUsable() const; // A control on the same object may be switched off.

    bool isDown = false;
    double time = 0; // of the last press or release, in real time

    static constexpr float longPress = 0.8f;
};

// Hears drags, too. What was dragged was not clicked.
class UiEventListenerContainDrag : public UiEventListener {
public:
    METHODS(onDragStart, onDrag, onDragEnd)

    static Ref<UiEventListenerContainDrag> Get(const Ref<Object>& go);
    static Ref<UiEventListenerContainDrag> Get(const Ref<Object>& go, std::string_view clickAudio);

    Event<Ref<Object>, const TouchEvent&> onDragStart, onDrag, onDragEnd;

    void Created() override;
};
