/*
 * Turns what the window or a script tells into calls of Touch handlers and into state that can be
 * asked. Fingers, keys and text go into one queue, which Input::Deliver empties in order once a
 * frame. A finger's events become landing, moving and lifting on its Contact, which knows who took
 * the press, the click and the drag; the held list mirrors the finger for those who ask. Handlers
 * run in between and may change scene and lists, so references into these are fetched again
 * afterwards. A tap is remembered for a moment, so that a hasty second press does not hit what it
 * has just brought.
 */
#include "stage/Input.h"
#include "stage/Graphic.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Raised.h"
#include "stage/Scene.h"
#include "stage/ScrollView.h"
#include <stdexcept>

COMPONENT(Touch, Component)

Ref<Touch> Touch::On(Ref<Object> object)
{
    // One Touch serves all who want to be told of this object, so they add their handlers to the
    // same one.
    const Ref<Touch> there = object->Find<Touch>();
    return there ? there : object->Add<Touch>();
}

namespace {

// One entry of the queue. Which fields count depends on the kind: phase and place for a finger,
// text for the others.
struct Raw {
    enum Kind { Finger, KeyDown, KeyUp, Text, Composing } kind;
    int number = 0; // the finger, or the caret
    Input::Phase phase {};
    Vec2 at;
    std::string text {};
};

// What one finger is doing, from landing to lifting.
struct Contact {
    int finger;
    TouchEvent event;
    // Each is found on landing and may be a different object: a button can take the press while
    // the list around it takes the drag. One that is null is not told.
    Ref<Touch> pressed, clicked, dragged; // who took the press, who would take the click, who takes the drag
    uint32_t era = 0;        // of the one to be clicked: hidden meanwhile, it may be another card when it comes back
    bool isOnButton = false; // in what would be dragged
    bool isDragging = false;
    // Who has been told onEnter and is still owed an onExit.
    std::vector<Ref<Object>> entered;
};

using Handler = Event<const TouchEvent&> Touch::*;

struct LastClick {
    Vec2 at;
    double time = -1;              // in real time
    // Each further press that hits nothing moves this on, so hammering keeps the echo alive; time
    // stays at the tap and sets the upper bound.
    double lastEcho = -1;          // or the click itself
    std::vector<Ref<Touch>> there; // all that could be touched when it came; not what lay hidden below the finger

