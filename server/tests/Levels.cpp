// Whether each child gets what it can do, and something else each day: children live through weeks of the plan on the
// app's own games.
#include "server/tests/World.h"
#include <cmath>
#include <set>

using namespace server;
using namespace protocol;

namespace {

// Plays children through the server's protocol day by day and checks the levels, games, reports
// and purchases that come back. A Child signs in to a World, sends its profile, then asks for
// games, starts them and settles them, while a random draw against the age of each level decides
// its stars. The age a child really plays at reaches the server only as such stars, so the tests
// can compare it with what the server has worked out. Children of one World share its clock and
// its random source: time that one of them spends passes for the others too.
constexpr int64_t year = 31'556'952'000;

// Keeps a reference to the World, which must therefore outlive it. One Child is one signed-in
// token, whose profile may change in the middle of a test.
struct Child {
    World& world;
    std::string token;
    // Tests change this between plays: 0 wins everything, while -20 lies so far below every level
    // that practically each play is lost.
    double playsAs = 0; // years; 0: always three stars
    // The same seed for every child, so tests that need children with different luck seed it
    // again.
    std::mt19937_64 luck { 7 };
    int lostInARow = 0, mostLost = 0;
    std::array<int, 4> earned {}; // so often no star, one, two, three

    // The random number serves as a fresh identity for each child, and the profile is sent before
    // anything is asked of the plan.
    Child(World& world, const std::string& profile)
        : world(world)
        , token(world.SignIn(std::to_string(world.random())))
    {
        Change(profile);
    }
    // The profile is a bare piece of JSON such as "ageType": 2, without braces, because it is
    // pasted into simpleInfo. The token stays the same, so the server sees the same account with
    // another profile.
    void Change(const std::string& profile)
    {
        world.Ask(REQUEST_RESET_USER_INFO_C2S, R"({"simpleInfo": {)" + profile + "}}", token);
    }
    // Counts in milliseconds: 3.5 years are 110,449,332,000 before now. Pass the world's current
    // clock, since earlier children may have moved it on.
    static std::string Born(double years, int64_t now)
    {
        return R"("birthday": )" + std::to_string(now - int64_t(years * year));
    }

    // As the children of ./run balance do on a level for that age
    int Stars(double age)
    {
        if (!playsAs)
            return 3;
        // A single draw is held against three chances, so the stars are nested: whoever draws low
        // enough for three also passes the limits for two and one. On a level of just the child's
        // age the limits are about 0.44, 0.79 and 0.99, so a draw of 0.5 earns two stars and 0.9
        // earns one. A child a year ahead has a limit of about 0.69 for three stars.
        const double above = playsAs - age, drawn = std::uniform_real_distribution(0., 1.)(luck);
        const auto chance = [](double x) { return 1 / (1 + std::exp(-x)); };
        return (drawn < chance(1.04 * above - 0.25)) + (drawn < chance(0.95 * above + 1.3))
            + (drawn < chance(0.95 * above + 4.2));
    }

