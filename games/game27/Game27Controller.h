#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"

struct Game27Round {
    FIELDS(roundId, rowCount, moveTime, correctProbability, targetNumber, stunTime)
    int roundId = 0, rowCount = 0;
    float moveTime = 0;           // how fast the belts run, in points a second
    float correctProbability = 0; // that a column which comes in brings a part
    int targetNumber = 0;         // robots
    float stunTime = 0;           // The belts stand still for so long after a mistake.
    int Target() const { return targetNumber; }
};

// Robots wait for their parts, one after the other. Columns of places ride by, and some bring a part of the robot whose
// turn it is. Each of its parts is with a column, in the robot, or waits to be offered.
class Game27Controller {
public:
    FIELDS(columns, TargetRobots, progressIndex, round, kinds, taken, isEndless, pool)
    METHODS(Init, SelectSprite, DownClick, Give, IsWhole, TakeOutRobot)
    static constexpr int none = -1, parts = 4; // of a robot

    struct Column {
        FIELDS(row, part)
        int row = none, part = none; // where the part rides, and which one it is
    };

    // isEndless: There is always one more robot.
    void Init(const Game27Round& round, int columns, int kinds, bool isEndless);
    void SelectSprite(int column);      // It comes in anew.
    int DownClick(int column, int row); // the part that was taken; none: The place is bare.
    bool Give(int part);                // to the robot, wherever it was; false: That has it.
    bool IsWhole() const { return taken == parts; }
    void TakeOutRobot(); // the next one's turn, if there is one

    std::vector<Column> columns;
    std::vector<int> TargetRobots; // the kind of each
    int progressIndex = 0;         // whose turn it is

private:
    Game27Round round;
    int kinds = 0, taken = 0;
    bool isEndless = false;
    std::vector<int> pool;
};
