#pragma once
#include "stage/Script.h"
#include <array>
#include <cstddef>
#include <optional>
#include <vector>

enum Game8PositiveDirection { Up, Left, Down, Right };
CHOICES(Game8PositiveDirection, Up, Left, Down, Right)

// Each lantern of the board has a twin. The child joins the two with a pipe of light; when every tile lies on a
// finished pipe, the board is won. Tiles are counted row by row from the upper left.
class Game8Controller {
public:
    FIELDS(RowCount, ColumnCount, solution, Lines, lanterns, Previous)
    METHODS(GenerateFeasibleTileModels, Place, Press, Enter, Release, IsWon, Forgotten, Color, IsEndPoint, IsHeld,
        IsDarkColored, Pipes, Neighbor, AreNeighbors, IsValidLine, IsCompleteLine, Erase)
    using Line = std::vector<int>; // a pipe's tiles, from the lantern where it began
    static constexpr int none = -1;

    // A new board that can be won, with two lanterns of each colour. Throws when there is no room for them.
    void GenerateFeasibleTileModels(int rows, int columns, const std::vector<int>& colors);
    // The board of which these pipes, by colour, are the solution
    void Place(int rows, int columns, std::vector<Line> pipes);

    int RowCount = 0, ColumnCount = 0;
    std::vector<Line> solution; // by colour; other pipes may win the board, too
    std::vector<Line> Lines;    // by colour: what is drawn

    // ---- The finger ----
    void Press(int tile);
    const Line* Enter(int tile); // tells the pipe that it has finished with this
    void Release();
    bool IsWon() const;
    bool IsValidLine(const Line& line) const; // from neighbour to neighbour, over no tile twice
    Line Forgotten() const;                   // the tiles that are still dark when all lanterns are joined

    // ---- What a tile shows ----
    int Color(int tile) const; // of its lantern or pipe; none: it is empty
    bool IsEndPoint(int tile) const { return lanterns.at(tile) != none; }
    bool IsHeld(int tile) const;                             // a lantern at whose pipe the finger is
    bool IsDarkColored(int tile) const;                      // A pipe lies on it.
    std::array<bool, 4> Pipes(int tile) const;               // in which directions
    int Neighbor(int tile, Game8PositiveDirection to) const; // none: The board ends there.

private:
    bool TryLines(const std::vector<int>& colors);
    void LayInRows(const std::vector<int>& colors);
    bool AreNeighbors(std::optional<int> one, std::optional<int> other) const; // not what lies beyond the board
    bool IsCompleteLine(const Line& line) const;                               // and goes from lantern to lantern
    void Erase(int tile);

    std::vector<int> lanterns; // the colour of each tile's
    int Previous = none;       // the tile that the finger has reached
};