    // Without an argument it asks for day 0, which the tests use for the list that is waiting at
    // the moment. The items are copied out, as the answer ends with this call.
    std::vector<TaskItem> Games(int day = 0)
    {
        const std::string days = R"({"days": )" + std::to_string(day) + "}";
        const Msg_S2C answer = world.Ask(REQUEST_TASK_LIST_C2S, days, token);
        const auto& items = answer.requesttasklist().tasks().items();
        return { items.begin(), items.end() };
    }
    // Reads only the game and the record id of the item, so a test may fill in an item by hand.
    // The result is the level of this play; what its stars change shows in the next one.
    int Play(const TaskItem& item, GameMode mode = GAME_MODE_TASK) // the level
    {
        RequestStartGame_C2S start;
        start.set_gameid(item.gameid());
        start.set_gamemode(mode);
        start.set_taskrecordid(item.recordid());
        const auto started = world.Ask(REQUEST_START_GAME_C2S, ToJson(start), token).requeststartgame();
        // The minute goes by between start and settlement, so the play has a duration on the
        // world's clock.
        world.now += 60'000;
        ReportGameSettle_C2S report;
        report.set_gameid(item.gameid());
        // Level and record id come from the answer to the start, so the report belongs to the play
        // just begun.
        report.set_gamelevel(started.gamelevel());
        report.set_gamemode(mode);
        report.set_gamerecordid(started.gamerecordid());
        report.set_star(Stars(world.facts.FindGame(item.gameid())->AgeOf(started.gamelevel())));
        report.set_success(report.star() > 0);
        world.Ask(REPORT_GAME_SETTLE_C2S, ToJson(report), token);
        ++earned.at(report.star());
        // One star is enough to end a row of losses, just as it is enough for success.
        lostInARow = report.star() ? 0 : lostInARow + 1;
        mostLost = std::max(mostLost, lostInARow);
        return started.gamelevel();
    }
    // Use Train() instead where something else has to happen on the same day, for the clock moves
    // on here before the caller gets the games.
    std::vector<std::pair<int, int>> PlayDay(int day) // games and levels
    {
        const auto played = Train(day);
        world.Pass(1);
        return played;
    }
    // Games are played in the order of the list, and the report is asked for after the last one,
    // while the clock still stands on that day.
    std::vector<std::pair<int, int>> Train(int day)
    {
        world.Ask(REPORT_USER_ACTION_C2S, R"({"actions": [{"action": {"type": 26}, "finish": true}]})", token);
        std::vector<std::pair<int, int>> played;
        for (const TaskItem& item : Games(day))
            played.emplace_back(item.gameid(), Play(item));
        EXPECT_EQ(CodeOf(world.Ask(REQUEST_USER_REPORT_C2S, "{}", token)), 0);
        return played;
    }
    double Index() // of all abilities, in years
    {
        const float told = world.Ask(REQUEST_USER_REPORT_BRAINS_C2S, R"({"changeValueCount": 1})", token)
                               .requestuserreportbrains()
                               .changevalue(0);
        // Turns the index back into years: 20 is year 0 and each year adds 5, so 52.5 reads as 6.5
        // years.
        return (told - 20) / 5;
    }
};

}

TEST(Levels, ThePlanFindsEachChildsLevel)
{
    World world(Facts::OfApp());
    // Five ages times three distances from them make 15 kinds, so the short run has 30 children
    // and the long one 600.
    const int children = IsLong() ? 40 : 2; // of each kind
    std::map<int, double> off;              // by day
    std::array<int, 4> earned {};
    for (int i = 0; i < children; ++i)
        for (const double age : { 3.5, 5., 6.5, 8., 9.5 })
            for (const double ahead : { -1, 0, 1 }) {
                Child child(world, Child::Born(age, world.now));
                // Without a seed of its own each child would draw the same sequence, and the
                // averages would rest on one run of luck.
                child.luck.seed(world.random());
                child.playsAs = age + ahead;
                for (int day = 1; day <= 20; ++day) {
                    child.PlayDay(day);
                    // Adds each child's share of the mean error. What the child plays as is held
                    // to 3 to 10 years first: one of 3.5 who is a year behind plays as 2.5 but is
                    // compared with 3.
                    off[day] += std::abs(child.Index() - std::clamp(child.playsAs, 3., 10.)) / (15 * children);
                }
                // No child may lose three games in a row, whatever its luck; this is checked for
                // each child and not on average.
                EXPECT_LE(child.mostLost, 2) << age << " " << ahead;
                for (int stars = 0; stars < 4; ++stars)
                    earned[stars] += child.earned[stars];
            }
    EXPECT_LT(off[5], 0.8);
    EXPECT_LT(off[20], 0.5);
    const double plays = earned[0] + earned[1] + earned[2] + earned[3];
    // Bounds from both sides: too few full wins mean levels that are too hard, too many mean
    // levels that are too easy.
    EXPECT_GT(earned[3] / plays, 0.5);
    EXPECT_LT(earned[3] / plays, 0.67);
    if (IsLong())
        for (const int day : { 1, 2, 3, 5, 10, 20 })
            printf("day %d: %.2f years off; of all plays %.0f %% earned 3 stars, %.0f 2, %.0f 1, %.1f none\n", day,
                off[day], 100 * earned[3] / plays, 100 * earned[2] / plays, 100 * earned[1] / plays,
                100 * earned[0] / plays);
}

