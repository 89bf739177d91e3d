#pragma once
#include "stage/Control.h"

class ToggleGroup;

// Something that is on or off.     Toggle mark=Tick isSet=yes
class Toggle : public Control {
public:
    FIELDS(isSet, mark, group)
    METHODS(Set, onChange, IsSet)

    bool IsSet() const { return isSet; }
    void Set(bool value); // tells `onChange` like a tap
    Event<bool> onChange;
    Ref<ToggleGroup> Group() const { return group; }

    void Created() override;
    void Changed() override;

private:
    friend class ToggleGroup;
    void Click() override { Set(!isSet); }
    void Show();
    void Join();

    bool isSet = false;
    Ref<Object> mark;       // shown while it is on
    Ref<ToggleGroup> group; // none: its parent, when that is one
};

// At most one of its toggles is on. The one that goes off tells it before the one that comes on.
class ToggleGroup : public Component {
public:
    FIELDS(allowsNone)
    METHODS(Chosen)
    Ref<Toggle> Chosen() const;

private:
    friend class Toggle;
    bool allowsNone = false; // false: a tap on the one that is on changes nothing
    std::vector<Ref<Toggle>> toggles;
};
