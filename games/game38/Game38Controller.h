#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game38Round { // what a line of tables/levels.txt says of its shelves and its list
    FIELDS(roundId, groupCount, groupNum, goodsCount, allGoods)
    int roundId = 0;
    int groupCount = 0, groupNum = 0; // shelves, and goods on each
    int goodsCount = 0, allGoods = 0; // kinds on the list, and pieces of all of them together
    int Target() const { return 1; }
};

// What stands on the shelves, what is wanted of it, and what lies in the basket. The rules, without a picture or a
// sound. A good is known by its place on the shelves.
class Game38Controller {
public:
    FIELDS(list, wanted, basket, counts, goods)
    METHODS(Draw, Set, Empty, Put, Change, List, Check, Missing, IsEmpty, Places)
    static constexpr int none = -1, mostKinds = 6;
    static constexpr int most = 10; // pieces of one kind that a list asks for: so far it can count
    struct Line {
        FIELDS(good, count, isRight)
        int good = none, count = 0;
        bool isRight = false;
    };

    void Draw(const Game38Round& round, int kinds);
    void Set(std::vector<int> shelves, int good, int count); // a list of one line
    void Empty();

    int Put(int good); // tells its place in the basket, or none when that is full
    void Change(int place, int by);
    std::vector<Line> List() const;    // what is wanted
    std::vector<Line> Check() const;   // what lies in the basket
    std::vector<Line> Missing() const; // what is wanted, and does not lie there at all
    bool IsEmpty() const { return Check().empty(); }
    int Places() const; // of the basket: the shorter the list, the fewer and larger they are

    std::vector<int> goods;  // on the shelves: their numbers among all kinds
    std::vector<int> list;   // of goods, in the order in which they are said
    std::vector<int> wanted; // so many of each on the shelves
    std::vector<int> basket; // what lies in each place
    std::vector<int> counts; // and how many; 0: it is free
};