TEST(Levels, EachDayBringsOtherGamesAndTakesItsTime)
{
    for (const int preference : { 1, 2, 3, 4 })
        for (const double age : { 3.5, 6., 9. }) {
            World world(Facts::OfApp());
            Child child(world, Child::Born(age, world.now));
            child.playsAs = age;
            world.Ask(REQUEST_USER_TRAINING_PREFERENCES_C2S,
                R"({"preferencesId": ")" + std::to_string(preference) + "\"}", child.token);
            std::map<int, int> last;
            double seconds = 0;
            for (int day = 1; day <= 30; ++day)
                for (const auto& [id, level] : child.PlayDay(day)) {
                    const Facts::Game& game = *world.facts.FindGame(id);
                    EXPECT_FALSE(game.isForReaders && age < 7) << id;
                    // A game not seen yet reads as 0, which is why days start at 1. One played on
                    // day 1 may return on day 4 at the earliest, and twice on one day fails as
                    // well.
                    EXPECT_TRUE(!last[id] || day - last[id] > 2)
                        << "game " << id << " on day " << day << ", preference " << preference << ", age " << age;
                    last[id] = day;
                    // A thirtieth of each game's time, so the sum is the mean per day. At 6 years
                    // it has to lie between 270 and 450 seconds.
                    seconds += game.SecondsOf(level) / 30.;
                }
            EXPECT_NEAR(seconds, 60 * age, 15 * age) << "a minute for each year";
        }
}

TEST(Levels, AGameGrowsWithItsStarsAndGetsEasierWhenItIsLost)
{
    World world(Facts::OfApp());
    Child child(world, R"("ageType": 2)");
    TaskItem game;
    game.set_gameid(1);
    // These plays carry no record id, so each takes the level the server now finds right. The
    // first win shows in the second level.
    const int first = child.Play(game), second = child.Play(game);
    EXPECT_GT(second, first);
    child.playsAs = -20;
    // This level still follows from the two wins, though the play itself is lost; only the play
    // after it can be easier.
    const int lost = child.Play(game);
    EXPECT_LT(child.Play(game), lost);
}

TEST(Levels, AGameThatWasWonComesBackOneLevelEasierAtMost)
{
    World world(Facts::OfApp());
    Child child(world, R"("ageType": 2)");
    TaskItem game, other;
    game.set_gameid(1);
    other.set_gameid(2);
    const int won = child.Play(game);
    child.playsAs = -20;
    // The losses fall on another game, so they lower what the server thinks of the child without
    // touching the result of game 1.
    for (int i = 0; i < 5; ++i)
        child.Play(other);
    // Asks for the level that would come next without playing, so that looking does not add a
    // result.
    const auto next = [&] {
        return world.Ask(REQUEST_TASK_GAME_DETAIL_C2S, R"({"gameId": 1})", child.token)
            .requesttaskgamedetail()
            .gamelevel();
    };
    EXPECT_EQ(next(), won - 1);
    // Play() moves the clock before it settles and not after, so this step sets the new profile
    // apart in time from the last play.
    world.now += 60'000;
    child.Change(Child::Born(4, world.now));
    EXPECT_LT(next(), won - 1) << "It was a sister who won it.";
}

TEST(Levels, ALostGameComesAgainSooner)
{
    // Each case has a world of its own, and only day 1 differs: its games are all lost or all won
    // with three stars. After that the child wins everything. The result is the first day the game
    // is back, or 60 if it stays away through day 59.
    const auto comesAgainOn = [](bool isLost) {
        World world(Facts::OfApp());
        Child child(world, R"("ageType": 2)");
        child.playsAs = isLost ? -20 : 0;
        const int game = child.PlayDay(1)[0].first;
        child.playsAs = 0;
        for (int day = 2; day < 60; ++day)
            for (const auto& [id, level] : child.PlayDay(day))
                if (id == game)
                    return day;
        return 60;
    };
    EXPECT_LT(comesAgainOn(true), comesAgainOn(false));
}