    bool IsGoingOn(Vec2 canvas) const // Small hands press twice, or hammer.
    {
        // With a tap at 0 s and idle presses at 0.3 s and 0.6 s, a press at 0.9 s still belongs to
        // it, as only 0.3 s have passed since the last. From 2 s after the tap on, none does.
        constexpr double soon = 0.35, longest = 2;
        return time >= 0 && Clock::real - lastEcho <= soon && Clock::real - time <= longest
            && (canvas - at).Length() <= Touch::slips;
    }
};

struct State {
    LastClick lastClick;
    std::vector<Raw> waiting;
    // Held is what others may ask for, and keeps a lifted finger until the next frame. The
    // contacts below are the inner progress and lose it at the end of Lift.
    std::vector<Input::Held> held;
    Input::Held mouse {};
    Vec2 mouseNext;
    std::vector<Contact> contacts;
    std::vector<std::string> keysDown, keysPressed;
    Vec3 tilt { 0, 0, -1 };
    bool hasTilt = false, isTiltExpected = false;
    double tiltAskedAt = -1, tiltFirstAskedAt = -1; // in real time
    Ref<Object> clicked;
};
PerRun<State> state;
// Stands in place of a finger's number and means all that are down when the entry is delivered.
constexpr int everyFinger = -1;

// ---- What lies under a point ----

Object* Topmost(Object& object, Vec2 point)
{
    // One active component that hides the point closes the whole branch, children included, so
    // this comes before anything is searched.
    for (int i = object.ComponentCount(); i-- > 0;)
        if (Component& component = object.ComponentAt(i); component.IsActive() && component.Hides(point))
            return nullptr;
    // Backwards, as later children lie on top. Raised ones are left out because they are searched
    // on their own, before the rest of the scene.
    for (int i = object.ChildCount(); i-- > 0;)
        if (Object& child = object.ChildAt(i); child.IsShown() && !Raised::Is(child))
            if (Object* found = Topmost(child, point))
                return found;
    // The object's own graphics come last: a child that is hit wins over its parent.
    for (int i = 0; i < object.ComponentCount(); ++i) {
        Component& component = object.ComponentAt(i);
        if (!component.IsActive() || !component.Info().Is(infoOf<Graphic>))
            continue;
        const auto& graphic = static_cast<const Graphic&>(component);
        if (graphic.takesTaps && graphic.Covers(object.OnPlane(point)))
            return &object;
    }
    return nullptr;
}

Object* Topmost(Vec2 point)
{
    // The last raised one lies on top of the others, and all of them lie above the tree of the
    // scene.
    const std::span<Raised* const> raised = Raised::All();
    for (size_t i = raised.size(); i-- > 0;)
        if (Object* found = Topmost(*raised[i]->object, point))
            return found;
    return Topmost(*Scene::Root(), point);
}

// Fills hovered from the hit object up to the root, nearest first; Taker relies on this order.
// Where nothing is hit, under is null and hovered is empty.
void LookUnder(TouchEvent& event)
{
    event.under = Topmost(event.at);
    event.hovered.clear();
    for (Object* object = event.under.Get(); object; object = object->Parent().Get())
        event.hovered.emplace_back(object);
}

// The nearest object upward with a handler for one of these.
Ref<Touch> Taker(const std::vector<Ref<Object>>& hovered, std::initializer_list<Handler> kinds)
{
    for (const Ref<Object>& object : hovered) {
        // An object may have gone since it was looked up. One without a Touch, with an inactive
        // one or without a fitting handler is passed by, and its parent gets the chance.
        const Ref<Touch> touch = object ? object->Find<Touch>() : nullptr;
        if (touch && touch->IsActive())
            for (const Handler kind : kinds)
                if (!((*touch).*kind).IsEmpty())
                    return touch;
    }
    return nullptr;
}

constexpr std::initializer_list<Handler> taps { &Touch::onClick, &Touch::onPress, &Touch::onRelease };
constexpr std::initializer_list<Handler> drags { &Touch::onDrag, &Touch::onDragStart, &Touch::onDragEnd };
constexpr std::initializer_list<Handler> tapsAndDrags { &Touch::onClick, &Touch::onPress, &Touch::onRelease,
    &Touch::onDrag, &Touch::onDragStart, &Touch::onDragEnd };

void Tell(Ref<Touch> touch, Handler kind, const TouchEvent& event)
{
    if (touch && touch->IsActive())
        ((*touch).*kind)(event);
}

// ---- One finger ----

// Handlers run in between, and the list may move: each step looks it up anew.
Contact& ContactOf(int finger)
{
    for (Contact& contact : state->contacts)
        if (contact.finger == finger)
            return contact;
    throw std::logic_error("the run has ended under the finger");
}

// The new list is stored before anyone is told, and taken by value, since the caller's may belong
// to a contact that moves. Only differences are told: from button A to button B in one panel, A
// gets onExit and B onEnter, while the panel hears nothing.
void Enter(int finger, std::vector<Ref<Object>> now)
{
    const std::vector<Ref<Object>> before = std::exchange(ContactOf(finger).entered, now);
    const auto tell = [&](const std::vector<Ref<Object>>& to, const std::vector<Ref<Object>>& butNot, Handler kind) {
        for (const Ref<Object>& object : to)
            if (object && std::ranges::find(butNot, object) == butNot.end())
                if (const Ref<Touch> touch = object->Find<Touch>())
                    Tell(touch, kind, TouchEvent(ContactOf(finger).event));
    };
    tell(before, now, &Touch::onExit);
    tell(now, before, &Touch::onEnter);
}

// Whether one was flung: the finger stops it, and presses nothing.
bool CatchLists(const std::vector<Ref<Object>>& hovered)
{
    bool wasFlung = false;
    // No early end here: each list under the finger must be stopped, not just the first that was
    // flung.
    for (const Ref<Object>& object : hovered)
        if (const Ref<ScrollView> list = object ? object->Find<ScrollView>() : nullptr)
            wasFlung |= list->Catch();
    return wasFlung;
}

// Decides who takes part in this touch. The takers are found after onEnter has been told, as its
// handlers may add or remove some.
void Land(int finger, Vec2 at)
{
    state->contacts.push_back({ finger, { .finger = finger, .at = at, .pressedAt = at } });
    LookUnder(state->contacts.back().event);
    Enter(finger, ContactOf(finger).event.hovered);

    Contact& contact = ContactOf(finger);
    // Found before the lists are caught, so that a list which the finger has stopped can still be
    // dragged on by it.
    contact.dragged = Taker(contact.event.hovered, drags);
    if (CatchLists(contact.event.hovered))
        return;
    contact.clicked = Taker(contact.event.hovered, { &Touch::onClick });
    // Compared again when the finger lifts, so that an object which was put to another use
    // meanwhile is not clicked.
    contact.era = contact.clicked ? contact.clicked->object->Era() : 0;
    contact.pressed = Taker(contact.event.hovered, { &Touch::onPress, &Touch::onRelease });
    // An echo loses its click and its press but keeps its drag: scrolling right after a tap still
    // works.
    if (Input::IsEcho(at))
        contact.clicked = contact.pressed = nullptr;
    // A press that nobody takes, an echo included, prolongs the time in which the next one counts
    // as an echo.
    if (!contact.clicked && !contact.pressed && state->lastClick.IsGoingOn(at))
        state->lastClick.lastEcho = Clock::real;
    // True when a nearer Touch than the dragged one wants something, such as a button in a list.
    // An object that is dragged and clicked through one Touch gives false.
    contact.isOnButton = Taker(contact.event.hovered, tapsAndDrags) != contact.dragged;
    Tell(contact.pressed, &Touch::onPress, TouchEvent(contact.event));
}

// Tells onRelease at most once for each press: pressed is emptied before the handler runs, so the
// call from Lift does nothing when a drag has already let go.
void Release(int finger)
{
    const Contact contact = ContactOf(finger);
    ContactOf(finger).pressed = nullptr;
    Tell(contact.pressed, &Touch::onRelease, contact.event);
}

// What is dragged itself follows at once; a list leaves a slip to the button in it, and what it cannot follow.
bool BeginsDrag(const Contact& contact)
{
    if (!contact.dragged)
        return false;
    const Vec2 way = contact.event.at - contact.event.pressedAt;
    const Ref<ScrollView> list = contact.dragged->object->Find<ScrollView>();
    if (!list)
        return way.Length() >= Touch::dragsFrom;
    // Only the part of the way that the list can follow counts. A sideways slip in a list that
    // follows only up and down therefore begins no drag.
    return list->Following(way).Length() >= (contact.isOnButton ? Touch::slips : Touch::dragsFrom);
}

// Called for each step of a finger. Once begun, a drag lasts until the finger lifts, and its first
// step tells onDragStart and then onDrag.
void Drag(int finger)
{
    if (!ContactOf(finger).isDragging) {
        Contact& contact = ContactOf(finger);
        if (!BeginsDrag(contact))
            return;
        contact.isDragging = true;
        // From here on this touch can no longer end as a click.
        contact.clicked = nullptr;
        contact.event.dragged = contact.dragged->object;
        if (contact.pressed && contact.pressed != contact.dragged)
            Release(finger); // The list moves: the button in it is let go.
        Tell(ContactOf(finger).dragged, &Touch::onDragStart, TouchEvent(ContactOf(finger).event));
    }
    Tell(ContactOf(finger).dragged, &Touch::onDrag, TouchEvent(ContactOf(finger).event));
}

// The contact must be up to date before Enter and Drag, as both pass copies of its event on. Here
// moved is the way since the last step, not since the press.
void Move(int finger, Vec2 at)
{
    Contact& contact = ContactOf(finger);
    contact.event.moved = at - contact.event.at;
    contact.event.at = at;
    LookUnder(contact.event);
    Enter(finger, contact.event.hovered);
    Drag(finger);
}

// Whether the finger is lifted over what it would click, or has only slipped off it.
bool IsStillOn(const Contact& contact)
{
    if (contact.clicked == Taker(contact.event.hovered, { &Touch::onClick }))
        return true;
    if ((contact.event.at - contact.event.pressedAt).Length() >= Touch::slips)
        return false;
    // The landing place is looked up as it is now. If the button has gone from there or been
    // covered since, the slip is not forgiven.
    TouchEvent landing { .at = contact.event.pressedAt };
    LookUnder(landing);
    return contact.clicked == Taker(landing.hovered, { &Touch::onClick });
}

// All that can be touched, without what something else covers around this place
std::vector<Ref<Touch>> Touchable(Vec2 at)
{
    std::vector<Ref<Touch>> all = Scene::Root()->FindAllBelow<Touch>();
    std::vector<Ref<Touch>> covered;
    std::vector<Ref<Object>> open;
    constexpr float aside = Touch::slips / 2;
    // Five places are tried, the middle and half a slip to each side, so that a button whose edge
    // shows beside its cover still counts as open.
    for (const Vec2 away : { Vec2 {}, Vec2 { aside, 0 }, Vec2 { -aside, 0 }, Vec2 { 0, aside }, Vec2 { 0, -aside } }) {
        TouchEvent event { .at = at + away };
        LookUnder(event);
        open.insert(open.end(), event.hovered.begin(), event.hovered.end());
        // Asks each object by itself, as if nothing else were there. One that would be hit alone,
        // but is in none of the looked-up chains, is covered; one that lies elsewhere stays in the
        // result.
        std::ranges::copy_if(all, std::back_inserter(covered),
            [&](const Ref<Touch>& touch) { return Topmost(*touch->object, event.at) != nullptr; });
    }
    std::erase_if(all, [&](const Ref<Touch>& touch) {
        return std::ranges::find(covered, touch) != covered.end()
            && std::ranges::find(open, Ref<Object>(touch->object)) == open.end();
    });
    return all;
}

// Ends a touch in a fixed order: onRelease, onClick, onDrop, onDragEnd, onExit. The contact is
// removed last, since the steps before look it up.
void Lift(int finger, bool isCancelled)
{
    {
        Contact& contact = ContactOf(finger);
        contact.event.moved = {};
        LookUnder(contact.event); // A handler may have changed what lies there.
        if (isCancelled) {        // Whatever was dragged goes home.
            contact.event.under = nullptr;
            contact.event.hovered.clear();
            contact.clicked = nullptr;
        }
    }
    // Told for a cancelled finger too; its event then has nothing under it.
    Release(finger);
    if (const Contact& contact = ContactOf(finger);
        contact.clicked && IsStillOn(contact) && contact.clicked->object->Era() == contact.era) {
        const Vec2 at = contact.event.pressedAt;
        // Recorded before the click is told: what its handler opens must not be in the list, or a
        // second press would go through to it.
        state->lastClick = { at, Clock::real, Clock::real, Touchable(at) };
        // Touch::Clicked answers with this while the click is being handled.
        state->clicked = contact.clicked->object;
        if (!hotLoaded || !HotModule::TakesTap(contact.clicked->object))
            Tell(ContactOf(finger).clicked, &Touch::onClick, TouchEvent(ContactOf(finger).event));
        state->clicked = nullptr;
    }
    if (const Contact contact = ContactOf(finger); contact.isDragging) {
        // The target hears of the drop before the dragged object hears of its end, so it still
        // finds it as it was dragged. A cancelled drag is dropped on nothing.
        if (!isCancelled)
            Tell(Taker(contact.event.hovered, { &Touch::onDrop }), &Touch::onDrop, contact.event);
        Tell(contact.dragged, &Touch::onDragEnd, contact.event);
    }
    Enter(finger, {});
    std::erase_if(state->contacts, [finger](const Contact& contact) { return contact.finger == finger; });
}

// ---- Events in their order ----

Input::Held* HeldOf(int finger)
{
    // Skips lifted fingers, as these stay in the list for the rest of the frame.
    for (Input::Held& held : state->held)
        if (held.finger == finger && !held.isLifted)
            return &held;
    return nullptr;
}

// Keeps the held list and the contact in step for one finger event. The list is changed first, so
// that handlers which ask Input::Fingers see the finger where their event says.
void Deliver(const Raw& raw)
{
    const int finger = raw.number;
    if (finger == everyFinger) {
        // Goes through a copy, since the handlers called on the way may change the list.
        for (const Input::Held& held : std::vector(state->held))
            Deliver({ Raw::Finger, held.finger, Input::Phase::Cancel, held.at });
        return;
    }
    Input::Held* held = HeldOf(finger);
    if (raw.phase == Input::Phase::Down) {
        if (held) // Its end was never told.
            Deliver({ Raw::Finger, finger, Input::Phase::Cancel, held->at });
        // Two quick taps between two frames are the same finger twice; the first one is done with.
        std::erase_if(state->held, [finger](const Input::Held& other) { return other.finger == finger; });
        // Added before Land, so an onPress handler finds the finger already held.
        state->held.push_back({ .finger = finger, .at = raw.at, .isNew = true });
        Land(finger, raw.at);
        return;
    }
    // A finger that was cancelled, or never landed here, is ignored until it comes down again.
    if (!held)
        return;
    // A fast finger is still felt by all that it passes.
    constexpr float step = 16;
    const Vec2 from = held->at, way = raw.at - from;
    // A way of 40 is walked in 3 steps of about 13.3. A finger lifted where it was takes none, and
    // a cancelled one ends at its last known place.
    const int steps = raw.phase == Input::Phase::Cancel ? 0 : int(std::ceil(way.Length() / step));
    for (int i = 1; i <= steps; ++i) {
        // The last step uses the told place itself, so that rounding leaves no remainder.
        const Vec2 at = i == steps ? raw.at : from + way * (float(i) / float(steps));
        // Fetched again in each round, because Move runs handlers.
        held = HeldOf(finger);
        held->moved += at - held->at;
        held->at = at;
        Move(finger, at);
    }
    if (raw.phase == Input::Phase::Move)
        return;
    Lift(finger, raw.phase == Input::Phase::Cancel);
    if (Input::Held* lifted = HeldOf(finger))
        lifted->isLifted = true;
}

// A key pressed and released between two frames is no longer down afterwards, yet still counts as
// pressed in this frame. Repeats reach onKey but are not counted as pressed again.
void DeliverKey(const Raw& raw)
{
    std::vector<std::string>& down = state->keysDown;
    if (raw.kind == Raw::KeyUp) {
        std::erase(down, raw.text);
        return;
    }
    if (std::ranges::find(down, raw.text) == down.end()) { // A held key repeats itself.
        down.push_back(raw.text);
        state->keysPressed.push_back(raw.text);
    }
    Input::onKey(raw.text);
}

void DeliverAny(const Raw& raw)
{
    switch (raw.kind) {
    case Raw::Finger:
        return Deliver(raw);
    case Raw::KeyDown:
    case Raw::KeyUp:
        return DeliverKey(raw);
    case Raw::Text:
        return Input::onText(raw.text);
    case Raw::Composing:
        return Input::onComposing(raw.text, raw.number);
    }
}

}

