#include "server/rules/Course.h"
#include "server/rules/Account.h"

namespace server {

using namespace protocol;

int Course::LastDay() const
{
    // After the rescue of a damaged file a day may lack its games. It would never end, so it is opened anew.
    return static_cast<int>(
        call.store.Number("SELECT MAX(day) FROM day WHERE user = ?1 AND course = ?2 AND (finished OR EXISTS("
                          "SELECT 1 FROM slot WHERE slot.user = ?1 AND slot.course = ?2 AND slot.day = day.day))",
            { call.User(), id }));
}

int Course::FindDay(int asked) const
{
    const int last = LastDay(), open = !last || IsOver(last) ? last + 1 : last;
    if (asked <= 0)
        return std::max(last, 1);
    return asked <= open ? asked : 0;
}

void Course::Open(int day, const std::vector<int>& games) const
{
    call.store.Run("INSERT OR IGNORE INTO day(user, course, day) VALUES(?, ?, ?)", { call.User(), id, day });
    for (const int game : games)
        call.store.Run("INSERT INTO slot(user, course, day, game) VALUES(?, ?, ?, ?)", { call.User(), id, day, game });
}

bool Course::IsBegun(int day) const
{
    return call.store.Number(
        "SELECT EXISTS(SELECT 1 FROM slot LEFT JOIN play ON play.slot = slot.id AND play.user = slot.user "
        "WHERE slot.user = ? AND course = ? AND day = ? AND (isDone OR play.id IS NOT NULL))",
        { call.User(), id, day });
}

void Course::DealAnew(int day, const std::vector<int>& games) const
{
    const std::vector<Place> places = Places(day);
    for (size_t i = 0; i < std::max(places.size(), games.size()); ++i) {
        if (i >= places.size())
            call.store.Run(
                "INSERT INTO slot(user, course, day, game) VALUES(?, ?, ?, ?)", { call.User(), id, day, games[i] });
        else if (i >= games.size())
            call.store.Run("DELETE FROM slot WHERE id = ?", { places[i].id });
        else // A device that still shows the game of before finds its place.
            call.store.Run("UPDATE slot SET game = ? WHERE id = ?", { games[i], places[i].id });
    }
}

std::vector<Course::Place> Course::Places(int day) const
{
    std::vector<Place> places;
    // No screen has room for more than four; a rescue may have left others.
    call.store.Each("SELECT * FROM (SELECT id, game, isDone, isSuccess, star FROM slot "
                    "WHERE user = ? AND course = ? AND day = ? ORDER BY id DESC LIMIT 4) ORDER BY id",
        { call.User(), id, day }, [&](const Row& row) {
            places.push_back({ row.Number(0), static_cast<int>(row.Number(1)), row.Number(2) != 0, row.Number(3) != 0,
                static_cast<int>(row.Number(4)) });
        });
    return places;
}

bool Course::IsPlayed(int day) const
{
    const std::vector<Place> places = Places(day);
    return !places.empty() && std::ranges::all_of(places, &Place::isDone);
}

int Course::CountDone(int day) const { return static_cast<int>(std::ranges::count_if(Places(day), &Place::isDone)); }

void Course::FillItems(int day, google::protobuf::RepeatedPtrField<TaskItem>& items) const
{
    bool isNext = true;
    for (const Place& place : Places(day)) {
        TaskItem& item = *items.Add();
        item.set_recordid(place.id);
        item.set_gameid(place.game);
        item.set_finish(place.isDone);
        item.set_enable(isNext && !place.isDone);
        item.set_lock(!place.isDone && !item.enable());
        item.set_success(place.isSuccess);
        item.set_star(place.star);
        isNext &= place.isDone;
    }
}

int64_t Course::ReportedAt(int day) const
{
    return call.store.Number(
        "SELECT reported FROM day WHERE user = ? AND course = ? AND day = ?", { call.User(), id, day });
}

int64_t Course::EndOf(int day) const
{
    const int64_t reported = ReportedAt(day);
    return reported ? reported : call.now;
}

int64_t Course::TrainedAt(int day) const
{
    const int64_t played =
        call.store.Number("SELECT MAX(started) FROM play JOIN slot ON slot.id = play.slot AND slot.user = play.user "
                          "WHERE slot.user = ? AND course = ? AND day = ? AND settled AND started <= ?",
            { call.User(), id, day, EndOf(day) });
    return played ? played : ReportedAt(day);
}

void Course::MarkReported(int day) const
{
    call.store.Run("UPDATE day SET reported = ? WHERE user = ? AND course = ? AND day = ? AND NOT reported",
        { call.now, call.User(), id, day });
}

bool Course::IsOver(int day) const
{
    return call.store.Number(
        "SELECT finished FROM day WHERE user = ? AND course = ? AND day = ?", { call.User(), id, day });
}

void Course::MarkOver(int day) const
{
    call.store.Run("UPDATE day SET finished = ? WHERE user = ? AND course = ? AND day = ? AND NOT finished",
        { call.now, call.User(), id, day });
}

Turns::Turns(const Call& call, int course, int day)
    : call(call)
    , day(day)
    , isReader(IsSchoolchild(call))
    , readsAlone(call.Note("isLanguage"))
{
    call.store.Each("SELECT game, MAX(day), isSuccess, SUM(day >= ?3 - 7) FROM slot "
                    "WHERE user = ?1 AND course = ?2 AND day < ?3 GROUP BY game",
        { call.User(), course, day }, [&](const Row& row) {
            last[static_cast<int>(row.Number(0))] = { static_cast<int>(row.Number(1)), row.Number(2) != 0,
                static_cast<int>(row.Number(3)) };
        });
}

std::vector<int> Turns::GamesFor(int ability, size_t enough) const
{
    std::vector<int> games;
    const auto add = [&](auto&& trains) {
        for (const Facts::Game& game : call.facts.games)
            if (game.isForTasks && (isReader || !game.isForReaders) && trains(game))
                games.push_back(game.id);
    };
    add([&](const Facts::Game& game) { return game.ability == ability; });
    if (games.size() < enough)
        add([&](const Facts::Game& game) {
            const auto isOfAbility = [&](int part) { return part / 100 == ability / 10; };
            return game.ability != ability && std::ranges::any_of(game.parts, isOfAbility);
        });
    if (!readsAlone.empty()) // Who reads meets words at once, and who doesn't gets to know the other games first.
        std::ranges::stable_partition(
            games, [&](int game) { return call.facts.FindGame(game)->isForReaders == (readsAlone == "1"); });
    const auto waited = [&](int game) { // Where two have waited alike, the one that came less often lately goes first.
        const auto found = last.find(game);
        if (found == last.end())
            return std::pair(day, 0);
        constexpr int sooner = 3; // What was lost or skipped comes again in a third of the time.
        const auto& [lastDay, isWon, timesLately] = found->second;
        return std::pair((day - lastDay) * (isWon ? 1 : sooner), -timesLately);
    };
    std::ranges::stable_sort(games, std::greater(), waited);
    return games;
}

bool Turns::IsRested(int game, int days) const
{
    const auto found = last.find(game);
    return found == last.end() || day - found->second.day >= days;
}

int Turns::LastDay(int ability) const
{
    int latest = 0;
    for (const int game : GamesFor(ability))
        if (const auto found = last.find(game); found != last.end())
            latest = std::max(latest, found->second.day);
    return latest;
}

int Turns::TimesLately(int ability) const
{
    int times = 0;
    for (const int game : GamesFor(ability))
        if (const auto found = last.find(game); found != last.end())
            times += found->second.timesLately;
    return times;
}

std::vector<int> Exactly(size_t count, std::vector<int> games)
{
    for (size_t i = 0; !games.empty() && games.size() < count; ++i)
        games.push_back(games[i]);
    games.resize(std::min(games.size(), count));
    return games;
}

bool IsSchoolchild(const Call& call) { return IsSchoolchild(call, ProfileOf(call)); }

bool IsSchoolchild(const Call& call, const SimpleUserInfo& profile)
{
    constexpr int64_t year = 31'556'952'000;
    return profile.birthday() ? profile.birthday() <= call.now - 7 * year : profile.agetype() == AGE_TYPE_7_10;
}

}
