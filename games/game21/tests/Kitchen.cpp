/*
 * Tests the kitchen's rules without a scene. The first test plays the real levels with many seeds,
 * because their menus are drawn at random; the others fix the menus through Kitchen and bring pots
 * to the fire through Cook, then look at status, served menu or chosen pot.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game21/Game21Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <set>

using enum Game47PenStatu;
using Foods = Game21Controller::Foods;

// LoadGame draws menus of its own, so the fixed ones must be set after it. The cooking time of 5
// seconds stays. Each test passes as many menus as pots.
static Game21Controller Kitchen(int pens, std::vector<Foods> menus)
{
    Game21Controller kitchen;
    kitchen.LoadGame(pens, 8, { 2 }, 5);
    kitchen.menus = std::move(menus);
    return kitchen;
}
// What Select and AddFood2Pen answer is ignored, so a test can offer more foods than a pot takes
// and see what was kept.
static void Cook(Game21Controller& kitchen, int pen, const Foods& foods)
{
    kitchen.Select(pen);
    for (const int food : foods)
        kitchen.AddFood2Pen(food);
    kitchen.Light(pen);
}

TEST(Game21, EachLevelHasDifferentDishesAfterEachOther)
{
    for (const Game21Round& round :
        RowsOf<Game21Round>(*SingleGameManager::GetGameJsonDataByGameId("Game21_1PassConfig", "21")))
        for (int seed = 0; seed < 200; ++seed) {
            // The same seed draws the same menus again, so the seed named in a failure is enough
            // to repeat it.
            Random::Seed(uint64_t(seed));
            Game21Controller kitchen;
            kitchen.LoadGame(round.mapSize, round.foodCategory, round.menuIngredients, 5);
            for (int served = 0; served < round.targetNumber; ++served) {
                std::set<std::set<int>> dishes;
                for (const Foods& menu : kitchen.menus) {
                    // A set forgets order and repeats: {1, 2} and {2, 1} are the same dish, and
                    // the second insert below would fail.
                    const std::set<int> dish(menu.begin(), menu.end());
                    // front() and back() serve both forms of menuIngredients: a single number is
                    // its own lower and upper bound.
                    ASSERT_GE(int(dish.size()), round.menuIngredients.front()) << "level " << round.roundId;
                    ASSERT_LE(int(dish.size()), round.menuIngredients.back()) << "level " << round.roundId;
                    ASSERT_TRUE(dishes.insert(dish).second) << "level " << round.roundId << ", seed " << seed;
                }
                // One menu is replaced as if served, and the next turn compares all of them again,
                // the new one included.
                kitchen.RefreshMenu(Random::Below(round.mapSize));
            }
        }
}

TEST(Game21, ADishIsServedInTimeOrBurns)
{
    const struct {
        float seconds; // after lighting
        Game47PenStatu status;
    } cases[] = { { 4.9f, Cooking }, { 5, Done }, { 8, Done }, { 8.2f, Failed }, { 60, Failed } };
    // The cases lie close to the edges: at 4.9 it still cooks, at exactly 5 it is done. The 60
    // come in a single Advance, which must carry the dish through Done to Failed.
    for (const auto [seconds, status] : cases) {
        Game21Controller kitchen = Kitchen(1, { { 3, 4 } });
        Cook(kitchen, 0, { 4, 3 });
        kitchen.Advance(seconds);
        EXPECT_EQ(kitchen.pens[0].CurrentStatu, status) << seconds;
    }
}

TEST(Game21, WhatEqualsAMenuIsRightOnce)
{
    const struct {
        const char* what;
        Foods dish;
        int menu;
    } cases[] = {
        { "in another order", { 2, 1 }, 0 },
        { "a food is missing", { 1 }, Game21Controller::none },
        { "one too many", { 1, 2, 5 }, Game21Controller::none },
        { "a food twice counts once", { 1, 1, 2 }, 0 },
        { "a fifth food does not go in", { 4, 5, 6, 7, 0 }, 1 },
    };
    for (const auto& one : cases) {
        // Both pots hold the same dish. The first takes the menu, so the second must find none,
        // even where the dish was right.
        Game21Controller kitchen = Kitchen(2, { { 1, 2 }, { 4, 5, 6, 7 } });
        Cook(kitchen, 0, one.dish);
        Cook(kitchen, 1, one.dish);
        EXPECT_EQ(kitchen.TakeOut(0), one.menu) << one.what;
        EXPECT_EQ(kitchen.TakeOut(1), Game21Controller::none) << one.what;
    }
}

TEST(Game21, TheNextEmptyPotIsChosen)
{
    Game21Controller kitchen = Kitchen(2, { { 1 }, { 2 } });
    Cook(kitchen, 0, { 1 });
    // Lighting pot 0 moves the choice on to pot 1. When both are lit no pot is chosen and a food
    // is refused, until clearing pot 0 makes it the choice.
    EXPECT_EQ(kitchen.selectPenIndex, 1);
    Cook(kitchen, 1, { 2 });
    EXPECT_EQ(kitchen.selectPenIndex, Game21Controller::none);
    EXPECT_FALSE(kitchen.AddFood2Pen(3));
    kitchen.ClearPen(0);
    EXPECT_EQ(kitchen.selectPenIndex, 0);
}
