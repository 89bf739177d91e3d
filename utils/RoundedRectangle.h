#pragma once
#include "stage/Graphic.h"
#include "stage/Sprite.h"
#include <array>

namespace Orix::EngineCoreModule::UI {

// A plate whose four corners each have a radius of their own, filled with a colour or a picture.
class RoundedRectangle : public Graphic {
public:
    FIELDS(texture, segments, normalized, upperLeftCornerRadius, upperRightCornerRadius, lowerLeftCornerRadius,
        lowerRightCornerRadius)
    METHODS(Normalized, SetNormalized, CornerRadii, SetCornerRadii, SetSegments, SetTexture, SetNativeSize)

    bool Normalized() const { return normalized; }
    void SetNormalized(bool value); // turns the radii into parts of the shorter side (0 to 0.5), or into points

    using Radii = std::array<float, 4>; // upper left, upper right, lower left, lower right
    Radii CornerRadii() const;
    void SetCornerRadii(Radii radii);
    void SetSegments(int value);   // straight pieces of a corner
    void SetTexture(Sprite value); // is stretched over the whole plate
    void SetNativeSize();          // makes it as large as its texture

    Vec2 OwnSize() const override { return texture.Size(); }
    void Draw(Mesh& mesh) override;

private:
    Sprite texture;
    int segments = 16;
    bool normalized = true;
    float upperLeftCornerRadius = 0, upperRightCornerRadius = 0, lowerLeftCornerRadius = 0, lowerRightCornerRadius = 0;
};

}
