#pragma once
#include "stage/Geometry.h"
#include "stage/Script.h"
#include "utils/Json.h"
#include <optional>
#include <string>
#include <vector>

// A figure of square cells, cut into pieces, and where these lie. The rules, without a picture or a sound.
class Game5Controller {
public:
    FIELDS(AnswerName, rows, columns, figure, pieces)
    METHODS(Near, Fits, Drop, Lift, ChangeDone, CountPlaced, InWay)
    struct Cell { // counted from the upper left
        FIELDS(row, column)
        int row = 0, column = 0;
        bool operator==(const Cell&) const = default;
    };
    struct Part {
        FIELDS(at, color)
        Cell at; // in the figure; for a piece's, from the upper left corner of the piece
        Color color;
    };
    struct Piece {
        FIELDS(parts, home, rows, columns, group)
        STATE(at)
        std::vector<Part> parts;
        Cell home; // where its corner belongs
        int rows = 0, columns = 0;
        int group = 0;          // its number in the table
        std::optional<Cell> at; // where its corner lies; none: beside the board
    };

    Game5Controller() = default;
    explicit Game5Controller(const Json& figure); // a row of Game5MapDateConfig; throws when it cannot be read

    // Where a piece fits whose corner is held at this place, in cells; less than one cell away from it.
    std::optional<Cell> Near(int piece, Vec2 corner) const;
    bool Fits(int piece, Cell corner) const;
    bool IsFree(Cell cell) const;
    void Drop(int piece, Cell corner);
    void Lift(int piece);
    bool ChangeDone() const; // All pieces lie on the board, wherever that is.
    int CountPlaced() const;
    std::vector<int> InWay(int piece) const; // which ones lie where it belongs

    std::string AnswerName; // in characters, without what else the table has there
    int rows = 0, columns = 0;
    std::vector<Part> figure; // Some of its cells may belong to no piece.
    std::vector<Piece> pieces;

private:
    static bool Covers(const Piece& piece, Cell corner, Cell cell);
};