TEST(Levels, ParentsAreHeard)
{
    World world(Facts::OfApp());
    Child child(world, R"("ageType": 2)");
    // Looks at the waiting list anew on each call, so it sees what a wish or a new profile has
    // changed since.
    const auto has = [&](auto&& isSo) {
        return std::ranges::any_of(
            child.Games(), [&](const TaskItem& item) { return isSo(*world.facts.FindGame(item.gameid())); });
    };
    const auto wish = [&](int preference) {
        world.Ask(REQUEST_USER_TRAINING_PREFERENCES_C2S, R"({"preferencesId": ")" + std::to_string(preference) + "\"}",
            child.token);
    };
    const auto isOfWords = [](const Facts::Game& game) { return game.ability == ABILITY_CREATION; };
    const auto isForReaders = [](const Facts::Game& game) { return game.isForReaders; };
    child.PlayDay(1);
    // Has day 2 dealt before the wish is sent; the checks below are about a list that already
    // exists.
    child.Games(2);
    wish(10);
    EXPECT_FALSE(has(isOfWords)); // Attention and observation, and what has waited longest.
    wish(12);
    EXPECT_TRUE(has(isOfWords)) << "The day that waits is dealt anew.";
    EXPECT_NEAR(child.Index(), 7.5, 1.5);
    // Plays on until a game for readers waits unplayed. The next day is asked for at the end of
    // each round, so the condition looks at games not begun, which the change of profile may still
    // replace.
    for (int day = 2; !has(isForReaders); ++day) {
        child.PlayDay(day);
        child.Games(day + 1);
    }
    child.Change(R"("ageType": 1)");
    EXPECT_FALSE(has(isForReaders)) << "A small child has to spell nothing.";
    const double known = child.Index();
    EXPECT_LT(known, 5.6) << "Perhaps it is a brother.";
    child.Change(Child::Born(5, world.now));
    EXPECT_NEAR(child.Index(), known, 0.4) << "What it has shown tells more than its birthday.";

    const std::vector<TaskItem> games = child.Games();
    // One game played is enough to fix the rest of the day: the same wish that changed the
    // untouched list above must now leave the second game alone.
    child.Play(games[0]);
    wish(10);
    EXPECT_EQ(child.Games()[1].gameid(), games[1].gameid()) << "What was begun stays.";

    // Sends the parents' answer for a day and returns the level game 8 would have next. Below, "3"
    // raises it, "1" lowers it and "2" leaves it.
    const auto feel = [&](int day, const char* difficulty) { // the next level
        world.Ask(REPORT_USER_TASK_DIFFICULTY_C2S,
            R"({"days": )" + std::to_string(day) + R"(, "taskDifficulty": )" + difficulty + "}", child.token);
        return world.Ask(REQUEST_TASK_GAME_DETAIL_C2S, R"({"gameId": 8})", child.token)
            .requesttaskgamedetail()
            .gamelevel();
    };
    // Both answers are for day 1, and the later one counts. From here the expected levels run:
    // level, harder, harder again for the repeated answer, harder for "2", back to level for the
    // first "1", and easier for the second.
    const int level = feel(1, "2"), harder = feel(1, "3");
    EXPECT_GT(harder, level);
    EXPECT_EQ(feel(1, "3"), harder) << "Sent again with each closing of the report.";
    EXPECT_EQ(feel(2, "2"), harder) << "Now it is right.";
    EXPECT_EQ(feel(3, "1"), level);
    const int easier = feel(4, "1");
    EXPECT_LT(easier, level);
    // The answer for day 4 is sent once more after a long pause without plays, and the level is
    // back where it began: a shift by the parents wears off with time.
    world.Pass(60);
    EXPECT_EQ(feel(4, "1"), level) << "The levels follow the child anyway.";
}

