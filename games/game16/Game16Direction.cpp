#include "games/game16/Game16Direction.h"
#include <stdexcept>

template <class T> static T Opposite(T direction)
{
    if (int(direction) < 0 || int(direction) > 3)
        throw std::out_of_range("direction");
    return T((int(direction) + 2) % 4);
}

Game16Direction Game16DirectionExtension::Reversed(Game16Direction direction) { return Opposite(direction); }
Game16EjectorDirection Game16DirectionExtension::Reversed(Game16EjectorDirection direction)
{
    return Opposite(direction);
}

Game16Direction Game16DirectionExtension::BounceOut(Game16EjectorDirection bar, Game16Direction bounceIn)
{
    using enum Game16Direction;
    static constexpr Game16Direction outs[][4] = { { Right, Down, Left, Up }, { Left, Up, Right, Down } };
    if (int(bar) < 0 || int(bar) > 3 || int(bounceIn) < 0 || int(bounceIn) > 3)
        throw std::out_of_range("bounceIn");
    return outs[int(bar) % 2][int(bounceIn)];
}
