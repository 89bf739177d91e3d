#include "games/framework/SingleGameManager.h"
#include "games/game23/Game23Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

using Rules = Game23Controller;

// Takes the star to its place, when another one stands there after that one.
static void Bring(Rules& rules, int star, int depth = 0)
{
    const int place = rules.model[star], other = rules.StarOn(place);
    if (other == star)
        return;
    if (other != Rules::none && depth < int(rules.model.size()))
        Bring(rules, other, depth + 1);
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
            rules.Scatter(seed % 3);
            ASSERT_FALSE(rules.IsSame()) << rules.name;
            const Rules::Places begin = rules.Stars();
            for (int star = 0; star < int(rules.model.size()); ++star)
                Bring(rules, star);
            for (int star = 0; star < int(rules.model.size()); ++star)
                Bring(rules, star);
            ASSERT_TRUE(rules.IsSame()) << rules.name << ", seed " << seed;
            while (rules.Undo()) { }
            ASSERT_EQ(rules.Stars(), begin) << rules.name;
        }
}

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
    rules.Move(1, 0);
    EXPECT_FALSE(rules.IsSame());
    rules.Move(0, middle);
    rules.Move(1, left); // The outer star is now in the middle: there and back again.
    EXPECT_TRUE(rules.IsSame());
}

TEST(Game23, AFigureThatCannotBeIsRefused)
{
    for (const char* stars :
        { R"({"Dim": "1-0", "IsTarget": "1", "Connection": null})",
            R"({"Dim": "1-0", "IsTarget": "1", "Connection": ["1-1"]}, {"Dim": "1-2", "IsTarget": "1", "Connection": null})",
            R"({"Dim": "1-0", "IsTarget": "1", "Connection": null}, {"Dim": "7-7", "IsTarget": "1", "Connection": null})" })
        EXPECT_THROW(Rules { Row(stars) }, std::runtime_error) << stars;
}
