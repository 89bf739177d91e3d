#pragma once
#include "stage/Fields.h"

// In which direction the ball flies
enum class Game16Direction { Up, Left, Down, Right };
CHOICES(Game16Direction, Up, Left, Down, Right)

// The corner that a bar cuts off. Opposite ones are the same bar: from lower left to upper right for UpperLeft.
enum class Game16EjectorDirection { UpperLeft, LowerLeft, LowerRight, UpperRight };
CHOICES(Game16EjectorDirection, UpperLeft, LowerLeft, LowerRight, UpperRight)

struct Game16DirectionExtension {
    static Game16Direction Reversed(Game16Direction direction);
    static Game16EjectorDirection Reversed(Game16EjectorDirection direction);
    // Where a ball goes on that comes in this direction
    static Game16Direction BounceOut(Game16EjectorDirection bar, Game16Direction bounceIn);
};
