#include "stage/Toggle.h"

COMPONENT(Toggle, Control)
COMPONENT(ToggleGroup, Component)

void Toggle::Created()
{
    Control::Created();
    if (group)
        group->toggles.emplace_back(this);
    Show();
}

void Toggle::Changed()
{
    Control::Changed();
    Show();
}

void Toggle::Show()
{
    if (mark)
        mark->SetActive(isSet);
}

void Toggle::Set(bool value)
{
    if (isSet == value)
        return;
    if (group && !value && !group->allowsNone && group->Chosen() == Ref(this))
        return;
    isSet = value;
    if (group && value)
        for (const Ref<Toggle>& other : std::vector(group->toggles))
            if (other && other != Ref(this) && other->isSet) {
                other->isSet = false;
                other->Show();
                other->onChange(false);
            }
    Show();
    onChange(isSet);
}

Ref<Toggle> ToggleGroup::Chosen() const
{
    for (const Ref<Toggle>& toggle : toggles)
        if (toggle && toggle->isSet)
            return toggle;
    return nullptr;
}
