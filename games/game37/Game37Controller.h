#pragma once
#include "stage/Fields.h"
#include "stage/Geometry.h"
#include "stage/Script.h"
#include <vector>

struct Game37ItemModel { // a maze, cell by cell from the upper left
    FIELDS(mapDateId, row, rank, itemShows, startOrEnd)
    int mapDateId = 0, row = 0, rank = 0; // rows and columns
    std::vector<int> itemShows;           // 1: a hedge
    std::vector<int> startOrEnd;          // 1: where the ball lies; 2: its house
};

// By the sides that are closed
enum class RoadType {
    None,
    Single,
    Straight,
    LeftUp,
    RightUp,
    LeftDown,
    RightDown,
    EndpointUp,
    EndpointDown,
    EndpointLeft,
    EndpointRight
};
CHOICES(RoadType, None, Single, Straight, LeftUp, RightUp, LeftDown, RightDown, EndpointUp, EndpointDown, EndpointLeft,
    EndpointRight)

// The maze. The rules, without a picture or a sound.
class Game37Controller {
public:
    FIELDS(model, start, home)
    METHODS(Rows, Columns, Count, Start, Home, HasHedgeBelow, Piece, Reached, SideOf, Way)
    Game37Controller() = default;
    explicit Game37Controller(Game37ItemModel model);

    int Rows() const { return model.row; }
    int Columns() const { return model.rank; }
    int Count() const { return model.row * model.rank; }
    int Start() const { return start; }
    int Home() const { return home; }
    bool IsHedge(int cell) const { return model.itemShows.at(cell) == 1; }
    bool HasHedgeBelow(int cell) const { return IsHedge(cell, 1, 0); }
    RoadType Piece(int cell) const; // of the hedge
    int Reached(Vec2 at) const;     // the open cell whose middle is near, in cells from the upper left; none: −1
    enum Side { Up, Right, Down, Left, None };
    Side SideOf(int cell, int other) const; // where the other one lies beside it
    std::vector<int> Way() const;           // the shortest one home, from the start on

private:
    bool IsHedge(int cell, int down, int right) const; // beside this one; none stands beyond the edge
    Game37ItemModel model;
    int start = 0, home = 0;
};
CHOICES(Game37Controller::Side, Up, Right, Down, Left, None)