void Input::Finger(int finger, Phase phase, Vec2 canvas)
{
    state->waiting.push_back({ Raw::Finger, finger, phase, canvas });
}

Ref<Object> Input::ObjectAt(Vec2 canvas) { return Topmost(canvas); }

// A tap handler wins for both ways, even if it sits further up than one for drags; those are tried
// only when nobody takes taps.
Ref<Object> Input::TakerAt(Vec2 canvas, Way way)
{
    TouchEvent event { .at = canvas };
    LookUnder(event);
    Ref<Touch> taker = Taker(event.hovered, taps);
    if (!taker && way == Way::Drag)
        taker = Taker(event.hovered, drags);
    return taker ? Ref(taker->object) : nullptr;
}

// Needs all three: soon enough after the last tap, near it, and a taker that could not be touched
// when it came. A double tap on one button is thus no echo, as the button was there before.
bool Input::IsEcho(Vec2 canvas)
{
    const LastClick& last = state->lastClick;
    if (!last.IsGoingOn(canvas))
        return false;
    TouchEvent event { .at = canvas };
    LookUnder(event);
    const Ref<Touch> taker = Taker(event.hovered, taps);
    return taker && std::ranges::find(last.there, taker) == last.there.end();
}

// Not queued: the last place told before a frame is the one that counts.
void Input::Mouse(Vec2 canvas) { state->mouseNext = canvas; }

