#pragma once
#include "games/game16/Game16Direction.h"
#include "stage/Object.h"

class Game16Controller;
class Picture;
class SequenceAnimation;

enum class Game16TileType { Normal, Path, JammingEjector, Ejector };
CHOICES(Game16TileType, Normal, Path, JammingEjector, Ejector)

// The pieces of a Game16Controller's board

class Game16Tile : public Component {
public:
    FIELDS(ejector, Type, Direction, EjectorDirection, RowIndex, ColumnIndex)
    METHODS(GetEjectorDirection, SetEjectorDirection)
    STATE(Controller)
    Game16EjectorDirection GetEjectorDirection() const { return EjectorDirection; }
    void SetEjectorDirection(Game16EjectorDirection value); // and turns its bar
    void Changed() override
    {
        if (ejector)
            SetEjectorDirection(EjectorDirection);
    }

    Ref<Game16Controller> Controller; // whose board it lies on
    Ref<Object> ejector;
    Game16TileType Type = Game16TileType::Normal;
    Game16Direction Direction = Game16Direction::Up; // in which the ball passes
    int RowIndex = 0, ColumnIndex = 0;

private:
    Game16EjectorDirection EjectorDirection = Game16EjectorDirection::UpperLeft;
};

// Where the ball can come in, or leave: beside a tile at the edge
class Game16Port : public Component {
public:
    FIELDS(AdjacentTile, Direction, IsShootPoint, IsEndPoint, Clickable, RowIndex, ColumnIndex)
    METHODS(SetDirection, OnClick)
    STATE(Controller)
    void SetDirection(Game16Direction value); // into the board; turns it, and puts it beside its tile
    void Changed() override { SetDirection(Direction); }
    void OnClick(Ref<Object> clicked); // Nothing is shot on this board.
    void Enabled() override;
    void Disabled() override;

    Ref<Game16Controller> Controller;
    Ref<Game16Tile> AdjacentTile;
    Game16Direction Direction = Game16Direction::Up;
    bool IsShootPoint = false, IsEndPoint = false, Clickable = false;
    int RowIndex = 0, ColumnIndex = 0; // −1, or the number of rows or columns, on the side where it stands
};

// What has one of these beside its Area lights up the markers that it leaves.
class Game16Ball : public Component { };

class Game16Navigator : public Component {
public:
    FIELDS(image, sequenceAnimation)
    void Created() override;

private:
    Ref<Picture> image;
    Ref<SequenceAnimation> sequenceAnimation;
};
