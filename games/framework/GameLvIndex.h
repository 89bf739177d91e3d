#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// The dot of a page of levels
class GameLvIndex : public Component {
public:
    FIELDS(select, select2)
    METHODS(IsSelect, SetSelect)
    STATE(isSelect)

    bool IsSelect() const { return isSelect; }
    void SetSelect(bool value);

private:
    Ref<Object> select, select2; // the one page that is seen, and all others
    bool isSelect = false;
};
