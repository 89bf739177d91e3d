#include "games/framework/SingleGameManager.h"
#include "games/game9/Game9Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

TEST(Game9, WhatIsMarkedAsRightIsWhatTheHintAsksForAndBothKindsCome)
{
    for (const Game9Round& round :
        RowsOf<Game9Round>(*SingleGameManager::GetGameJsonDataByGameId("Game9_1PassConfig", "9"))) {
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            Game9Controller controller;
            controller.Begin(round);
            int right = 0, wrong = 0;
            for (int i = 0; i < 40; ++i) {
                int lastRow = -1;
                const std::vector<Game9Controller::Card> column = controller.Column();
                ASSERT_GE(int(column.size()), round.minCardCountAllowedPerColumn);
                for (const Game9Controller::Card& card : column) {
                    ASSERT_GT(card.row, std::exchange(lastRow, card.row));
                    ASSERT_LT(card.row, round.rowCount);
                    ASSERT_EQ(card.isAnswer, controller.Wanted().Fits(card.model)) << "level " << round.roundId;
                    ++(card.isAnswer ? right : wrong);
                }
            }
            ASSERT_GE(right, round.targetNumber) << "level " << round.roundId << ", seed " << seed;
            ASSERT_GT(wrong, 0) << "level " << round.roundId << ", seed " << seed;
        }
    }
}

TEST(Game9, ARoundWithoutWrongOrRightCardsGoesOnWithTheOthers)
{
    Game9Controller controller;
    controller.Begin({ .textureCount = 1, .correctProbability = 0, .correctType = 4 });
    EXPECT_TRUE(controller.Column().at(0).isAnswer);
    controller.Begin({ .correctProbability = 1 }, { .fore = Game9Controller::fores });
    EXPECT_FALSE(controller.Column().at(0).isAnswer);
}