TEST(Levels, WhatWasWonLeadsOnAndIsPlayedAgainAsItWas)
{
    World world(Facts::OfApp());
    Child child(world, R"("ageType": 2)");
    const TaskItem place = child.Games()[0];
    const int level = child.Play(place);
    // The item brings its record id, and that holds the level even though the first play was won.
    // Items without a record id move on instead.
    EXPECT_EQ(child.Play(place), level);
    const std::string game = R"({"gameId": )" + std::to_string(place.gameid()) + "}";
    const auto answer = world.Ask(REQUEST_GAME_LEVEL_RECORD_C2S, game, child.token);
    // Outside the plan the next level is offered, while the furthest level reached, checked below,
    // counts only what was played.
    EXPECT_EQ(answer.requestgamelevelrecord().lastgamelevel(), level + 1);
    EXPECT_GT(level, 1);
    const auto games = world.Ask(REQUEST_GAME_LIST_C2S, "{}", child.token).requestgamelist();
    EXPECT_EQ(games.recentgamerecord(0).maxlevelcount(), level) << "That far it has come.";
}

TEST(Levels, WhatWasOpenStaysOpen)
{
    World world(Facts::OfApp());
    Child child(world, R"("ageType": 2)");
    const auto open = [&] {
        return world.Ask(REQUEST_GAME_LEVEL_RECORD_C2S, R"({"gameId": 1})", child.token).requestgamelevelrecord();
    };
    const Facts::Game& game = *world.facts.FindGame(1);
    // Taken before the first play, so it rests on the profile alone.
    const int most = open().enablemaxlevel();
    EXPECT_NEAR(game.AgeOf(most), 7.5, 0.3);
    EXPECT_NEAR(game.AgeOf(open().lastgamelevel()), 6.5, 0.3) << "A new game is offered somewhat easier.";
    // Three days far below the profile pull the index down, which the next check makes sure of;
    // otherwise an unchanged limit would prove nothing.
    child.playsAs = 2.5;
    for (int day = 1; day <= 3; ++day)
        child.PlayDay(day);
    EXPECT_LT(child.Index(), 6);
    EXPECT_EQ(open().enablemaxlevel(), most);
}

// Wants four different games a day; as a set drops duplicates, a game dealt twice shows as a size
// of 3. With a limit of 2, {1, 2, 3, 4} may be followed by {1, 2, 5, 6}, but the day after must
// not be {1, 2, 3, 4} again, which rules out two lists taking turns.
static void AreMixed(const std::vector<std::set<int>>& days, int mostOfYesterday, const std::string& where)
{
    for (size_t day = 0; day < days.size(); ++day) {
        const std::set<int>& games = days[day];
        const auto isOfYesterday = [&](int game) { return day && days[day - 1].contains(game); };
        EXPECT_EQ(games.size(), 4) << where;
        EXPECT_LE(std::ranges::count_if(games, isOfYesterday), mostOfYesterday) << where << ", day " << day + 1;
        EXPECT_TRUE(day < 2 || games != days[day - 2]) << where << ", day " << day + 1;
    }
}

