#pragma once
#include "games/game16/Game16Direction.h"
#include "stage/Script.h"
#include <cstddef>
#include <vector>

// The garden: rows of cells in a ring of flowers, one of which is the place where the ball starts. Bars on its way turn
// the ball, until it flies into a flower. Cells are counted row by row from the upper left, with the ring.
class Game16Garden {
public:
    FIELDS(RowCount, ColumnCount, cells, ShootPoint, TargetGrid)
    METHODS(Grow, GenRoute, GenJamming, Way, FindTarget, Targets, Awake, SearchUseCtrl, SetEjectionDir)
    enum class Type { None, Nav, Route, Ejection, Target, ShootPoint }; // a corner, off the way, on it, a bar, a flower
    struct Cell {
        FIELDS(type, Forward, bar)
        Type type = Type::None;
        Game16Direction Forward = Game16Direction::Up; // into the garden, from the ring
        Game16EjectorDirection bar = Game16EjectorDirection::UpperLeft;
    };

    // The ball turns so many times, or fewer where there is no room, and never meets the false bars.
    void Grow(int rows, int columns, int ejectionTimes, int jammingEjection);
    void GenRoute(int ejectionTimes, int jammingEjection); // another one in the same garden
    void GenJamming(int count);                            // so many more false bars
    struct Bar {
        int cell;
        Game16EjectorDirection bar;
    };
    void Place(int rows, int columns, int shootPoint, const std::vector<Bar>& bars);

    int RowCount = 0, ColumnCount = 0; // with the ring
    std::vector<Cell> cells;
    int ShootPoint = 0;
    int TargetGrid = 0; // the flower into which the ball flies

    std::vector<int> Way() const; // of the ball, from the first cell after the start to the flower
    // The flower that a ball gets to from there; none: It begins in one, or flies in circles, or back to the start.
    int FindTarget(int cell, Game16Direction direction) const;
    static constexpr int none = -1;
    std::vector<int> Targets(int around) const; // all flowers but this one, clockwise from it
    std::vector<int> Awake(int count) const;    // so many flowers, with the right one; 0: all

private:
    void GenCheckerGrid(int rows, int columns);
    int TryRoute(int ejectionTimes);
    std::vector<int> WayFrom(int cell, Game16Direction direction) const;
    std::vector<int> SearchUseCtrl(int cell, Game16Direction direction) const;
    Game16Direction SetEjectionDir(int cell, Game16Direction incoming);
    std::vector<int> AllOf(Type type) const;
    int Next(int cell, Game16Direction direction) const; // none: The garden ends there.
    Cell& At(int cell) { return cells.at(cell); }
    const Cell& At(int cell) const { return cells.at(cell); }
};
CHOICES(Game16Garden::Type, None, Nav, Route, Ejection, Target, ShootPoint)
