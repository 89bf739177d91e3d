#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game25Round { // prices in fen: 100 are a yuan
    FIELDS(roundId, minPrice, maxPrice, fitCount, fitDecimal, interferentCount, isFractional, refreshType)
    int roundId = 0;
    int minPrice = 0, maxPrice = 0;
    int fitCount = 0;          // so many pieces make the price,
    int fitDecimal = 0;        // so many of them coins
    int interferentCount = 0;  // further pieces
    bool isFractional = false; // All pieces may be coins.
    bool refreshType = false;  // After too much money another article comes.
    int Target() const { return 1; }
};

// Money on the table, and the price that it shall make. Pieces are counted from 0.
class Game25Controller {
public:
    FIELDS(TargetPrice, CurrentPrice, FaceValues)
    METHODS(Deal, Place, Toggle, GiveBack, Next)
    STATE(Selected)
    static constexpr int none = -1;

    void Deal(const Game25Round& round);
    void Place(int price, std::vector<int> money);
    void Toggle(int piece); // takes it, or gives it back
    void GiveBack();        // all
    int Next() const;       // a piece to take, or to give back, on the way to the price; none: it is paid

    int TargetPrice = 0, CurrentPrice = 0;
    std::vector<int> FaceValues; // the largest first
    std::vector<bool> Selected;
};
