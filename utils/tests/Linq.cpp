#include "utils/Linq.h"
#include <gmock/gmock.h>
#include <list>
#include <map>

using testing::ElementsAre;
using Row = std::vector<int>;

static int Pair(int a, int b) { return 10 * a + b; }

TEST(Linq, RandomOnesAreEven)
{
    constexpr int draws = 100'000;
    const Row cards { 0, 1, 2, 3 };
    std::map<Row, int> orders;
    std::map<int, int> picks, hands;
    Random::Seed(1);
    for (int i = 0; i < draws; ++i) {
        ++orders[Linq::Shuffle(cards)];
        ++picks[Linq::Random(cards)];
        for (const int card : Linq::TakeRandom(cards, 2))
            ++hands[card];
    }
    // Five times the standard deviation: a fair draw stays within it.
    const auto expectEven = [](const auto& counts, std::size_t kinds, double expected) {
        EXPECT_EQ(counts.size(), kinds);
        for (const auto& [kind, count] : counts)
            EXPECT_NEAR(count, expected, 5 * std::sqrt(expected));
    };
    expectEven(orders, 24, draws / 24.);
    expectEven(picks, 4, draws / 4.);
    expectEven(hands, 4, draws / 2.);
}

TEST(Linq, DrawsOnlyWhatIsThere)
{
    const Row cards { 1, 2, 3, 4 };
    const auto isLarge = [](int card) { return card > 3; };
    EXPECT_EQ(Linq::Random(cards, isLarge), 4);
    EXPECT_THAT(Linq::TakeRandom(cards, 1, isLarge), ElementsAre(4));
    EXPECT_EQ(Linq::RandomOrDefault(Row()), 0);
    EXPECT_TRUE(Linq::TakeRandom(Row(), 0).empty());
    EXPECT_THROW(Linq::Random(Row()), std::logic_error);
    EXPECT_THROW(Linq::TakeRandom(cards, 5), std::logic_error);
    EXPECT_THROW(Linq::TakeRandom(cards, -1), std::out_of_range);
}

TEST(Linq, FindsOne)
{
    struct Card {
        int value, place;
    };
    const std::vector<Card> cards { { 1, 0 }, { 3, 1 }, { 3, 2 }, { 2, 3 } };
    EXPECT_EQ(Linq::Most(cards, [](Card a, Card b) { return a.value > b.value; }).place, 1);
    EXPECT_EQ(Linq::Most(cards, [](Card a, Card b) { return a.value >= b.value; }).place, 2);
    EXPECT_THROW(Linq::Most(Row(), std::greater()), std::logic_error);

    const std::string text = "aba";
    EXPECT_EQ(Linq::IndexOf(text, 'a'), 0);
    EXPECT_EQ(Linq::LastIndexOf(text, 'a'), 2);
    EXPECT_EQ(Linq::IndexOf(text, 'x'), -1);
    EXPECT_TRUE(Linq::In('b', text));
    EXPECT_TRUE(Linq::In(text, "x", "aba"));
    EXPECT_FALSE(Linq::In(3, 1, 2));
    EXPECT_TRUE(Linq::In(3, Row { 13 }, [](int a, int b) { return a % 10 == b % 10; }));
}

TEST(Linq, PutsRowsTogether)
{
    const std::list<int> row { 1, 2, 3, 4, 5 };
    EXPECT_THAT(Linq::Odds(row), ElementsAre(1, 3, 5));
    EXPECT_THAT(Linq::Evens(row), ElementsAre(2, 4));
    EXPECT_THAT(Linq::Repeat(Row { 1, 2 }, 2), ElementsAre(1, 2, 1, 2));
    EXPECT_THAT(Linq::InsertEach(Row { 1, 2, 3 }, 0), ElementsAre(1, 0, 2, 0, 3));
    EXPECT_THAT(Linq::Except(Row { 1, 2, 1, 3 }, 2), ElementsAre(1, 3));
    EXPECT_THAT(Linq::SymmetricDifference(Row { 1, 2, 2, 3 }, Row { 3, 4 }), ElementsAre(1, 2, 4));
    EXPECT_THAT(Linq::Concat(Row { 1 }, row, Row { 6 }), ElementsAre(1, 1, 2, 3, 4, 5, 6));
    EXPECT_THAT(Linq::Concat(std::vector<Row> { { 1 }, {}, { 2, 3 } }), ElementsAre(1, 2, 3));

    Row list { 1, 2 };
    EXPECT_EQ(&Linq::Insert(list, 2, 3), &list);
    EXPECT_THAT(list, ElementsAre(1, 2, 3));
    EXPECT_THROW(Linq::Insert(list, 4, 0), std::out_of_range);
    EXPECT_THAT(Linq::Insert(row, 0, 0), ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_THROW(Linq::Insert(row, 5, 0), std::out_of_range);
}

TEST(Linq, TakesSeveralAtATime)
{
    const Row row { 1, 2, 3, 4 };
    EXPECT_THAT(Linq::Each2(row, Pair), ElementsAre(12, 23, 34));
    EXPECT_THAT(Linq::Each3(row, [](int a, int b, int c) { return a * b * c; }), ElementsAre(6, 24));
    EXPECT_THROW(Linq::Each2(Row { 1 }, Pair), std::logic_error);
    EXPECT_THAT(Linq::Multiply(Row { 1, 2 }, Row { 3, 4 }, Pair), ElementsAre(13, 14, 23, 24));

    const auto toRow = [](int count, std::span<const int> chunk) {
        EXPECT_EQ(count, std::ssize(chunk));
        return Row(chunk.begin(), chunk.end());
    };
    EXPECT_THAT(Linq::Segment(row, 3, toRow), ElementsAre(Row { 1, 2, 3 }, Row { 4 }));
    EXPECT_THAT(Linq::Segment(row, 2, toRow), ElementsAre(Row { 1, 2 }, Row { 3, 4 }));
    EXPECT_THROW(Linq::Segment(row, 0, toRow), std::out_of_range);

    const auto sum = [](auto... values) { return (values + ...); };
    EXPECT_THAT(Linq::Zip(row, Row { 10 }, row, sum), ElementsAre(12));
    EXPECT_THAT(Linq::Zip(row, row, row, Row { 10, 20 }, sum), ElementsAre(13, 26));
    EXPECT_THAT(Linq::Zip(std::vector<Row> { { 1, 2, 3 }, { 4, 5 } }), ElementsAre(Row { 1, 4 }, Row { 2, 5 }));
    EXPECT_TRUE(Linq::Zip(std::vector<Row>()).empty());
}
