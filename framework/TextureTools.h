#pragma once
#include "stage/Sprite.h"

// Pictures pixel by pixel, for sharing.
namespace MiscUtils {
Pixels ScaleTextureBilinear(const Pixels& image, float scaleFactor);
Pixels SizeTextureBilinear(const Pixels& image, Vec2 size);
Pixels RotateTexture(const Pixels& image, float eulerAngles); // about its centre, in the same size
Sprite TextureToSprite(Pixels image);
// Equal parts of a picture, row by row from its upper left corner, in place of what the list had
void ImageCutClip(const Sprite& mainSpr, int countRow, int countCol, std::vector<Sprite>& allSprites);
}
