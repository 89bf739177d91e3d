#pragma once
#include "stage/Fields.h"
#include "stage/Sprite.h"
#include <string>
#include <vector>

// A prize of the draws, a row of "PrizeList"
struct PrizeHistory {
    FIELDS(ItemID, PicID, LangageID, Num, Type, GiftId)
    std::string ItemID, PicID, LangageID;
    int Num = 0, Type = 0;
    int GiftId = 0; // what it is to wear; 0: coins

    static constexpr int special = 4; // the Type of what is shown larger
    Sprite Picture() const;
    std::string Name() const;

    static std::vector<PrizeHistory> All();
    static const PrizeHistory* Find(const std::vector<PrizeHistory>& all, std::string_view itemId);
};
