/*
 * Keeps the page of a tab in step with its toggle, and hides the page a TabGroup showed before
 * when another tab is set.
 */
#include "widgets/Tab.h"

COMPONENT(Tab, Toggle)
COMPONENT(TabGroup, ToggleGroup)

void Tab::Started()
{
    onChange.Add<&Tab::RefreshActive>(this);
    // Brings the page in line with the starting state, before there is a change.
    RefreshActive();
}

void Tab::RefreshActive()
{
    if (targetPage)
        targetPage->SetActive(IsSet());
    if (isChangeActive && face && face->object != object)
        face->object->SetActive(!IsSet());
    const Ref<ToggleGroup> toggles = Group();
    if (!IsSet() || !toggles || !toggles->Info().Is(infoOf<TabGroup>))
        return;
    TabGroup& tabs = static_cast<TabGroup&>(*toggles);
    tabs.currentSelectTab = this;
    if (tabs.currentActivityPage && tabs.currentActivityPage != targetPage)
        tabs.currentActivityPage->SetActive(false);
    tabs.currentActivityPage = targetPage;
}
