#include "widgets/UiEventListener.h"
#include "stage/Control.h"
#include "stage/HotFix.h"
#include "stage/TreeDump.h"
#include <stdexcept>

COMPONENT(UiEventListener, Component)
COMPONENT(UiEventListenerContainDrag, UiEventListener)

// Both kinds may sit on one object, and each hears everything.
template <class T> static Ref<T> ListenerOf(const Ref<Object>& go)
{
    if (!go) { // Whoever wants to hear a button goes on at once, and fails: here it still has a name.
        if (const std::string field = FieldWith(go); !field.empty())
            throw std::logic_error(field + " is empty");
        return nullptr;
    }
    for (const Ref<Component>& component : go->Components())
        if (&component->Info() == &infoOf<T>)
            return static_cast<T*>(component.Get());
    return go->Add<T>();
}

template <class T> static Ref<T> ListenerOf(const Ref<Object>& go, std::string_view clickAudio)
{
    const Ref<T> listener = ListenerOf<T>(go);
    if (listener)
        listener->mAudioType = clickAudio;
    return listener;
}

Ref<UiEventListener> UiEventListener::Get(const Ref<Object>& go) { return ListenerOf<UiEventListener>(go); }
Ref<UiEventListener> UiEventListener::Get(const Ref<Object>& go, std::string_view clickAudio)
{
    return ListenerOf<UiEventListener>(go, clickAudio);
}
Ref<UiEventListenerContainDrag> UiEventListenerContainDrag::Get(const Ref<Object>& go)
{
    HOTFIX_STATIC(go);
    return ListenerOf<UiEventListenerContainDrag>(go);
}
Ref<UiEventListenerContainDrag> UiEventListenerContainDrag::Get(const Ref<Object>& go, std::string_view clickAudio)
{
    HOTFIX_STATIC(go, clickAudio);
    return ListenerOf<UiEventListenerContainDrag>(go, clickAudio);
}

bool UiEventListener::IsUsable() const
{
    const Ref<Control> control = object->Find<Control>();
    return !control || control->IsEnabled();
}

void UiEventListener::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onClick.Add(this, [this](const TouchEvent&) {
        if (onClick.IsEmpty() || !IsUsable())
            return;
        if (!mAudioType.empty())
            playClick(mAudioType);
        onClick(object);
    });
    touch->onPress.Add(this, [this](const TouchEvent&) {
        time = Clock::real;
        isDown = true;
        if (IsUsable())
            onDown(object);
    });
    touch->onRelease.Add(this, [this](const TouchEvent&) { OnPointerUp(); });
    touch->onEnter.Add(this, [this](const TouchEvent&) { onEnter(object); });
    touch->onExit.Add(this, [this](const TouchEvent&) {
        isDown = false;
        onExit(object);
    });
}

void UiEventListener::OnPointerUp()
{
    HOTFIX();
    time = Clock::real;
    isDown = false;
    if (IsUsable())
        onUp(object);
}

void UiEventListener::Update()
{
    HOTFIX();
    if (!isDown || onLongPress.IsEmpty() || float(Clock::real - time) <= longPress)
        return;
    isDown = false;
    onLongPress(object);
}

void UiEventListenerContainDrag::Created()
{
    UiEventListener::Created();
    const Ref<Touch> touch = Touch::On(object);
    touch->onDragStart.Add(this, [this](const TouchEvent& event) { onDragStart(object, event); });
    touch->onDrag.Add(this, [this](const TouchEvent& event) { onDrag(object, event); });
    touch->onDragEnd.Add(this, [this](const TouchEvent& event) { onDragEnd(object, event); });
}