TEST(Levels, CampsAndExtraTrainingBringOtherGamesEachDay)
{
    World world(Facts::OfApp());
    for (const std::string age : { "1", "2" }) {
        Child child(world, R"("ageType": )" + age);
        for (const int camp : { 1, 2, 3 }) {
            // Left without its closing brace, so that the list can add the day and the report can
            // close it as it is.
            const std::string ask = R"({"trainingCampEnum": )" + std::to_string(camp);
            std::vector<std::set<int>> days;
            // In a camp the day is a number in the request, so the world does not pass a day here;
            // the extra training below names no day and needs Pass().
            for (int day = 1; day <= 30; ++day) {
                const std::string today = ask + R"(, "days": )" + std::to_string(day) + "}";
                const Msg_S2C answer = world.Ask(REQUEST_TRAINING_CAMP_TASK_LIST_C2S, today, child.token);
                days.emplace_back();
                for (const TaskItem& item : answer.requesttrainingcamptasklist().taskitem()) {
                    days.back().insert(item.gameid());
                    child.Play(item, GAME_MODE_TRAINING_CAMP_TASK);
                }
                // Asked after the games of each day, as a child that finishes its camp day would.
                world.Ask(REQUEST_TRAINING_CAMP_REPORT_C2S, ask + "}", child.token);
            }
            AreMixed(days, 2, "camp " + std::to_string(camp) + ", age type " + age);
            // Neighbouring days can differ and still lean on one game, so each game is also
            // limited to 20 of the 30 days.
            for (const Facts::Game& game : world.facts.games)
                EXPECT_LE(std::ranges::count_if(days, [&](const auto& day) { return day.contains(game.id); }), 20)
                    << "game " << game.id << " in camp " << camp;
        }
        for (const int ability : { 10, 20, 30, 40, 50, 60 }) {
            std::vector<std::set<int>> days;
            for (int day = 1; day <= 30; ++day, world.Pass(1)) {
                const Msg_S2C answer =
                    world.Ask(REQUEST_TASK_GAMES_C2S, R"({"taskId": )" + std::to_string(ability) + "}", child.token);
                days.emplace_back();
                for (const TaskGame& game : answer.requesttaskgames().games()) {
                    days.back().insert(game.gameid());
                    // The training answers with another type; game and record id are what Play()
                    // needs of it.
                    TaskItem item;
                    item.set_gameid(game.gameid());
                    item.set_recordid(game.recordid());
                    child.Play(item);
                }
            }
            if (age == "1" && ability == ABILITY_CREATION)
                EXPECT_EQ(days[0].size(), 3) << "Small children have no more games of language.";
            else
                AreMixed(days, 3, "training " + std::to_string(ability) + ", age type " + age);
        }
    }
}

TEST(Levels, EachAbilityHasItsTurn)
{
    World world(Facts::OfApp());
    for (const double age : { 5., 9. }) {
        Child child(world, Child::Born(age, world.now));
        child.playsAs = age;
        // A set of days, so two games of one ability on the same day count once.
        std::map<int, std::set<int>> days; // of each ability
        for (int day = 1; day <= 90; ++day)
            for (const auto& [game, level] : child.PlayDay(day))
                days[world.facts.FindGame(game)->ability].insert(day);
        for (const int ability : { 10, 20, 30, 40, 50, 60 }) {
            const bool hasOneGame = age < 7 && ability == ABILITY_CREATION;
            // Of 90 days each ability gets 35 to 75. For children under 7 the games of creation
            // get 9 to 21.
            EXPECT_NEAR(days[ability].size(), hasOneGame ? 15 : 55, hasOneGame ? 6 : 20) << ability << ", age " << age;
        }
    }
}

