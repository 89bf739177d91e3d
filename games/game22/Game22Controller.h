#pragma once
#include "content/Table.h"
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game22Round { // what a line of tables/levels.txt says of its board
    FIELDS(roundId, observeTime, bombNum, mapConfigId, flipCount, flipMode, isRandom, isRefresh)
    int roundId = 0;
    float observeTime = 0; // for which the bombs are seen
    int bombNum = 0;
    int mapConfigId = 0;       // the place of its size in Game22MapSizeConfig, from 1 on
    int flipCount = 0;         // turns of the board
    std::vector<int> flipMode; // as MapFlipType numbers them
    ExactlyOne isRandom;
    ExactlyOne isRefresh; // A path over a bomb is no mistake: it only brings another board.
    int Target() const { return 1; }
};

// Where bombs sleep, and the path that is drawn round them: from neighbour to neighbour, from the start to the end.
// Cells are counted row by row; however the board turns, they keep their numbers.
class Game22Controller {
public:
    FIELDS(mapColumn, mapData, selectItems)
    METHODS(SetMap, Press, Enter, IsNeighbour, IsComplete, BombsOnPath, SafeWay)
    enum Code { Empty, Bomb, Start, End };

    void SetMap(int columns, std::vector<int> data);
    bool Press(int cell); // A path begins, at the start only.
    bool Enter(int cell); // It goes on to a neighbour, or back to where it was; false: it stays as it is.

    bool Is(int cell, Code code) const { return mapData.at(cell) == code; }
    bool IsNeighbour(int cell, int other) const;
    bool IsComplete() const { return !selectItems.empty() && Is(selectItems.back(), End); }
    int BombsOnPath() const;
    std::vector<int> SafeWay() const; // one of the shortest from the start to the end; there may be none

    int mapColumn = 1;
    std::vector<int> mapData;     // a Code for each cell
    std::vector<int> selectItems; // the path
};
