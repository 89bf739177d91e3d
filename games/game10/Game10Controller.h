#pragma once
#include "content/Table.h"
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game10Round { // what a line of tables/levels.txt says of its shelves
    FIELDS(roundId, rowCount, mementoCount, interferentCount, rowNeededIndexes, isRememberingLimit, rememberingTime,
        isRefresh)
    int roundId = 0;
    int rowCount = 0;                        // shelves
    int mementoCount = 0;                    // things to remember
    int interferentCount = 0;                // others that come back with them
    std::vector<int> rowNeededIndexes { 0 }; // shelves on which at least one thing stands
    ExactlyOne isRememberingLimit;           // They go after so many seconds;
    int rememberingTime = 0;                 // else when the child wants it.
    ExactlyOne isRefresh;                    // A mistake clears the shelves.
    int Target() const { return 1; }
};

// Which things stand on the shelves, and which wait below. Places are counted from the first shelf on, three on each.
class Game10Controller {
public:
    FIELDS(items, waiting)
    METHODS(GenerateItems, Shuffle, PutBack, TakeOut, Put, ThrowItemBack, IsFree, CanSubmit, IsSolved)
    static constexpr int columns = 3, none = -1;

    struct Item {
        FIELDS(texture, rightPlace, place)
        METHODS(IsMemento, IsRight)
        int texture = 0;
        int rightPlace = none; // none: it is one of the others, and belongs on no shelf
        int place = none;
        bool IsMemento() const { return rightPlace != none; }
        bool IsRight() const { return place == rightPlace; }
    };

    void GenerateItems(const Game10Round& round, int textures); // All that is to be remembered stands in its place.
    void Shuffle();                                             // All things wait below.
    void PutBack();                                             // as at first
    void TakeOut(int item);                                     // It is in the air.
    bool Put(int item, int place);                              // not where another one stands
    void ThrowItemBack(int item);                               // It waits behind the others.

    bool IsFree(int place) const;
    bool CanSubmit() const; // As many stand there as were to be remembered.
    bool IsSolved() const;  // Nothing stands where it doesn't belong.

    std::vector<Item> items;
    std::vector<int> waiting; // in the order in which they lie there

private:
    int Standing() const;
};