// A child that trains, signs in and draws once a day, and buys whatever it can pay
TEST(Levels, AfterThreeMonthsThereIsSomethingLeftToWishFor)
{
    World world(Facts::OfApp());
    // Things with a price of 0 are left out, since they would be no proof that something is left
    // to save for.
    const auto isToBuy = [](const Facts::Item& item) { return item.isForSale && item.price; };
    std::vector<Facts::Item> shop = world.facts.items;
    // Cheapest first, so the coins go into as many things as possible and the shop empties as fast
    // as it can.
    std::ranges::sort(shop, {}, &Facts::Item::price);
    for (const double age : { 5., 9. }) {
        Child child(world, Child::Born(age, world.now));
        child.playsAs = age;
        int owned = 0, newest = 0;
        for (int day = 1; day <= 90; ++day, world.Pass(1)) {
            child.Train(day);
            // The seven gifts belong to days 1 to 7; from day 8 on the number lies past the last
            // one and nothing is sent.
            if (const int gift = ACTION_USER_GIFT_PACK_1 + day - 1; gift <= ACTION_USER_GIFT_PACK_7)
                world.Ask(REPORT_USER_ACTION_C2S,
                    R"({"actions": [{"action": {"type": )" + std::to_string(gift) + R"(}, "finish": true}]})",
                    child.token);
            world.Ask(REQUEST_USER_SIGNIN_C2S, "{}", child.token);
            for (const Facts::CoinTask& task : world.facts.coinTasks)
                world.Ask(REQUEST_USER_BLIND_BOXES_TASK_FINISH_GET_REWARDS_C2S,
                    R"({"taskId": )" + std::to_string(task.id) + "}", child.token);
            world.Ask(REQUEST_USER_LOTTERY_C2S, R"({"lotteryTimes": 5, "LuckCoinNum": 20})", child.token);
            // Tries everything every day, whether owned or too dear, and ignores the answers; what
            // was really bought is read from the list below.
            for (const Facts::Item& item : shop)
                if (isToBuy(item))
                    world.Ask(REQUEST_BUY_SKU_C2S, R"({"skuId": )" + std::to_string(item.id) + "}", child.token);
            const auto things = world.Ask(REQUEST_FINISH_BUY_SKU_C2S, "{}", child.token).requestfinishbuysku().skuid();
            // Stores the new count and compares the old one with it, so the day is noted only when
            // something was added. The first purchase has to come by day 21, as newest starts at
            // 0.
            if (std::exchange(owned, things.size()) < things.size())
                newest = day;
            EXPECT_LE(day - newest, 21) << "Too dear to wait for.";
            EXPECT_TRUE(std::ranges::any_of(shop,
                [&](const Facts::Item& item) { return isToBuy(item) && std::ranges::count(things, item.id) == 0; }))
                << "All is the child's on day " << day << ", age " << age;
        }
    }
}

// Over three months: no rise that was not played, no advice day after day, and a scale that has no end in sight
TEST(Levels, ReportsSayWhatTheDaysBearOut)
{
    World world(Facts::OfApp());
    for (const auto& [age, ahead] : { std::pair(3., -1.), { 5., 0. }, { 7., 0. }, { 9., 0. }, { 10.5, 2. } }) {
        Child child(world, Child::Born(age, world.now));
        child.playsAs = age + ahead;
        std::map<int, int> heard;
        // Far enough back that advice on day 1 already keeps the distance of seven days.
        int advised = -7;
        float firstIndex = 0, index = 0, arrows = 0;
        for (int day = 1; day <= 90; ++day) {
            child.PlayDay(day);
            const std::string ask = R"({"days": )" + std::to_string(day) + "}";
            const auto report = world.Ask(REQUEST_USER_REPORT_C2S, ask, child.token).requestuserreport();
            std::map<int, int> stars;
            for (const TaskItem& item : child.Games(day))
                stars[world.facts.FindGame(item.gameid())->ability] += item.star() >= 2;
            const int told = report.drsuggest();
            for (const TaskAbilityProgress& ability : report.chatdata()) {
                EXPECT_TRUE(ability.upvalue() == 0 || stars[ability.ability()]) << age << ", day " << day;
                // Suggestions 1 to 6 stand for abilities 10 to 60, and such praise needs a rise on
                // the same day.
                EXPECT_TRUE(told != ability.ability() / 10 || ability.upvalue() > 0) << age << ", day " << day;
                // A sixth for each of the six abilities, times 100, gives points of the index:
                // 0.06 in one ability adds 1. It starts after day 15, the day firstIndex is taken,
                // so both cover the same days.
                arrows += day > 15 ? ability.upvalue() * 100 / 6 : 0;
            }
            ++heard[told];
            if (told > 6 && told < 13) {
                EXPECT_GE(day - std::exchange(advised, day), 7) << age << ", day " << day;
            }
            index = report.eivalue();
            if (day == 15)
                firstIndex = index;
        }
        // The rises shown to parents may not add up to more than the index really gained, with 5
        // points to spare.
        EXPECT_LE(arrows, index - firstIndex + 5) << age;
        for (int clip = 1; clip <= 12; ++clip)
            EXPECT_LT(heard[clip], 90 / 3) << age << ", suggestion " << clip;
        // Only the last child is two years ahead. It plays as 12.5, which is 82.5 on the scale of
        // Index(), beyond the 10 years at which the first test stops.
        EXPECT_TRUE(ahead < 2 || (index > 75 && index < 95)) << index;
    }
}

