#pragma once
#include "stage/Graphic.h"

// Darkens everything but a rounded hole around what the child should touch next, and follows that. Taps on the target
// reach it, all others end here.
class HollowOutMask : public Graphic {
public:
    FIELDS(target, postion, border, outline, segements, roundRectangleRadius)
    METHODS(SetTarget, CalculateRelativeRectTransformBounds)
    STATE(hole)

    void SetTarget(Ref<Object> target); // none: no hole

    static Rect CalculateRelativeRectTransformBounds(Ref<Object> root, Ref<Object> child); // the child's, in the root

    void AfterUpdate() override { RefreshView(); }
    bool Covers(Vec2 own) const override;
    void Draw(Mesh& mesh) override;

private:
    void RefreshView();

    Ref<Object> target;
    Vec2 postion;       // moves the hole
    int border = 10;    // around the target, on every side
    int outline = 0;    // how much larger than its object the mask is
    int segements = 10; // straight pieces of a corner
    int roundRectangleRadius = 1;
    Rect hole; // in the own space; empty: none
};
