/*
 * Turns the touch events of an object into handler lists that other components join and leave. On
 * creation each receiver hooks itself to the object's Touch and passes events on; the clickable
 * one also times a press in Update to detect a long one. The draggable one can switch off the taps
 * of the dragged piece's graphics and gives them back when the drag ends or it is disabled.
 */
#include "widgets/EventReceivers.h"
#include "stage/Graphic.h"
#include "stage/HotFix.h"

namespace EventReceivers {

COMPONENT(EventReceiver, Component)
COMPONENT(ClickableEventReceiver, EventReceiver)
COMPONENT(DraggableEventReceiver, EventReceiver)

static int If(const auto& handlers, int type) { return handlers.IsEmpty() ? 0 : type; }

int ClickableEventReceiver::EventReceivedTypes() const
{
    // Handlers for Click and LongPress alone give 1 | 32 = 33.
    return If(Click, EventReceivers::Click) | If(Enter, EventReceivers::Enter) | If(Exit, EventReceivers::Exit)
        | If(Down, EventReceivers::Down) | If(Up, EventReceivers::Up) | If(LongPress, EventReceivers::LongPress);
}

int DraggableEventReceiver::EventReceivedTypes() const
{
    return If(BeginDrag, EventReceivers::BeginDrag) | If(Drag, EventReceivers::Drag)
        | If(EndDrag, EventReceivers::EndDrag) | If(Drop, EventReceivers::Drop);
}

int EventReceivable::EventReceivedTypes(ObjectOf where)
{
    int types = 0;
    for (const Ref<EventReceiver>& receiver : where.object->FindAll<EventReceiver>())
        types |= receiver->EventReceivedTypes();
    return types;
}

void ClickableEventReceiver::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add(this, [this](const TouchEvent& event) {
        _timeOnDown = Clock::real;
        _pointerIn = true;
        // Cleared at the next press and not at release, so that onClick can still tell that this
        // press was a long one.
        _onLongPressActionTriggered = false;
        Down(object, event);
    });
    touch->onRelease.Add(this, [this](const TouchEvent& event) {
        _pointerIn = false;
        Up(object, event);
    });
    touch->onExit.Add(this, [this](const TouchEvent& event) {
        // Coming back in does not set this again, so a press that has left can no longer become a
        // long one.
        _pointerIn = false;
        Exit(object, event);
    });
    touch->onEnter.Add(this, [this](const TouchEvent& event) { Enter(object, event); });
    touch->onClick.Add(this, [this](const TouchEvent& event) {
        if (!_onLongPressActionTriggered || !SuppressOnClickWhenOnLongPress)
            Click(object, event);
    });
}

void ClickableEventReceiver::Update()
{
    HOTFIX();
    if (!_pointerIn || _onLongPressActionTriggered || float(Clock::real - _timeOnDown) <= LongPressThreshold)
        return;
    // Set before the handlers run, so a press held on fires them once.
    _onLongPressActionTriggered = true;
    LongPress(object);
}

void DraggableEventReceiver::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onDragStart.Add(this, [this](const TouchEvent& event) {
        BeginDrag(object, event);
        // Asked after the handlers, because one may have changed the setting or disabled this.
        // Disabled() would then have given the taps back already.
        if (!KeepRaycastTargetWhileDragging && IsActive())
            LetTapsThrough();
    });
    touch->onDrag.Add(this, [this](const TouchEvent& event) { Drag(object, event); });
    touch->onDragEnd.Add(this, [this](const TouchEvent& event) {
        EndDrag(object, event);
        TakeTapsAgain();
    });
    touch->onDrop.Add(this, [this](const TouchEvent& event) { Drop(object, event); });
}

void DraggableEventReceiver::LetTapsThrough()
{
    for (const Ref<Graphic>& graphic : object->FindAllBelow<Graphic>(Object::WithHidden)) {
        // Graphics that took no taps are not listed, so the end of the drag does not switch them
        // on.
        if (!graphic->takesTaps)
            continue;
        graphic->takesTaps = false;
        _raycastTargets.push_back(graphic);
    }
}

void DraggableEventReceiver::TakeTapsAgain()
{
    // The list is emptied first, so being disabled after the end of a drag changes nothing more.
    for (const Ref<Graphic>& graphic : std::exchange(_raycastTargets, {}))
        if (graphic)
            graphic->takesTaps = true;
}

}