// Ten children who play a year below their age, as nobody knows at first
TEST(Levels, WhatIsOnlyFoundOutIsNoFall)
{
    World world(Facts::OfApp());
    constexpr int children = 10;
    float rise = 0; // in the ten days after it
    for (int i = 0; i < children; ++i) {
        const double age = 4.5 + i * 0.5;
        Child child(world, Child::Born(age, world.now));
        child.luck.seed(i);
        child.playsAs = age - 1;
        std::vector<float> index; // since the child is known
        for (int day = 1; day <= 30; ++day) {
            child.PlayDay(day);
            const std::string ask = R"({"days": )" + std::to_string(day) + "}";
            const auto report = world.Ask(REQUEST_USER_REPORT_C2S, ask, child.token).requestuserreport();
            const auto line =
                world.Ask(REQUEST_USER_TRAINING_ABILITY_CHART_C2S, R"({"ability": 10, "num": 4})", child.token)
                    .requestusertrainingabilitychart()
                    .chat();
            if (report.tipsid().empty()) {
                index.push_back(report.eivalue());
                // The chart is asked for four values and gives either four or none: it stays empty
                // until the fourth day with a known index.
                EXPECT_EQ(line.value_size(), index.size() > 3 ? 4 : 0) << age << ", day " << day;
                continue;
            }
            // Once the child is known it stays known: a report with a tip must not follow one
            // without.
            EXPECT_TRUE(index.empty()) << age << ", day " << day;
            EXPECT_EQ(line.value_size(), 0) << age << ", day " << day;
            EXPECT_EQ(report.drsuggest(), day == 1 ? 13 : 0) << age << ", day " << day;
            for (const TaskAbilityProgress& ability : report.chatdata())
                EXPECT_EQ(ability.upvalue(), 0) << age << ", day " << day;
        }
        // Ends the test here if it fails, because index[10] is read below.
        ASSERT_GT(index.size(), 14) << age;
        const auto first = world.Ask(REQUEST_USER_REPORT_C2S, R"({"days": 1})", child.token).requestuserreport();
        EXPECT_EQ(first.tipsid(), "") << "read again";
        // Starts at the first known index, so finding out that the child plays a year lower must
        // not look like a loss.
        rise += (index[10] - index[0]) / children;
    }
    EXPECT_NEAR(rise, 0, 0.7);
}

// Families from before: their reports stay as they were, and the child begins where its age and its plays say.
TEST(Levels, DaysFromBeforeKeepTheirValues)
{
    World world(Facts::OfApp());
    Child child(world, R"("ageType": 2)");
    child.playsAs = 8;
    for (int day = 1; day <= 3; ++day)
        child.PlayDay(day);
    // Leaves the plays but takes away what was worked out from them, as for a family that has no
    // such rows yet.
    world.store.Run("DELETE FROM skill");
    const auto report = [&](int day) {
        return world.Ask(REQUEST_USER_REPORT_C2S, R"({"days": )" + std::to_string(day) + "}", child.token)
            .requestuserreport();
    };
    // Taken after the deletion and compared byte by byte once day 4 is played, so new values must
    // not leak into an old day.
    const std::string old = report(3).SerializeAsString();
    EXPECT_NEAR(report(3).eivalue(), 38, 3) << "so many stars";
    child.PlayDay(4);
    EXPECT_EQ(report(3).SerializeAsString(), old);
    EXPECT_NEAR(child.Index(), 8, 0.7);
    const RequestUserReport_S2C fourth = report(4);
    // The old value of about 38 comes from stars, while 8 years are 60 on the scale of Index().
    // Subtracting one from the other would show a leap of some 22 points that nobody played.
    for (const TaskAbilityProgress& ability : fourth.chatdata())
        EXPECT_LT(ability.upvalue(), 0.2) << "Stars and years are not compared.";
}
