#include "widgets/UIToggle.h"
#include "stage/HotFix.h"

namespace Kelvo::UIFramework {

COMPONENT(UIToggleBase, Control)
COMPONENT(UIToggle, UIToggleBase)
COMPONENT(UIToggleGroup, Component)

void UIToggleBase::Enabled()
{
    UpdateViewState();
    Control::Enabled();
}

void UIToggleBase::SetSelected(bool value)
{
    HOTFIX(value);
    CommitSelected(value, true, false);
}

void UIToggleBase::SetSelectedNo(bool value)
{
    HOTFIX(value);
    CommitSelected(value, true, true);
}

void UIToggleBase::CommitSelected(bool value, bool sendCallback, bool n)
{
    HOTFIX(value, sendCallback, n);
    if (value == isSelected || isLocked)
        return;
    if (group && !n)
        return group->HandleToggleChange(group->ToggleIndexOf(this), true);
    isSelected = value;
    UpdateViewState();
    if (sendCallback)
        onChanged(isSelected);
}

void UIToggleBase::Click()
{
    SetSelected(!isSelected);
    if (group)
        group->HandleToggleClick(group->ToggleIndexOf(this), isSelected);
}

void UIToggleBase::SetLocked(bool value)
{
    HOTFIX(value);
    if (value == isLocked)
        return;
    isLocked = value;
    SetEnabled(!value);
    UpdateViewState();
}

void UIToggleBase::SetGroup(Ref<UIToggleGroup> value)
{
    HOTFIX(value);
    group = value;
    UpdateViewState();
}

static void ShowTarget(const GraphicState& state, bool isShown)
{
    if (state.requriedActiveObject && state.activeTarget)
        state.activeTarget->SetActive(isShown);
}

void UIToggle::UpdateViewState()
{
    const GraphicState& now = Selected() ? selectedGraphicState : graphicState;
    if (now.targetGraphic)
        face = now.targetGraphic;
    if (face && now.color.a > 0)
        face->SetColor(now.color);
    pressed = now.pressedSprite;
    off = now.disabledSprite;
    pressedColor = now.pressedColor;
    offColor = now.disabledColor;
    Changed();
    ShowTarget(Selected() ? graphicState : selectedGraphicState, false);
    ShowTarget(now, true);
}

void UIToggleGroup::Started()
{
    for (const Ref<UIToggleBase>& toggle : ownedToggles)
        if (toggle)
            toggle->SetGroup(this);
    HandleToggleChange(defaultSelected, false);
}

Ref<UIToggleBase> UIToggleGroup::SelectedToggle() const
{
    HOTFIX();
    const int index = SelectedIndex();
    return index >= 0 && index < std::ssize(ownedToggles) ? ownedToggles[index] : nullptr;
}

int UIToggleGroup::ToggleIndexOf(Ref<UIToggleBase> toggle) const
{
    HOTFIX(toggle);
    const auto found = std::ranges::find(ownedToggles, toggle);
    return found == ownedToggles.end() ? -1 : int(found - ownedToggles.begin());
}

void UIToggleGroup::Select(int index)
{
    HOTFIX(index);
    if (!IsSelected(index))
        HandleToggleChange(index, true);
}

void UIToggleGroup::Unselect(int index)
{
    HOTFIX(index);
    if (index >= 0 && IsSelected(index))
        HandleToggleChange(index, true);
}

bool UIToggleGroup::Has(int index) const
{
    return index >= 0 && index < std::ssize(ownedToggles) && ownedToggles[index];
}

bool UIToggleGroup::MayChange(int index) const { return Has(index) && !ownedToggles[index]->Locked(); }

void UIToggleGroup::HandleToggleChange(int index, bool notify)
{
    HOTFIX(index, notify);
    if (index < 0 || index >= std::ssize(ownedToggles))
        return;
    const int current = SelectedIndex();
    const bool wasSelected = IsSelected(index);
    const bool staysSelected = wasSelected && requiredSelection && selectedIndices.size() == 1;
    const bool replaces = !allowMultiselection && !wasSelected && current >= 0;
    if (!staysSelected && MayChange(index) && (!replaces || MayChange(current))) {
        if (replaces)
            SetToggle(current, false);
        SetToggle(index, !wasSelected);
    }
    if (notify)
        onChanged(SelectedIndex());
}

void UIToggleGroup::HandleToggleClick(int index, bool isSelected)
{
    HOTFIX(index, isSelected);
    onClick(index, isSelected);
}

void UIToggleGroup::SetToggle(int index, bool isSelected)
{
    HOTFIX(index, isSelected);
    if (!Has(index))
        return;
    if (isSelected)
        selectedIndices.push_back(index);
    else
        std::erase(selectedIndices, index);
    ownedToggles[index]->CommitSelected(isSelected, true, true);
}

}
