#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"

namespace protocol {
class AbilityChange;
}

// By how much an ability has changed:  Item DeepAbilityItem upObj=Up downObj=Down noChangeObj=Same valueTxt=Value
class DeepAbilityItem : public Component {
public:
    FIELDS(upObj, downObj, noChangeObj, valueTxt)
    METHODS(SetShare, setValue)

    void setValue(const protocol::AbilityChange& change);
    void SetShare(float share); // 0.12: it rose by 12 %

private:
    Ref<Object> upObj, downObj, noChangeObj;
    Ref<Label> valueTxt;
};
