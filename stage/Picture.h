#pragma once
#include "stage/Graphic.h"
#include "stage/Sprite.h"

enum class Fill { Whole, FromLeft, FromRight, FromBottom, FromTop, Clockwise, Counterclockwise };
CHOICES(Fill, Whole, FromLeft, FromRight, FromBottom, FromTop, Clockwise, Counterclockwise)

// A sprite laid over its object, or a plain area without one. One with fixed edges keeps them and stretches between.
class Picture : public Graphic {
public:
    FIELDS(sprite, isTiled, keepsShape, fill, filled, fillStart)

    const Sprite& GetSprite() const { return sprite; }
    void SetSprite(Sprite value);
    void TakeOwnSize(); // gives the object the sprite's own size

    float Filled() const { return filled; }
    void SetFilled(float part); // 0 to 1, in the way that `fill` tells

    void Draw(Mesh& mesh) override;

private:
    Sprite sprite;
    bool isTiled = false;    // repeats in its own size
    bool keepsShape = false; // as large as fits, in the middle
    Fill fill = Fill::Whole;
    float filled = 1;
    float fillStart = 0; // Clockwise and Counterclockwise: where it begins, in degrees clockwise from the top
};
