#pragma once
#include "stage/Toggle.h"

// A toggle that shows its page while it is on:  Tab targetPage=Pages/Week group=Tabs
class Tab : public Toggle {
public:
    FIELDS(targetPage, isChangeActive)

    Ref<Object> targetPage;
    bool isChangeActive = false; // Its face is hidden while its mark is shown.

    void Started() override;

private:
    void RefreshActive();
};

class TabGroup : public ToggleGroup {
public:
    FIELDS(currentActivityPage, currentSelectTab)
    Ref<Object> currentActivityPage;
    Ref<Tab> currentSelectTab;
};
