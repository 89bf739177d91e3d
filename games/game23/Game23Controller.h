#pragma once
#include "games/game23/Game23Figure.h"
#include "stage/Geometry.h"
#include "stage/Script.h"
#include <string>

class Json;

// Stars on the dots of a honeycomb, joined by lines. The child moves them until the lines are those of the model. The
// rules, without a picture or a sound.
class Game23Controller {
public:
    FIELDS(model, steps)
    METHODS(Scatter, Move, Undo, IsSame, Astray, Step, Stars, StarOn, DirectionCount, At, Find, PlaceOf)
    STATE(name, dim, cells, free)
    static constexpr int none = -1;
    struct Cell { // its row and column; the rows are shorter the further they lie from the middle one
        FIELDS(row, column)
        int row = 0, column = 0;
        bool operator==(const Cell&) const = default;
    };
    using Places = std::vector<int>; // the cell of each star

    Game23Controller() = default;
    explicit Game23Controller(int dim);         // dots alone
    explicit Game23Controller(const Json& row); // of Game23MapDataConfig; throws what is wrong with it

    void Scatter(int slipped);      // so many stars, or all: 0
    bool Move(int star, int place); // unless another one is there; one that is nowhere yet is still part of its step
    bool Undo();
    bool IsSame() const; // wherever on the dots the same figure lies: the model shows none
    int Astray() const;  // a star that is not in its place, or none

    Game23Figure& Now() { return steps.back(); }
    void Step(); // What follows can be taken back.
    const Places& Stars() const { return steps.back().stars; }
    int StarOn(int place) const { return steps.back().StarOn(place); } // or none
    int DirectionCount() const;                                        // of the model's lines, there and back
    Vec2 At(int place) const;                                          // in steps from the middle of the honeycomb
    int Find(const std::string& cell) const;    // "2-0": its row and column, as the tables have it; or none
    int PlaceOf(const std::string& cell) const; // throws for none

    std::string name;
    int dim = 0;             // dots in the middle row
    std::vector<Cell> cells; // all dots; a place is a number among them
    Game23Figure model;      // Its stars and lines may be others than the child's: what counts is how they look.

private:
    using Lines = std::vector<std::pair<int, int>>;
    Game23Figure Read(const Json& records) const;
    Vec2 Way(int from, int to) const { return At(to) - At(from); }
    Lines LinesOf(const Game23Figure& figure, const Places& dots) const;

    Places free;                                                    // where stars may lie in the beginning
    std::vector<Game23Figure> steps = std::vector<Game23Figure>(1); // the last one is now
};
