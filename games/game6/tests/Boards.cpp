#include "games/framework/SingleGameManager.h"
#include "games/game6/Game6Node.h"
#include "stage/Random.h"
#include <algorithm>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <numeric>
#include <set>

using Sum = Game6Controller::Sum;

TEST(Game6, TheNumbersOfEachLevelMakeUpTheFlowers)
{
    for (const Game6Round& round :
        RowsOf<Game6Round>(*SingleGameManager::GetGameJsonDataByGameId("Game6_1PassConfig", "6"))) {
        std::set<int> targets;
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE(fmt::format("level {}, seed {}", round.roundId, seed));
            Random::Seed(uint64_t(seed));
            Game6Controller puzzle;
            puzzle.NewPuzzle(round);
            targets.insert(puzzle.currentTargetNum);
            ASSERT_EQ(std::ssize(puzzle.formNumGroup), round.formTargetCount + round.interfereCount);
            ASSERT_GE(std::ranges::min(puzzle.formNumGroup), 1);
            ASSERT_EQ(std::ssize(Game6Controller::Fewest(puzzle.formNumGroup, puzzle.currentTargetNum)),
                round.formTargetCount);
            ASSERT_LE(std::ranges::max(puzzle.formNumGroup), round.targetMax);
            for (int i = 1; i < round.formTargetCount; ++i)
                ASSERT_EQ(puzzle.Choose(puzzle.formNumGroup[i]), Sum::Open);
            ASSERT_EQ(puzzle.Choose(puzzle.formNumGroup[0]), Sum::Right);
        }
        EXPECT_EQ(*targets.begin(), round.targetMin + 1);
        EXPECT_EQ(*targets.rbegin(), round.targetMax);
    }
}

TEST(Game6, AnythingButTheNumberItselfIsWrongAtOnceWhenNothingIsAdded)
{
    Game6Controller puzzle;
    puzzle.NewPuzzle({ .targetMin = 3, .targetMax = 4, .formTargetCount = 1 });
    EXPECT_EQ(puzzle.Choose(1), Sum::Wrong);
    puzzle.GiveBack();
    EXPECT_EQ(puzzle.Choose(4), Sum::Right);

    puzzle.NewPuzzle({ .targetMin = 7, .targetMax = 8, .formTargetCount = 2 });
    EXPECT_EQ(puzzle.Choose(6), Sum::Open);
    EXPECT_EQ(puzzle.Choose(6), Sum::Wrong);
    puzzle.GiveBack();
    EXPECT_EQ(puzzle.Choose(5), Sum::Open);
    EXPECT_EQ(puzzle.Choose(3), Sum::Right);
}

TEST(Game6, WhatCannotBeSplitFairlyIsSplitAllTheSame)
{
    Game6Controller puzzle;
    puzzle.NewPuzzle({ .targetMin = 14, .targetMax = 15, .formTargetCount = 5, .interfereCount = 30 });
    EXPECT_EQ(std::accumulate(puzzle.formNumGroup.begin(), puzzle.formNumGroup.begin() + 5, 0), 15);
    EXPECT_GE(std::ranges::min(puzzle.formNumGroup), 1);
}
