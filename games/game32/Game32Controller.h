#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <array>
#include <string>
#include <vector>

struct Game32Round { // what a line of tables/levels.txt says of its boards
    FIELDS(roundId, mapId, empty, l3, l4, l5, l6, l7, l8, l8Plus)
    int roundId = 0;
    int mapId = 0;                                                  // the size of its boards in Game32MapSizeConfig
    int empty = 0;                                                  // so many letters belong to no word
    int l3 = 0, l4 = 0, l5 = 0, l6 = 0, l7 = 0, l8 = 0, l8Plus = 0; // so many words of each length

    std::array<int, 7> Counts() const { return { l3, l4, l5, l6, l7, l8, l8Plus }; }
    int Target() const { return l3 + l4 + l5 + l6 + l7 + l8 + l8Plus; }
};

// Words wind through a board of letters. One is asked at a time, and traced from letter to letter. The rules, without a
// picture or a sound.
class Game32Controller {
public:
    FIELDS(cells, words, asked, paths, rows, columns, line, found, pool, room)
    METHODS(Draw, NextBoard, Generate, Set, Word, PathOf, AreNeighbors, Begin, Enter, End)
    enum class Traced { Wrong, Found, BoardDone, Backwards }; // Backwards: from its last letter to its first
    struct Cell {
        FIELDS(word, isFound)
        METHODS(letter)
        char letter = 0;
        int word = none; // of this board, in the order in which they are asked
        bool isFound = false;
    };
    static constexpr int none = -1;

    // ---- The boards ----
    // Tells how many words there will be: those that fit.
    int Draw(const Game32Round& round, const std::vector<std::string>& library, int rows, int columns);
    bool NextBoard();                              // false: all words were found
    bool Generate(std::vector<std::string> asked); // lays these by chance; true: there was no room for one of them
    void Set(const std::vector<std::string>& rows, std::vector<std::string> asked); // this board

    const std::string& Word() const { return words.at(asked); } // that is asked now
    std::vector<int> PathOf(int word) const;
    bool AreNeighbors(int a, int b) const;
    static bool HasPicture(char letter);

    // ---- The finger ----
    void Begin(int cell);
    void Enter(int cell); // goes on, or back along the line
    Traced End();

    int rows = 0, columns = 0;
    std::vector<Cell> cells;        // row by row
    std::vector<std::string> words; // of this board
    int asked = 0;                  // their place
    std::vector<int> line;          // the cells that the finger has joined
    std::vector<int> found;         // by the last line, also by a wrong one

private:
    bool Lay(const std::string& word, int number);
    int Free(const std::vector<int>& among) const; // any of them, or none
    std::vector<int> Neighbors(int cell) const;

    std::vector<std::string> pool; // words to come
    std::vector<std::vector<int>> paths;
    int room = 0; // letters of words on a board
};
CHOICES(Game32Controller::Traced, Wrong, Found, BoardDone, Backwards)
