/*
 * Tests the rules of the star figures without drawing a board: scattering, moving and undoing,
 * comparing figures by their lines, refusing impossible levels, and editing stars and lines. One
 * test plays the figures of the level table; the others use small rows written here. Where chance
 * plays a part, Random is seeded first, so a failure comes again with the same seed.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game23/Game23Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

using Rules = Game23Controller;

// Takes the star to its place, when another one stands there after that one.
static void Bring(Rules& rules, int star, int depth = 0)
{
    const int place = rules.model.stars[star], other = rules.StarOn(place);
    if (other == star)
        return;
    // The star in the way goes home first. Two stars on each other's dots would call each other
    // without end, so the depth stops at the number of stars.
    if (other != Rules::none && depth < int(rules.model.stars.size()))
        Bring(rules, other, depth + 1);
    // Whoever still stands there is parked on the first free dot: Move refuses a taken one, and
    // the loop tries the next.
    for (int free = 0; rules.StarOn(place) != Rules::none && free < int(rules.cells.size()); ++free)
        rules.Move(rules.StarOn(place), free);
    rules.Move(star, place);
}

TEST(Game23, EachFigureIsScatteredAndCanBeBroughtBack)
{
    const Json figures = *SingleGameManager::GetGameJsonDataByGameId("Game23MapDataConfig", "23");
    for (const Json& row : figures.Rows())
        for (int seed = 0; seed < 200; ++seed) {
            Random::Seed(uint64_t(seed));
            Rules rules(row);
            // Gives 0, 1 and 2 in turn, where 0 scatters all stars.
            rules.Scatter(seed % 3);
            ASSERT_FALSE(rules.IsSame()) << rules.name;
            const Rules::Places begin = rules.Stars();
            for (int star = 0; star < int(rules.model.stars.size()); ++star)
                Bring(rules, star);
            // Making room can park other stars, so a second pass follows; a star already at home
            // is left alone.
            for (int star = 0; star < int(rules.model.stars.size()); ++star)
                Bring(rules, star);
            ASSERT_TRUE(rules.IsSame()) << rules.name << ", seed " << seed;
            // Undo returns false once nothing is left to take back. The scattering itself must not
            // be undone, so the way ends at begin.
            while (rules.Undo()) { }
            ASSERT_EQ(rules.Stars(), begin) << rules.name;
        }
}

// Builds a level of size 3 whose answer and starting figure are the same stars.
static Json Row(const char* stars)
{
    const std::string text =
        std::string(R"({"MapData": {"Dim": 3, "AnswerChecker": [)") + stars + R"(], "Checker": [)" + stars + "]}}";
    return *Json::Parse(text);
}

TEST(Game23, TheSameLinesAreRightWhateverStarsLieAlongThem)
{
    Rules rules(Row(R"({"Dim": "1-0", "IsTarget": "1", "Connection": ["1-1"]},
        {"Dim": "1-1", "IsTarget": "1", "Connection": ["1-0", "1-2"]},
        {"Dim": "1-2", "IsTarget": "1", "Connection": ["1-1"]})"));
    ASSERT_TRUE(rules.IsSame());
    EXPECT_EQ(rules.DirectionCount(), 2);
    const int left = rules.Stars()[0], middle = rules.Stars()[1];
    EXPECT_FALSE(rules.Move(0, middle)); // taken
    // Star 1 is parked on dot 0 to free the middle for star 0.
    rules.Move(1, 0);
    EXPECT_FALSE(rules.IsSame());
    // Star 0 goes to 1-1 and star 1 to 1-0, while star 2 stays on 1-2. The joins then run 1-1 to
    // 1-0 and 1-0 to 1-2, which cover the same stretch as before.
    rules.Move(0, middle);
    rules.Move(1, left); // The outer star is now in the middle: there and back again.
    EXPECT_TRUE(rules.IsSame());
}

TEST(Game23, AFigureThatCannotBeIsRefused)
{
    // A star without a line, a line to a dot where no star is, and a star on a dot beyond the
    // board.
    for (const char* stars :
        { R"({"Dim": "1-0", "IsTarget": "1", "Connection": null})",
            R"({"Dim": "1-0", "IsTarget": "1", "Connection": ["1-1"]}, {"Dim": "1-2", "IsTarget": "1", "Connection": null})",
            R"({"Dim": "1-0", "IsTarget": "1", "Connection": null}, {"Dim": "7-7", "IsTarget": "1", "Connection": null})" })
        EXPECT_THROW(Rules { Row(stars) }, std::runtime_error) << stars;
}

TEST(Game23, AHoneycombHasItsLongestRowInTheMiddle)
{
    // Rows get one dot shorter away from the middle: 5 gives 3 + 4 + 5 + 4 + 3 = 19, and 4 gives 3
    // + 4 + 3 = 10.
    for (const auto& [dim, dots] :
        std::initializer_list<std::pair<int, int>> { { 1, 1 }, { 2, 2 }, { 3, 7 }, { 4, 10 }, { 5, 19 } })
        EXPECT_EQ(Rules(dim).cells.size(), size_t(dots)) << dim;
}

TEST(Game23, StarsBeginOnTheDotsThatTheLevelNames)
{
    Rules rules(*Json::Parse(R"({"MapData": {"Dim": 3,
        "AnswerChecker": [{"Dim": "1-0", "IsTarget": "1", "Connection": ["1-1"]},
            {"Dim": "1-1", "IsTarget": "1", "Connection": ["1-2"]}, {"Dim": "1-2", "IsTarget": "1", "Connection": null}],
        "Checker": [{"Dim": "0-0", "IsTarget": "1", "Connection": ["0-1"]},
            {"Dim": "0-1", "IsTarget": "1", "Connection": ["0-0"]}, {"Dim": "2-1", "IsTarget": "0", "Connection": null}]}})"));
    for (int seed = 0; seed < 20; ++seed) {
        Random::Seed(uint64_t(seed));
        rules.Scatter(0);
        for (const int place : rules.Stars())
            EXPECT_TRUE(rules.cells[place] == (Rules::Cell { 0, 0 }) || rules.cells[place] == (Rules::Cell { 0, 1 })
                || rules.cells[place] == (Rules::Cell { 2, 1 }));
    }
    // The starting figure has one join where the answer has two. With its ends on 1-0 and 1-2 it
    // passes over 1-1 and covers both.
    rules.Now().stars = { rules.PlaceOf("1-0"), rules.PlaceOf("1-2") };
    EXPECT_TRUE(rules.IsSame()) << "one long line looks like two short ones";
}

TEST(Game23, AFigureLosesAndGainsStarsAndLines)
{
    using Joins = std::vector<std::pair<int, int>>;
    // Stars hold dots, while joins hold indexes into stars; so the joins must be renumbered when a
    // star goes.
    const Game23Figure path { { 10, 11, 12, 13 }, { { 0, 1 }, { 1, 2 }, { 2, 3 } } };
    Game23Figure figure = path;
    // Star 0 loses its only line and goes too; the joins 1-2 and 2-3 become 0-1 and 1-2.
    figure.RemoveLine(0, 1);
    EXPECT_EQ(figure.stars, (std::vector { 11, 12, 13 }));
    EXPECT_EQ(figure.joins, (Joins { { 0, 1 }, { 1, 2 } }));
    figure.Dissolve(figure.SplitLine(0, 1));
    EXPECT_EQ(figure.stars, (std::vector { 11, 12, 13 }));
    EXPECT_EQ(figure.JoinedTo(0), (std::vector { 1 }));
    figure.RemoveStar(1);
    EXPECT_TRUE(figure.stars.empty() && figure.joins.empty()) << "its neighbours had no other line";

    for (int seed = 0; seed < 50; ++seed) {
        Random::Seed(uint64_t(seed));
        figure = path;
        // The result is how many of the wanted changes could not be made: four stars have 4 × 3 /
        // 2 = 6 pairs, three are joined already, so 3 of 5 lines are added and 2 remain.
        EXPECT_EQ(figure.Thicken(5), 2) << "six lines are all that four stars can have";
        EXPECT_EQ(figure.Thin(1), 1) << "nothing can go where all are joined";
        for (const Game23Figure& open :
            { path, Game23Figure { path.stars, { { 0, 1 }, { 1, 2 }, { 2, 3 }, { 0, 3 } } } }) {
            figure = open;
            // One of four changes is made, from four stars down to three, and 3 remain.
            EXPECT_EQ(figure.Thin(4), 3) << "a triangle stays";
            EXPECT_EQ(figure.stars.size(), 3u);
            EXPECT_EQ(figure.joins.size(), 3u);
        }
    }
}