// Goes through the queue, so it also reaches fingers whose landing is still waiting ahead of it.
void Input::CancelFingers() { Finger(everyFinger, Phase::Cancel, {}); }

void Input::Key(std::string_view name, bool isDown)
{
    state->waiting.push_back({ .kind = isDown ? Raw::KeyDown : Raw::KeyUp, .text = std::string(name) });
}

void Input::Text(std::string_view typed)
{
    state->waiting.push_back({ .kind = Raw::Text, .text = std::string(typed) });
}

void Input::Composing(std::string_view text, int caret)
{
    state->waiting.push_back({ .kind = Raw::Composing, .number = caret, .text = std::string(text) });
}

// Takes effect at once, without waiting for the frame.
void Input::Tilt(Vec3 g)
{
    state->tilt = g;
    state->hasTilt = true;
}

void Input::ExpectTilt() { state->isTiltExpected = true; }

// Some have no sensor after all, or a parent has refused it.
bool Input::HasTilt()
{
    // Counted from the first time that a game asks, not from the start of the run. A first reading
    // that comes later still turns this true.
    constexpr double patience = 2;
    const bool isSilent = state->tiltFirstAskedAt >= 0 && Clock::real - state->tiltFirstAskedAt > patience;
    return state->hasTilt || (state->isTiltExpected && !isSilent);
}

