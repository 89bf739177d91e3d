/*
 * Tests the painting rules on a tiny picture of four cells, and the real tables and saved pictures
 * through the model. The tests of saving write preferences under a user of their own, and build a
 * new model for each question so that the answer comes from what was stored.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game33/Game33Model.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include <gtest/gtest.h>

static Json Pictures() { return *SingleGameManager::GetGameJsonDataByGameId("Game33MapDataConfig", "33"); }

static Game33ItemModel TwoAreas() // AABB
{
    return { 1, 1, 4, { 1, 1, 1, 1 }, { "AAAAAA", "AAAAAA", "BBBBBB", "BBBBBB" } };
}

TEST(Game33, AStrokeStaysInTheAreaWhereItBegan)
{
    Game33Painting painting;
    painting.Show(TwoAreas(), TwoAreas());
    painting.Begin(0, "111111");
    EXPECT_TRUE(painting.Paint(1));
    EXPECT_FALSE(painting.Paint(1)) << "the same cell again";
    // Cell 2 began as BBBBBB, but the stroke began on AAAAAA.
    EXPECT_FALSE(painting.Paint(2));
    EXPECT_TRUE(painting.IsAreaDone(0));
    EXPECT_FALSE(painting.IsDone());

    // Opened again with both areas painted alike, they are still two.
    Game33ItemModel alike = TwoAreas();
    alike.itemType.assign(4, "111111");
    painting.Show(alike, TwoAreas());
    // All four cells are 111111 now, yet cells 2 and 3 share their first colour and cell 1 does
    // not.
    painting.Begin(3, "222222");
    EXPECT_TRUE(painting.Paint(2));
    EXPECT_FALSE(painting.Paint(1));
}

TEST(Game33, UndoingGivesBackWhatLayBelow)
{
    Game33Painting painting;
    painting.Show(TwoAreas(), TwoAreas());
    painting.Begin(0, "111111");
    painting.End(false);
    painting.Begin(1, "222222");
    painting.Paint(0);
    painting.End(false);
    painting.Undo();
    // Cell 0 falls back to the first step's 111111. No remaining step holds cell 1, so it gets the
    // colour from below all steps.
    EXPECT_EQ(painting.Picture().itemType, (std::vector<std::string> { "111111", "AAAAAA", "BBBBBB", "BBBBBB" }));
    painting.Undo();
    painting.Undo(); // one more than there were
    EXPECT_EQ(painting.Picture().itemType, TwoAreas().itemType);

    painting.Begin(2, "333333");
    // Without End the stroke never became a step, so Drop gives the cell its first colour and
    // there is nothing to undo.
    painting.Drop();
    EXPECT_TRUE(painting.IsWaiting(2));
    EXPECT_EQ(painting.Steps(), 0);
}

TEST(Game33, EachPictureHasWhatTheMainPageAndTheListsCountOn)
{
    const Game33Model model(Pictures());
    ASSERT_EQ(model.Count(), 49);
    for (int i = 0; i < model.Count(); ++i) {
        const Game33ItemModel& picture = model.AtFirst(i);
        EXPECT_EQ(picture.mapDateId, i + 1);
        EXPECT_EQ(picture.isShow.size(), size_t(picture.Count()));
        EXPECT_EQ(picture.itemType.size(), size_t(picture.Count()));
        // A white cell marked as shown would fail here, because IsShown also looks at the colour.
        for (int cell = 0; cell < picture.Count(); ++cell)
            EXPECT_EQ(picture.IsShown(cell), picture.isShow[cell] != 0);
    }
}

TEST(Game33, SavedPicturesComeBackAndDamagedOnesBeginAnew)
{
    // The user must be set before the first model is made: the keys read below begin with this
    // name.
    Session::userId = "Game33Tests";
    Game33ItemModel painted = Game33Model(Pictures()).AsLeft(2);
    painted.itemType[40] = "E8584F";
    // Saving twice shows that the list of painted pictures names each one once: [2] and not [2,2].
    for (int times = 0; times < 2; ++times)
        Game33Model(Pictures()).Save(2, painted);
    EXPECT_EQ(Game33Model(Pictures()).AsLeft(2).itemType, painted.itemType);
    EXPECT_EQ(Game33Model(Pictures()).LastIndex(), 2);
    EXPECT_EQ(Preferences::GetText("Game33TestsAllDrawImg"), "[2]");

    // With 49 pictures the last index is 48, so 49 is just outside and the model starts at 0.
    Preferences::SetInt("Game33TestsGame33Index", 49);
    EXPECT_EQ(Game33Model(Pictures()).LastIndex(), 0);
    // A text that breaks off is no valid JSON; the picture then counts as not painted.
    Preferences::SetText("Game33TestsGame33MapData", "[{");
    EXPECT_FALSE(Game33Model(Pictures()).IsPainted(2));
}

TEST(Game33, WhatCannotBePaintedIsRefused)
{
    // The sound rows show what is tolerated: no colour in a hidden cell, and small letters. The
    // others fail for a # before the digits, a plain comma between shades, and a missing Circle.
    constexpr struct {
        const char *table, *rows;
        bool isSound;
    } cases[] = {
        { "Game33MapDataConfig", "[]", false },
        { "Game33MapDataConfig", R"([{"row": 1, "rank": 2, "isShow": [1, 0], "itemType": ["FF0000", ""]}])", true },
        { "Game33MapDataConfig", R"([{"row": 1, "rank": 1, "isShow": [1], "itemType": ["#FF0000"]}])", false },
        { "Game33Colors", R"([{"Circle": "e56a9b", "Square": "FFE9F0，FFD3E1"}])", true },
        { "Game33Colors", R"([{"Circle": "E56A9B", "Square": "FFE9F0,FFD3E1"}])", false },
        { "Game33Colors", R"([{"Square": "FFE9F0"}])", false },
    };
    for (const auto& [table, rows, isSound] : cases)
        EXPECT_EQ(Table::Find(table)->IsSound(*Json::Parse(rows), table, nullptr), isSound) << rows;
}
