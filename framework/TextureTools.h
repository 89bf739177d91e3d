#pragma once
#include "stage/Sprite.h"

// Pictures pixel by pixel, for sharing.
namespace MiscUtils {
Pixels ScaleTextureBilinear(const Pixels& image, float scaleFactor);
Pixels SizeTextureBilinear(const Pixels& image, Vec2 size);
Pixels RotateTexture(const Pixels& image, float eulerAngles); // about its centre, in the same size
Sprite TextureToSprite(Pixels image);
}
