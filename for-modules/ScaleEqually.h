#pragma once
#include "stage/Picture.h"

enum class LayoutType { Center, Left, Right, Top, Bottom, TopFull };
CHOICES(LayoutType, Center, Left, Right, Top, Bottom, TopFull)

// Lets a picture cover its parent in its own shape, with one side at the parent's. TopFull: as wide as the parent.
class ScaleEqually : public Component {
public:
    FIELDS(img, parentRectTransform, imgLayoutType)
    METHODS(ForceAdapt)
    STATE(finalScale)

    void ForceAdapt(LayoutType type); // at once
    void Enabled() override;

    Ref<Picture> img;                // none: its object's
    Ref<Object> parentRectTransform; // none: the parent
    LayoutType imgLayoutType = LayoutType::Center;
    float finalScale = 1;
};
