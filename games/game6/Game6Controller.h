#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game6Round { // what a line of tables/levels.txt says of its board
    FIELDS(roundId, targetMin, targetMax, formTargetCount, interfereCount, mapConfigId, targetNumber, isRefresh)
    int roundId = 0;
    int targetMin = 0, targetMax = 0; // The flower's number is above the first and at most the second.
    int formTargetCount = 0;          // It is split into so many numbers; 1: it is only to be found.
    int interfereCount = 0;           // so many others beside them
    int mapConfigId = 0, targetNumber = 0;
    bool isRefresh = false; // After a mistake the same numbers stay.
    int Target() const { return targetNumber; }
};

// Which numbers there are, and what they add up to.
class Game6Controller {
public:
    FIELDS(currentTargetNum, numberSum, isSingle, formNumGroup)
    METHODS(NewPuzzle, Choose, GiveBack, Fewest)
    enum class Sum { Open, Right, Wrong };

    void NewPuzzle(const Game6Round& round);
    Sum Choose(int number);
    void GiveBack();
    // As few of these numbers as make up the sum, by their places; none when they can't.
    static std::vector<int> Fewest(const std::vector<int>& numbers, int sum);

    int currentTargetNum = 0, numberSum = 0;
    bool isSingle = false;         // The number itself is there: any other is wrong at once.
    std::vector<int> formNumGroup; // those that make up the target, then the others

private:
    std::vector<int> GetNumGroup(int count) const;
    int GetInterfereNum(const Game6Round& round) const;
    void Draw(const Game6Round& round);
};
CHOICES(Game6Controller::Sum, Open, Right, Wrong)
