#pragma once
#include "stage/Layout.h"

namespace Orix::EngineCoreModule::UI {

// Its children stand in a row (or below each other) at one pitch. The one whose index is CenterIndex stands where
// `align` says; a fraction between two of them scrolls the row.
class ScrollLayoutGroup : public Layout {
public:
    FIELDS(horizontal, centerIndex)
    METHODS(CenterIndex, SetCenterIndex, SetLayoutChildToCenter, GetLayoutChildIndex, LayoutChildrenCount)

    bool horizontal = true;

    float CenterIndex() const { return centerIndex; }
    void SetCenterIndex(float value);
    void SetLayoutChildToCenter(Ref<Object> child);
    int GetLayoutChildIndex(Ref<Object> child) const; // throws when it is none of them
    int LayoutChildrenCount() const { return int(Arranged().size()); }

protected:
    float Wanted(Axis axis) const override;
    void Arrange(Axis axis) override;

private:
    float centerIndex = 0;
};

}
