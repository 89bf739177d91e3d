#include "games/framework/SingleGameManager.h"
#include "games/game31/Game31Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <map>

static Json Rows(const char* table) { return *SingleGameManager::GetGameJsonDataByGameId(table, "31"); }

static bool Covers(const Game31CardModel& card, float side, Vec2 at)
{
    const float angle = -card.angle * 3.14159265f / 180, reach = side * card.scale / 2;
    const Vec2 way = at - card.at;
    return std::abs(way.x * std::cos(angle) - way.y * std::sin(angle)) < reach
        && std::abs(way.x * std::sin(angle) + way.y * std::cos(angle)) < reach;
}

TEST(Game31, CardsLieInPairsAndApart)
{
    const Json sizes = Rows("Game31SizeConfig");
    Game31Controller game(sizes, Rows("Game31CardGroupConfig"), Rows("Game31CardConfig"));
    const Rect table { { -490, -635 }, { 490, 635 } };
    for (const Json& size : sizes.Rows())
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE("size " + size["ID"].Text() + ", seed " + std::to_string(seed));
            Random::Seed(uint64_t(seed));
            game.Deal(size.TryGetInt("ID", 0), table);
            ASSERT_EQ(game.cards.size(), size_t(size.TryGetInt("CardCount", 0)));
            std::map<std::string, int> twins;
            for (const Game31CardModel& card : game.cards) {
                ++twins[card.CardName];
                for (const Game31CardModel& other : game.cards)
                    for (const Vec2 part :
                        { Vec2 { 0, 0 }, Vec2 { 0.49f, 0 }, Vec2 { 0, 0.49f }, Vec2 { -0.34f, -0.34f } })
                        ASSERT_FALSE(
                            &card != &other && Covers(other, game.side, card.at + part * (game.side * card.scale)));
            }
            for (const auto& [name, count] : twins)
                ASSERT_EQ(count, 2) << name;
        }
}

TEST(Game31, TwoCardsAreATry)
{
    using enum Game31Controller::Turn;
    Game31Controller game;
    for (const char* name : { "cat", "dog", "cat", "dog" })
        game.cards.push_back({ .CardName = name });
    const std::pair<int, Game31Controller::Turn> taps[] = { { 0, First }, { 0, Nothing }, { 1, Miss }, { 1, First },
        { 2, Miss }, { 2, First }, { 1, KnownMiss }, { 1, First }, { 3, Pair }, { 2, First }, { 0, Pair } };
    for (const auto& [card, turn] : taps)
        EXPECT_EQ(game.OnCardClick(card), turn);
}
