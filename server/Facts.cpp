/*
 * Reads the app's tables into one set of facts and works out from them what they don't say
 * directly: the age a level suits, the time it takes and the ability a training belongs to. The
 * tables are read on the first call of OfApp, and each game brings two more of its own. A table
 * that can't be read or parsed throws, so nobody gets half of the facts.
 */
#include "server/Facts.h"
#include "utils/Files.h"
#include "utils/Json.h"
#include "utils/StringUtils.h"
#include <algorithm>
#include <stdexcept>

namespace server {

namespace {

// Words, poems and English; all others begin with a level for small children.
constexpr int forReaders[] = { 32, 34, 35, 36, 40 };
constexpr int notForTasks[] = { 33, 40 }; // A drawing never ends; words are spoken into a microphone.
constexpr int allOpen[] = { 33 };         // A drawing earns no stars.

Json::Array Table(const std::string& bundle)
{
    const Path file = ProgramFolder() + "/bundles/Android/" + bundle;
    const Result<std::string> text = ReadFile(file);
    // A failed read is passed on as the table's error, so one check covers reading and parsing.
    const Result<Json> table = text ? Json::Parse(*text) : Result<Json>(text.error());
    if (!table)
        throw std::runtime_error("the server needs the table " + file + ": " + table.error().text);
    return table->Rows();
}

// Gifts of the sign-in and prizes of the draws name what they are in the same two columns.
Facts::Gift GiftOf(const Json& row, int count)
{
    // Any other type, even a missing one, is taken for an item, and then the count is ignored.
    enum { Gold = 1, LuckyCoins = 5 }; // Between them are the things to wear.
    switch (row.TryGetInt("GiftType", 0)) {
    case Gold:
        return { .gold = count };
    case LuckyCoins:
        return { .luckyCoins = count };
    default:
        return { .item = row.TryGetInt("GiftId", 0), .goldIfOwned = row.TryGetInt("GoldIfOwned", 0) };
    }
}

// A cell that is no number counts as 0.
std::vector<int> NumbersIn(const std::string& list) // 101,102,103
{
    std::vector<int> numbers;
    for (const std::string& cell : Util::StringUtils::Split(list, ','))
        numbers.push_back(std::atoi(cell.c_str()));
    return numbers;
}

// Which level a game of twenty has for children of three, of four, … and of ten; others spread the ages alike.
constexpr double levelsByAge[] = { 1, 4, 7, 9, 12, 15, 17, 20 };
constexpr int firstAge = 3;

// Game 7 has its levels in singlegame7/config/game7_1config and its limits in game7scoretostar
// beside it. A game whose levels name no age keeps an empty list, and AgeOf then estimates.
void ReadLevels(Facts::Game& game)
{
    const std::string id = std::to_string(game.id), tables = "game/singlegame/singlegame" + id + "/config/game" + id;
    const Json::Array levels = Table(tables + "_1config"), stars = Table(tables + "scoretostar");
    game.levels = static_cast<int>(levels.size());
    for (const Json& level : levels) {
        if (const float age = level.TryGetFloat("Age", 0); age > 0)
            game.ages.push_back(age);
        const auto limits = std::ranges::find(
            stars, level.TryGetInt("Level", 0), [](const Json& row) { return row.TryGetInt("Level", 0); });
        // Added for every level, even without limits, so that the place in the list stays the
        // level's; 0 means unknown to SecondsOf.
        int& seconds = game.seconds.emplace_back();
        // The usual time comes first, then the game time if the level can be failed, else the time
        // for one star.
        if (limits != stars.end()) // They tell it, too, where no children have played it yet.
            seconds = limits->TryGetInt("UsualTime",
                level.TryGetInt("FailSwitch", 0) ? level.TryGetInt("GameTime", 0) : limits->TryGetInt("Star1Time", 0));
    }
}

Facts ReadTables()
{
    Facts facts;
    for (const Json& row : Table("commonresources/config/gameconfig")) {
        const int id = row.TryGetInt("GameID", 0);
        facts.games.push_back({ .id = id,
            .ability = row.TryGetInt("GameAbilityMainType", 0),
            .isForReaders = std::ranges::count(forReaders, id) > 0,
            .isForTasks = std::ranges::count(notForTasks, id) == 0,
            .isAllOpen = std::ranges::count(allOpen, id) > 0,
            .parts = NumbersIn(row.TryGetString("IncreaseAbility", "")) });
        ReadLevels(facts.games.back());
    }
    for (const Json& row : Table("commonresources/config/headskuconfig"))
        facts.items.push_back(
            { row.TryGetInt("SKUId", 0), row.TryGetInt("Price", 0), row.TryGetInt("CurrencyType", 0) == 1 });
    for (const Json& row : Table("uiresources/node/signinnode/config/signgiftconfig"))
        facts.signGifts.push_back(GiftOf(row, row.TryGetInt("GiftCount", 0)));
    for (const Json& row : Table("commonresources/config/prizelist"))
        facts.prizes.push_back(
            { row.TryGetString("ItemID", ""), row.TryGetInt("Weight", 0), GiftOf(row, row.TryGetInt("Num", 0)) });
    for (const Json& row : Table("commonresources/config/testconfig"))
        facts.surveys.push_back(
            { row.TryGetInt("ID", 0), row.TryGetInt("Age", 0), row.TryGetInt("Recommended", 0) != 0 });
    for (const Json& row : Table("uiresources/page/questionsformpage/config/questionassessconfig")) {
        const std::string name = row.TryGetString("Subheading", ""); // the text 30014010010 names ability 10
        // Characters 5 to 7, counted from 0, are 010 in that example. A name of eight characters
        // or fewer gives ability 0.
        facts.questions[std::atoi(row.TryGetString("Id", "").c_str())] =
            name.size() > 8 ? std::stoi(name.substr(5, 3)) : 0;
    }
    for (const Json& row : Table("commonresources/config/parentclassdataconfig"))
        facts.courses.push_back(row.TryGetInt("ID", 0));
    return facts;
}

}

const Facts& Facts::OfApp()
{
    // Made once even if several threads come first together; if reading throws, the next call
    // tries again.
    static const Facts facts = ReadTables();
    return facts;
}

const Facts::Game* Facts::FindGame(int id) const
{
    const auto found = std::ranges::find(games, id, &Game::id);
    return found == games.end() ? nullptr : &*found;
}

// Without ages of its own, a game is stretched to twenty levels and the age read between two
// entries of levelsByAge. Level 20 of 39 lands at 10.5, halfway from 9 (six years) to 12 (seven),
// which gives 6.5.
double Facts::Game::AgeOf(int level) const
{
    if (!ages.empty())
        return ages[std::clamp<int>(level, 1, int(ages.size())) - 1];
    const double of20 = levels > 1 ? 1 + (level - 1) * 19.0 / (levels - 1) : 1;
    const auto next = std::ranges::upper_bound(levelsByAge, of20);
    if (next == std::begin(levelsByAge))
        return firstAge;
    const double from = next[-1], age = firstAge + double(next - 1 - levelsByAge);
    // From the last entry on there is no next one to measure against, so the age stays at ten.
    return next == std::end(levelsByAge) ? age : age + (of20 - from) / (*next - from);
}

int Facts::Game::SecondsOf(int level) const
{
    // Raised to 1 before the subtraction, since a size_t below 0 would wrap to a huge place.
    const size_t at = size_t(std::max(level, 1)) - 1;
    constexpr int perYear = 20; // one minute at three, two at six, three at nine
    return at < seconds.size() && seconds[at] > 0 ? seconds[at] : int(perYear * AgeOf(level));
}

// Tens up to 60 are the ability itself; other numbers up to 1000 go round the six in turn: 1 gives
// 10, 6 gives 60, 7 gives 10 again, and 70 gives 40. Outside that range it is 0.
int Facts::AbilityOfTraining(int id) const
{
    if (id <= 0 || id > 1000)
        return 0;
    return id % 10 == 0 && id <= 60 ? id : ((id - 1) % 6 + 1) * 10;
}

}