bool Input::IsTiltAsked() { return state->tiltAskedAt >= 0 && Clock::real - state->tiltAskedAt < 1; }

const std::vector<Input::Held>& Input::Fingers() { return state->held; }
const Input::Held& Input::Mouse() { return state->mouse; }

Vec3 Input::Tilted()
{
    constexpr float strong = 0.7f; // as by half a right angle
    // Asking is what keeps the sensor wanted: IsTiltAsked turns false a second after the last
    // call.
    state->tiltAskedAt = Clock::real;
    if (state->tiltFirstAskedAt < 0)
        state->tiltFirstAskedAt = Clock::real;
    const auto way = [](const char* there, const char* back) {
        return float(IsKeyDown(there)) - float(IsKeyDown(back));
    };
    // With the screen lying flat, "Up" alone gives (0, 0.7, -1). Opposite keys cancel each other
    // out.
    return state->tilt + Vec3 { way("Right", "Left") * strong, way("Up", "Down") * strong, 0 };
}

bool Input::IsKeyDown(std::string_view name)
{
    return std::ranges::find(state->keysDown, name) != state->keysDown.end();
}

bool Input::WasKeyPressed(std::string_view name)
{
    return std::ranges::find(state->keysPressed, name) != state->keysPressed.end();
}

void Input::Deliver()
{
    // Those lifted in the last frame could be asked for until now. This and the resets below must
    // come before delivery, which fills the values for the new frame.
    std::erase_if(state->held, [](const Held& held) { return held.isLifted; });
    for (Held& held : state->held) {
        held.isNew = false;
        held.moved = {};
    }
    state->mouse.moved = state->mouseNext - state->mouse.at;
    state->mouse.at = state->mouseNext;
    state->keysPressed.clear();
    // What a handler tells anew waits for the next frame.
    for (const Raw& raw : std::exchange(state->waiting, {})) {
        // Caught for each event by itself: a handler that throws costs the rest of its own event,
        // while those behind it are still delivered.
        try {
            DeliverAny(raw);
        } catch (...) {
            LogCaught(nullptr);
        }
    }
}

Ref<Object> Touch::Clicked() { return state->clicked; }
