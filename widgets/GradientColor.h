#pragma once
#include "stage/MeshEffect.h"

namespace UiEffect {
// Colours a picture or text from edge to edge. The edges are those of what is drawn, and the object's pivot counts with
// it.
class GradientColor : public MeshEffect {
public:
    FIELDS(direction, colorTop, colorBottom, colorLeft, colorRight, isBeAffectedBySelfColor, isGradientAlpha)
    METHODS(Refresh)

    void Refresh(); // after a change of the colours
    void Change(Mesh& mesh, const Rect& area) override;

    enum DIRECTION { Vertical, Horizontal, Both };
    DIRECTION direction = Both;
    Color colorTop { 1, 1, 1 }, colorBottom { 0, 0, 0 }, colorLeft { 1, 0, 0 }, colorRight { 0, 0, 1 };
    bool isBeAffectedBySelfColor = false; // multiplies with the own colour
    bool isGradientAlpha = true;          // makes it as clear as the colours are
};
}
CHOICES(UiEffect::GradientColor::DIRECTION, Vertical, Horizontal, Both)
