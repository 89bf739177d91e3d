#pragma once
#include "stage/Routine.h"
#include "stage/Script.h"
#include <cmath>

class Object;

// What gives an object a look or a behaviour. It overrides what it wants to be told, as public methods; an exception
// in any of them is logged with the object's path, and the frame goes on.
class Component : public Thing {
public:
    FIELDS(isOn)
    METHODS(SetOn, IsOn, IsActive, Destroy, After, AfterReal, StopAll, Created, Enabled, Started, Disabled, Ended, Step,
        Update, AfterUpdate)

    Object* object = nullptr; // The one that it belongs to, from before the first callback to after the last

    // Of the scene. "Shown" means that the object and all above it are active.
    virtual void Created() { }  // Once, when first shown
    virtual void Enabled() { }  // Each time when shown or switched on
    virtual void Started() { }  // Once, before its first frame
    virtual void Disabled() { } // Each time when hidden, switched off or destroyed
    virtual void Ended() { }    // Once, just before its memory goes; only if it was created
    virtual void Changed() { }  // Fields were written from outside: by a template, a theme, a script or a copy.

    // Of each frame, while it is shown and on
    virtual void Step() { } // Every 0.02 s of game time, before the others
    virtual void Update() { }
    virtual void AfterUpdate() { } // After routines and tweens, before layout and drawing

    // For so many seconds Update and AfterUpdate have nothing to do, unless a finger, a key or Screen::Wake() comes
    // first. When all rest, the window sleeps, and only the clocks go on: time is read off them, not summed up by
    // frames.
    virtual double Rests() const { return 0; }
    static constexpr double untilWoken = HUGE_VAL;

    // Whether fingers at this point of the canvas cannot reach its object and what lies below: a mask cuts them off
    // too.
    virtual bool Hides(Vec2) const { return false; }

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    bool IsActive() const { return isEnabled; } // On, and its object is shown

    void Destroy(); // Takes it off its object.

    template <class T> Ref<T> Find() const; // Another component of the same object

    // Starts a routine that ends when this object is hidden or destroyed; it runs to its first wait inside the call.
    RoutineRef Start(Routine routine);
    void Stop(RoutineRef routine);
    void StopAll();
    // Does something later, unless this object is hidden or destroyed before.
    RoutineRef After(float seconds, std::function<void()> deed);
    RoutineRef AfterReal(float seconds, std::function<void()> deed);

    const ClassInfo& Info() const { return *info; }

protected:
    bool isOn = true;

private:
    friend class Object;
    friend struct Scene;
    enum Callback : uint8_t { HasStep = 1, HasUpdate = 2, HasAfterUpdate = 4 };
    template <class C, class B> friend struct Enlist;

    Routine Wait(float seconds, bool isReal, std::function<void()> deed);
    void Enable();
    void Disable();
    void Leave(); // Destroyed: references to it read as absent from here on.

    const ClassInfo* info = &infoOf<Component>;
    bool isEnabled = false, isCreated = false, isStarted = false, isListed = false, isDestroyed = false;
};

template <class C, class B> constexpr bool HasOwnState() // A class without any has that of its base.
{
    if constexpr (HasState<C> && HasState<B>)
        return !std::is_same_v<typename C::StateHere, typename B::StateHere>;
    else
        return HasState<C>;
}

// COMPONENT(Card, Component) in the class's .cpp makes it known by its name, with its base.
template <class C, class B> struct Enlist {
    explicit Enlist(std::string_view name)
    {
        ClassInfo& info = infoOf<C>;
        info.name = name;
        info.base = std::is_same_v<C, B> ? nullptr : &infoOf<B>;
        if constexpr (std::is_default_constructible_v<C>)
            info.make = []() -> Component* { return new C; };
        if constexpr (std::is_same_v<C, B> || !std::is_same_v<typename C::FieldsHere, typename B::FieldsHere>)
            info.fields = FieldsOf<C>();
        if constexpr (std::is_same_v<C, B> || !std::is_same_v<typename C::MethodsHere, typename B::MethodsHere>)
            info.methods = C::template MethodTable<C>();
        if constexpr (HasOwnState<C, B>())
            info.state = StateOf<C>();
        if constexpr (!std::is_same_v<C, B>) {
            info.callbacks = (std::is_same_v<decltype(&C::Step), void (Component::*)()> ? 0 : Component::HasStep)
                | (std::is_same_v<decltype(&C::Update), void (Component::*)()> ? 0 : Component::HasUpdate)
                | (std::is_same_v<decltype(&C::AfterUpdate), void (Component::*)()> ? 0 : Component::HasAfterUpdate);
        }
        ClassInfo::Enlist(info);
    }
};
#define COMPONENT(C, B) static const Enlist<C, B> enlisted##C { #C };
