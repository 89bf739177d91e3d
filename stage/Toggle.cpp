/*
 * Switches toggles on and off; setting one in a group walks the group's list, which Join fills, to
 * switch the others off.
 */
#include "stage/Toggle.h"

COMPONENT(Toggle, Control)
COMPONENT(ToggleGroup, Component)

void Toggle::Created()
{
    Control::Created();
    Join();
    Show();
}

void Toggle::Join()
{
    if (!group && object->Parent())
        group = object->Parent()->Find<ToggleGroup>();
    if (!group)
        return;
    // Drops itself and empty entries first, so joining again leaves one entry.
    std::erase_if(group->toggles, [this](const Ref<Toggle>& other) { return !other || other == Ref(this); });
    group->toggles.emplace_back(this);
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
    // Without allowsNone, the chosen one goes off only when another is set.
    if (group && !value && !group->allowsNone && group->Chosen() == Ref(this))
        return;
    isSet = value;
    Join(); // It may never have been shown yet.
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
