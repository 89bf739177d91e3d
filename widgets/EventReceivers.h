#pragma once
#include "stage/Touch.h"
#include "stage/Tween.h"

// Handlers that come and go, as those of a game's pieces do:
//
//     void Enabled() override  { EventReceivable::RegisterOnClick<&Card::OnClick>(this, this); }
//     void Disabled() override { EventReceivable::UnregisterOnClick<&Card::OnClick>(this, this); }
//
// They take the object and the touch, or nothing. The first argument says where, as an object or any component of it.
namespace EventReceivers {

enum EventReceivedTypes : uint16_t {
    None = 0,
    Click = 1,
    Enter = 2,
    Exit = 4,
    Down = 8,
    Up = 16,
    LongPress = 32,
    BeginDrag = 64,
    Drag = 128,
    EndDrag = 256,
    Drop = 512
};

class EventReceiver : public Component {
public:
    METHODS(EventReceivedTypes)

    virtual int EventReceivedTypes() const = 0; // for which there are handlers

protected:
    using Handlers = Event<Ref<Object>, const TouchEvent&>;
    EventReceiver() = default;
};

class ClickableEventReceiver : public EventReceiver {
public:
    FIELDS(SuppressOnClickWhenOnLongPress)
    METHODS(LongPress)
    STATE(Click, Enter, Exit, Down, Up, _timeOnDown, _pointerIn, _onLongPressActionTriggered)
    bool SuppressOnClickWhenOnLongPress = false; // A press counts as one or the other.
    Handlers Click, Enter, Exit, Down, Up;
    Event<Ref<Object>> LongPress;

    int EventReceivedTypes() const override;
    void Created() override;
    void Update() override;
    double Rests() const override { return _pointerIn ? 0 : untilWoken; }

private:
    static constexpr float LongPressThreshold = 0.8f;
    double _timeOnDown = 0; // in real time
    bool _pointerIn = false, _onLongPressActionTriggered = false;
};

class DraggableEventReceiver : public EventReceiver {
public:
    FIELDS(KeepRaycastTargetWhileDragging)
    STATE(BeginDrag, Drag, EndDrag, Drop, _raycastTargets)
    // false: the finger reaches what lies under the piece that it drags.
    bool KeepRaycastTargetWhileDragging = false;
    Handlers BeginDrag, Drag, EndDrag, Drop;

    int EventReceivedTypes() const override;
    void Created() override;
    void Disabled() override { TakeTapsAgain(); }

private:
    void LetTapsThrough();
    void TakeTapsAgain();
    std::vector<Ref<Graphic>> _raycastTargets; // those that took taps before
};

struct EventReceivable {
    template <class T> static Ref<T> On(ObjectOf where) // adds one when there is none
    {
        const Ref<T> there = where.object->Find<T>();
        return there ? there : where.object->Add<T>();
    }
#define REGISTER(WHAT, RECEIVER)                                                                                       \
    template <auto method, class T> static void RegisterOn##WHAT(ObjectOf where, T* owner)                             \
    {                                                                                                                  \
        On<RECEIVER>(where)->WHAT.template Add<method>(owner);                                                         \
    }                                                                                                                  \
    template <auto method, class T> static void UnregisterOn##WHAT(ObjectOf where, T* owner)                           \
    {                                                                                                                  \
        On<RECEIVER>(where)->WHAT.template Remove<method>(owner);                                                      \
    }
    REGISTER(Click, ClickableEventReceiver)
    REGISTER(Enter, ClickableEventReceiver)
    REGISTER(Exit, ClickableEventReceiver)
    REGISTER(Down, ClickableEventReceiver)
    REGISTER(Up, ClickableEventReceiver)
    REGISTER(LongPress, ClickableEventReceiver)
    REGISTER(BeginDrag, DraggableEventReceiver)
    REGISTER(Drag, DraggableEventReceiver)
    REGISTER(EndDrag, DraggableEventReceiver)
    REGISTER(Drop, DraggableEventReceiver)
#undef REGISTER

    static void SuppressOnClickWhenOnLongPress(ObjectOf where, bool isSo)
    {
        On<ClickableEventReceiver>(where)->SuppressOnClickWhenOnLongPress = isSo;
    }
    static void KeepRaycastTargetWhileDragging(ObjectOf where, bool isSo)
    {
        On<DraggableEventReceiver>(where)->KeepRaycastTargetWhileDragging = isSo;
    }
    static int EventReceivedTypes(ObjectOf where); // of both receivers
};

}
using EventReceivers::EventReceivable;
