/*
 * Tests the rules of the ring game without its board: random starting positions are played to the
 * end with the moves that the rules themselves propose, and single moves are checked on a position
 * set by hand.
 */
#include "games/game20/Game20Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

TEST(Game20, EachTowerCanBeBuilt)
{
    for (int rings = 2; rings <= 6; ++rings)
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            Game20Controller rules;
            rules.GenerateRings(rings);
            // At worst all rings but the largest have to move: 6 rings need at most 31 moves, and
            // the check below wants at least 11.
            const int most = (1 << (rings - 1)) - 1, moves = rules.MovesLeft();
            ASSERT_GE(moves * 3, most) << rings << " rings, seed " << seed;
            ASSERT_LE(moves, most) << rings << " rings, seed " << seed;
            for (int i = 0; i < moves; ++i) {
                // The tower must not be complete any earlier, or MovesLeft() would have counted
                // too many.
                ASSERT_FALSE(rules.AllRingsOnOneRod());
                const Game20Controller::Move next = rules.Next();
                ASSERT_TRUE(rules.MoveRing(next.from, next.to)) << rings << " rings, seed " << seed;
            }
            ASSERT_TRUE(rules.AllRingsOnOneRod());
        }
}

TEST(Game20, ALargerRingNeverLiesOnASmallerOne)
{
    Game20Controller rules;
    // The last number of a rod is its top ring: 4 may not go onto 3, but 3 may go onto 4.
    rules.rods = { { { 5, 3 }, { 4 }, {} } };
    EXPECT_FALSE(rules.MoveRing(1, 0));
    EXPECT_FALSE(rules.MoveRing(2, 0)); // There is none.
    EXPECT_TRUE(rules.MoveRing(0, 1));
    EXPECT_TRUE(rules.MoveRing(0, 2));
    EXPECT_EQ(rules.rods[1], (std::vector { 4, 3 }));
}
