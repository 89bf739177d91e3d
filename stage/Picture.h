#pragma once
#include "stage/Graphic.h"
#include "stage/Sprite.h"

enum class Fill { Whole, FromLeft, FromRight, FromBottom, FromTop, Clockwise, Counterclockwise };
CHOICES(Fill, Whole, FromLeft, FromRight, FromBottom, FromTop, Clockwise, Counterclockwise)

// A sprite laid over its object, or a plain area without one. A sprite with fixed edges keeps them and stretches
// between.
class Picture : public Graphic {
public:
    FIELDS(sprite, isTiled, keepsShape, rounding, fill, filled, fillStart)
    METHODS(GetSprite, SetSprite, TakeOwnSize, Rounding, SetRounding, SetFill, Filled, SetFilled)

    const Sprite& GetSprite() const { return sprite; }
    void SetSprite(Sprite value);
    void TakeOwnSize(); // gives the object the sprite's own size

    float Rounding() const { return rounding; }
    void SetRounding(float radius) { Set(rounding, radius); }

    void SetFill(Fill way, float start = 0); // start: see fillStart
    // 0 to 1: how much is seen, in the way that `fill` tells
    float Filled() const { return filled; }
    void SetFilled(float part) { Set(filled, part); }

    Vec2 OwnSize() const override { return sprite.Size(); }
    void Draw(Mesh& mesh) override;

private:
    void Set(float& field, float value);

    Sprite sprite;
    bool isTiled = false;    // repeats it in its own size
    bool keepsShape = false; // as large as fits, in the middle
    float rounding = 0;      // radius of the corners; a large one makes it round
    Fill fill = Fill::Whole;
    float filled = 1;
    float fillStart = 0; // Clockwise and Counterclockwise: where it begins, in degrees clockwise from the top
};
