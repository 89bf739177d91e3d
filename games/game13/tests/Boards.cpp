/*
 * Deals a thousand boards for each level of the table and checks them: the right number of stars,
 * no two behind the same friend, and twins only on a full board of 16 cards.
 */
#include "games/framework/GameMap.h"
#include "games/framework/SingleGameManager.h"
#include "games/game13/Game13Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <set>

TEST(Game13, StarsAreBehindDifferentFriendsInEachLevel)
{
    const GameMap map(MapSizeTable(13), 1080);
    for (const Game13Round& round :
        RowsOf<Game13Round>(*SingleGameManager::GetGameJsonDataByGameId("Game13_1PassConfig", "13"))) {
        const GameMapModel& size = map.GetTargetMapData(round.mapConfigId);
        ASSERT_EQ(size.mapRow, size.mapColumn) << "It turns by a quarter.";
        for (int seed = 0; seed < 1000; ++seed) {
            // The seed is the loop's number, so a failure can be dealt again from its message.
            Random::Seed(uint64_t(seed));
            // A multiset keeps duplicates; in a set no count could exceed 1.
            std::multiset<int> all, withStar;
            for (const auto& card : Game13Controller::Deal(size.mapRow * size.mapColumn, round.targetCount)) {
                all.insert(card.icon);
                if (card.isTarget)
                    withStar.insert(card.icon);
            }
            ASSERT_EQ(withStar.size(), size_t(round.targetCount));
            for (const int icon : withStar) {
                ASSERT_EQ(withStar.count(icon), 1) << "level " << round.roundId << ", seed " << seed;
                // Sixteen cards show each of 8 friends twice. With 9 cards and 3 stars the ninth
                // takes place (8 + 3) % 8 = 3, the first friend without a star.
                ASSERT_EQ(all.count(icon), all.size() == 16 ? 2 : 1) << "level " << round.roundId << ", seed " << seed;
            }
        }
    }
}
