#pragma once
#include "stage/Script.h"
#include <array>
#include <optional>
#include <vector>

// Words of four characters lie on the board, each in a straight line, and fall as one piece. A finger draws lines over
// them. The rules, without a picture or a sound.
class Game35Controller {
public:
    FIELDS(rows, columns, words, line)
    METHODS(NewBoard, Lay, Remove, Words, WordAt, Press, Enter, Release, IsBackwards, IsMistake, Line, TryGenerate,
        RandomDirection)
    static constexpr int length = 4;
    struct Cell {
        FIELDS(row, column)
        int row = 0, column = 0; // row 0 is the upper one
        bool operator==(const Cell&) const = default;
    };
    struct Word {
        FIELDS(cells, isThere)
        std::array<Cell, length> cells; // as it is read
        bool isThere = true;
    };

    enum class Direction { None, Up, Left, Down, Right }; // in which a word is read

    void NewBoard(int rows, int columns, int count);
    void Lay(int rows, int columns, std::vector<Word> words);
    void Remove(int word); // What lay on it falls.
    const std::vector<Word>& Words() const { return words; }
    int WordAt(Cell cell) const; // −1: none

    // ---- The line of a finger ----
    void Press(Cell cell);
    void Enter(Cell cell); // going back shortens it, turning ends it
    static constexpr int wrong = -1;
    std::optional<int> Release(); // the word that was drawn, or wrong; nothing after a turn
    bool IsBackwards() const;     // a word, from its end
    // A wrong line tells that the child can't read it, unless it is a word from its end, or the finger let go too
    // early.
    bool IsMistake() const;
    const std::vector<Cell>& Line() const { return line; }

private:
    bool TryGenerate(int count); // true: Two words wanted the same place.
    Direction RandomDirection() const;
    bool HasOtherLine() const;
    void LayStraight(int count);
    bool Fall(Word& word);
    void Settle();

    int rows = 0, columns = 0;
    std::vector<Word> words;
    std::vector<Cell> line;
};
CHOICES(Game35Controller::Direction, None, Up, Left, Down, Right)
