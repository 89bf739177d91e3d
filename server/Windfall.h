#pragma once
#include <vector>

namespace server {
struct Call;

// What a child may have in a script without having earned it.
struct Windfall {
    int coins = 0, luckyCoins = 0;
    std::vector<int> items;
    int days = 0; // of training: one a day, the last one yesterday
};
void Give(Call& call, const Windfall& windfall);
}
