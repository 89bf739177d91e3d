#pragma once
#include "stage/Object.h"

// A panel with rows of parents' screens. Rows that lead nowhere are hidden: it closes up, and is gone without any.
class SettingsList : public Component {
public:
    METHODS(Tidy, ToWebsite, Lead)

    void Tidy(); // after rows were shown or hidden

    // Shows a row if its way is open, and takes it at a tap.
    static std::function<void()> ToWebsite(); // the maker's
    static void Lead(Ref<Object> row, std::function<void()> way);
};
