#pragma once
#include "stage/Control.h"

namespace Kelvo::UIFramework {

class UIToggleGroup;

// How a toggle looks in one of its states. What is left out stays as it is.
struct GraphicState {
    FIELDS(targetGraphic, color, pressedColor, disabledColor, pressedSprite, disabledSprite, requriedActiveObject,
        activeTarget)

    Ref<Picture> targetGraphic; // shows presses
    Color color { 0, 0, 0, 0 }; // of that picture
    Color pressedColor, disabledColor;
    Sprite pressedSprite, disabledSprite;
    bool requriedActiveObject = false; // activeTarget is shown in this state only.
    Ref<Object> activeTarget;
};

// Something that is selected or not. In a group, the group decides.
class UIToggleBase : public Control {
public:
    FIELDS(group, isSelected, isLocked)
    METHODS(onChanged, Selected, SetSelected, SetSelectedNo, CommitSelected, Locked, SetLocked, GetGroup, SetGroup)

    Event<bool> onChanged;

    bool Selected() const { return isSelected; }
    void SetSelected(bool value);
    void SetSelectedNo(bool value);                             // without asking the group
    void CommitSelected(bool value, bool sendCallback, bool n); // n: the group has agreed
    bool Locked() const { return isLocked; }                    // It keeps its state.
    void SetLocked(bool value);
    Ref<UIToggleGroup> GetGroup() const { return group; }
    void SetGroup(Ref<UIToggleGroup> value);

    void Enabled() override;

protected:
    UIToggleBase() = default;
    virtual void UpdateViewState() { }

private:
    void Click() override;

    Ref<UIToggleGroup> group;
    bool isSelected = false, isLocked = false;
};

//     One  size=200,80  UIToggle
//       - graphicState          targetGraphic=One/Off requriedActiveObject=yes activeTarget=One/Off
//       - selectedGraphicState  targetGraphic=One/On requriedActiveObject=yes activeTarget=One/On
class UIToggle : public UIToggleBase {
public:
    FIELDS(graphicState, selectedGraphicState)
    GraphicState graphicState, selectedGraphicState;

protected:
    void UpdateViewState() override;
};

class UIToggleGroup : public Component {
public:
    FIELDS(allowMultiselection, requiredSelection, defaultSelected, ownedToggles)
    METHODS(onChanged, onClick, SelectedIndex, SelectedIndices, SelectedToggle, Select, Unselect, ToggleIndexOf,
        HandleToggleChange, HandleToggleClick, SetToggle)
    STATE(selectedIndices)

    bool allowMultiselection = false;
    bool requiredSelection = true; // One stays selected.
    int defaultSelected = 0;
    std::vector<Ref<UIToggleBase>> ownedToggles; // known by their place in this list
    Event<int> onChanged;                        // selectedIndex, also when a click changed nothing
    Event<int, bool> onClick;                    // which one, and its state after it

    int SelectedIndex() const { return selectedIndices.empty() ? -1 : selectedIndices.front(); }
    const std::vector<int>& SelectedIndices() const { return selectedIndices; } // in the order of their selection
    Ref<UIToggleBase> SelectedToggle() const;
    void Select(int index);
    void Unselect(int index);
    int ToggleIndexOf(Ref<UIToggleBase> toggle) const;

    void HandleToggleChange(int index, bool notify);
    void HandleToggleClick(int index, bool isSelected);
    void Started() override;

private:
    bool IsSelected(int index) const { return std::ranges::count(selectedIndices, index) > 0; }
    bool Has(int index) const;
    bool MayChange(int index) const;
    void SetToggle(int index, bool isSelected);
    std::vector<int> selectedIndices;
};

}
