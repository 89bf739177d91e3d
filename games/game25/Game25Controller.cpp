/*
 * Deals money, keeps the sum of the chosen pieces and finds the next piece towards the price. Deal
 * draws the price from the pieces themselves and hands both to Place, which sorts them and clears
 * the choice; Toggle and Next then go by the index in that order.
 */
#include "games/game25/Game25Controller.h"
#include "stage/HotFix.h"
#include "utils/Linq.h"
#include <algorithm>
#include <numeric>

static const std::vector<int> coins { 10, 50 }, notes { 100, 500, 1000, 2000, 5000 };

void Game25Controller::Deal(const Game25Round& round)
{
    HOTFIX(round);
    std::vector<int> pool = notes;
    if (round.isFractional)
        pool.insert(pool.end(), coins.begin(), coins.end());

    constexpr int patience = 10000; // draws: no price may lie in that range
    std::vector<int> money;
    int price = 0;
    // The first draw is always made; when 10000 draws miss the range, the last one stands with its
    // price outside it.
    for (int draw = 0; draw == 0 || (draw < patience && (price < round.minPrice || price > round.maxPrice)); ++draw) {
        money.clear();
        // With fitCount 3 and fitDecimal 1, the first piece is a coin and two come from the pool.
        for (int i = 0; i < std::max(round.fitCount, round.fitDecimal); ++i)
            money.push_back(Linq::Random(i < round.fitDecimal ? coins : pool));
        price = std::accumulate(money.begin(), money.end(), 0);
    }
    for (int i = 0; i < round.interferentCount; ++i)
        money.push_back(Linq::Random(pool));
    Place(price, std::move(money));
}

void Game25Controller::Place(int price, std::vector<int> money)
{
    HOTFIX(price, money);
    TargetPrice = price;
    FaceValues = std::move(money);
    std::ranges::sort(FaceValues, std::greater());
    // Selected takes its size from FaceValues, so GiveBack comes last.
    GiveBack();
}

void Game25Controller::Toggle(int piece)
{
    HOTFIX(piece);
    // at() throws for an index out of range before anything has changed.
    const bool isTaken = !Selected.at(piece);
    Selected[piece] = isTaken;
    CurrentPrice += isTaken ? FaceValues[piece] : -FaceValues[piece];
}

void Game25Controller::GiveBack()
{
    HOTFIX();
    CurrentPrice = 0;
    Selected.assign(FaceValues.size(), false);
}

int Game25Controller::Next() const
{
    HOTFIX();
    const int count = int(FaceValues.size());
    int best = 0, fewest = count + 1; // Each bit is a piece that changes sides.
    // Tries each set of changes, 512 for nine pieces. With 1000, 500, 100, 100, both hundreds
    // taken and a price of 600, mask 6 wins: 200 + 500 - 100. Mask 0 wins if the sum fits already,
    // and best also stays 0 if no set makes the price; both end in none.
    for (int changes = 0; changes < 1 << count; ++changes) {
        int sum = CurrentPrice, changed = 0;
        for (int i = 0; i < count; ++i)
            if (changes >> i & 1) {
                sum += Selected[i] ? -FaceValues[i] : FaceValues[i];
                ++changed;
            }
        if (sum == TargetPrice && changed < fewest) {
            best = changes;
            fewest = changed;
        }
    }
    for (const bool isBack : { true, false }) // What is too much goes back first.
        for (int i = 0; i < count; ++i)
            if (best >> i & 1 && Selected[i] == isBack)
                return i;
    return none;
}

// For modules
struct Game25MoneyValueExtension {
    static bool IsCoinValue(int fen) { return std::ranges::count(coins, fen) > 0; }
    static bool IsPaperValue(int fen) { return std::ranges::count(notes, fen) > 0; }
    static bool IsValid(int fen) { return IsCoinValue(fen) || IsPaperValue(fen); }
};
CALLS(
    Game25MoneyValueExtension::IsValid, Game25MoneyValueExtension::IsCoinValue, Game25MoneyValueExtension::IsPaperValue)
