/*
 * Tests rails, switches and schedule without a board: Run moves the trains, and RepSwitchState
 * turns the switches. The first test tries each gate with each house on the maps of the level
 * table, with Travel doing the child's part. The others use a small map and a round written here.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game19/Game19Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

static Json Rows(const char* table) { return *SingleGameManager::GetGameJsonDataByGameId(table, "19"); }

// Sends a train off, turns the switches for it as it comes, and counts the cells to its house.
static int Travel(Game19Controller& rails, int gate, int home)
{
    const Game19Forward out = rails.grids.at(gate).forward;
    Game19Actor train { .home = home, .cell = gate, .forward = out, .out = out };
    int cells = 0;
    // Steps of 0.13 are short enough to see a train in each cell before its middle, where a switch
    // must already be right. On rails that run in a circle the trip ends at 100 cells, and the
    // check of the house fails.
    for (int last = gate; cells < 100 && !rails.Run(train, 0.13f); last = train.cell) {
        cells += train.cell != last;
        for (const int cell : rails.GetUse(Game19Type::SWITCH))
            for (int taps = rails.Taps(cell, { train }); taps > 0; --taps)
                rails.RepSwitchState(cell);
    }
    EXPECT_EQ(train.cell, home);
    return cells;
}

TEST(Game19, EachTrainGetsHomeFromEachGate)
{
    const Json maps = Rows("Game19MapDateConfig");
    for (const Game19Round& round : RowsOf<Game19Round>(Rows("Game19_1PassConfig"))) {
        SCOPED_TRACE("level " + std::to_string(round.roundId));
        const Json* map = MiscUtils::MathJsonByIndex(maps, round.mapID, "MapID");
        ASSERT_TRUE(map);
        Game19Controller rails;
        rails.LoadRound(*map);
        for (const int gate : rails.GetUse(Game19Type::STARTPOINT))
            for (const int home : rails.GetUse(Game19Type::TARGET)) {
                const int cells = Travel(rails, gate, home);
                // Cells times 155 points over the speed gives the seconds of a trip: 10 cells at
                // speed 310 take 5. SendTrains leaves 2 seconds and at least genObjTime[0] between
                // two trains.
                if (round.roundId <= 6) // The next train leaves only when this one is at home.
                    EXPECT_LE(float(cells) * 155 / round.moveSpeed, 2 + round.genObjTime[0]);
                else
                    EXPECT_GE(cells, 5);
            }
    }
}

TEST(Game19, ASwitchDecidesInItsMiddle)
{
    // A gate above a switch, houses to its left and below it
    const auto map = Json::Parse(R"({"StartMap": [{"Dim": "2-3", "Forward": 8}], "TrackMap": [], "EnvMap": [],
        "SwitchMap": [{"Dim": "3-3", "ForwardDic": [{"ForwardID": 1, "Forward": 3}, {"ForwardID": 0, "Forward": 2},
            {"ForwardID": 2, "Forward": 2}]}],
        "TargetMap": [{"Dim": "4-3", "TargetID": "red", "Forward": 7}, {"Dim": "3-2", "TargetID": "blue", "Forward": 7}]})");
    ASSERT_TRUE(map);
    constexpr int gate = 2 * 7 + 3, fork = 3 * 7 + 3, below = 4 * 7 + 3, left = 3 * 7 + 2;
    // A train starts in the middle of its gate, at 0.5. After 0.9 it is at 0.4 in the switch, and
    // the new rail still leads it left; after 1.1 it is at 0.6, past the middle, and goes on down.
    for (const auto& [turnedAfter, house] : { std::pair { 0.9f, left }, std::pair { 1.1f, below } }) {
        Game19Controller rails;
        rails.LoadRound(*map);
        Game19Actor train { .home = left, .cell = gate };
        EXPECT_EQ(rails.Taps(fork, { train }), 1);
        EXPECT_FALSE(rails.Run(train, turnedAfter)); // 1: the middle of the switch
        rails.RepSwitchState(fork);
        EXPECT_TRUE(rails.Run(train, 2));
        EXPECT_EQ(train.cell, house);
        // By ForwardID the states are V, LU, V, and the turn above gave LU. If the repeated V were
        // kept, these two turns would give V and V.
        for (const Game19Forward next : { Game19Forward::V, Game19Forward::LU }) { // The third one is the first again.
            rails.RepSwitchState(fork);
            EXPECT_EQ(rails.grids[fork].forward, next);
        }
    }
}

TEST(Game19, TrainsComeInGroups)
{
    const Game19Round round { .genCnt = 5, .genGroupCnt = 2, .genGroupTime = { 10, 20 }, .genObjTime = { 1, 2 } };
    const std::vector<float> waits = round.GenActorGroup();
    ASSERT_EQ(waits.size(), 5);
    // The waits are random, but a group begins with at least 10 + 1 seconds, and the others wait 2
    // at most.
    for (size_t i = 0; i < waits.size(); ++i)
        EXPECT_EQ(waits[i] > 10, i == 0 || i == 2) << i;
}
