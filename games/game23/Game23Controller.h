#pragma once
#include "stage/Fields.h"
#include "stage/Geometry.h"
#include <string>
#include <utility>
#include <vector>

class Json;

// Stars on the dots of a honeycomb, joined by lines. The child moves them until the lines are those of the model. The
// rules, without a picture or a sound.
class Game23Controller {
public:
    FIELDS(model, steps)
    static constexpr int none = -1;
    struct Cell { // its row and column; the rows are shorter the further they lie from the middle one
        int row = 0, column = 0;
        bool operator==(const Cell&) const = default;
    };
    using Places = std::vector<int>; // the cell of each star

    Game23Controller() = default;
    explicit Game23Controller(const Json& row); // of Game23MapDataConfig; throws what is wrong with it

    void Scatter(int slipped);      // so many stars, or all: 0
    bool Move(int star, int place); // unless another one is there
    bool Undo();
    bool IsSame() const; // wherever on the dots the same figure lies: the model shows none
    int Astray() const;  // a star that is not in its place, or none

    const Places& Stars() const { return steps.back(); }
    int StarOn(int place) const; // or none
    int DirectionCount() const;  // of the model's lines, there and back
    Vec2 At(int place) const;    // in steps from the middle of the honeycomb

    std::string name;
    int dim = 0;             // dots in the middle row
    std::vector<Cell> cells; // all dots; a place is a number among them
    Places model;
    std::vector<std::pair<int, int>> joins; // of stars

private:
    using Lines = std::vector<std::pair<int, int>>;
    int PlaceOf(const std::string& cell) const;
    Vec2 Way(int from, int to) const { return At(to) - At(from); }
    Lines LinesOf(const Places& stars, const Places& dots) const;

    std::vector<Places> steps; // the last one is now
};
