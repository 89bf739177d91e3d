// What parents read of a day's training and of their child's abilities.
#include "server/rules/Plan.h"
#include "server/rules/Skill.h"
#include <cmath>
#include <ctime>

namespace server {

using namespace protocol;

namespace {

// How many of a hundred children of its age had fewer stars for each game on that day of theirs: some have a game more.
// "" when none had, or while there are too few to compare with. The newest thousand speak for all: whoever else asks
// something waits meanwhile.
std::string OutdoneBy(const Call& call, int day, int stars, int games)
{
    constexpr int enough = 30;
    int others = 0, outdone = 0;
    const bool isSchoolchild = IsSchoolchild(call);
    call.store.Each(
        "SELECT SUM(star), COUNT(*), profile FROM slot JOIN user ON user.id = slot.user WHERE course = 0 AND day = ?1 "
        "AND slot.user <> ?2 AND slot.user IN (SELECT DISTINCT user FROM slot WHERE course = 0 AND day = ?1 "
        "ORDER BY user DESC LIMIT 1000) GROUP BY slot.user HAVING MIN(isDone) = 1",
        { day, call.User() }, [&](const Row& row) {
            SimpleUserInfo profile;
            profile.ParseFromString(row.Text(2));
            if (IsSchoolchild(call, profile) != isSchoolchild)
                return;
            ++others;
            outdone += row.Number(0) * games < stars * row.Number(1);
        });
    return others >= enough && outdone ? std::to_string(std::clamp(100 * outdone / others, 1, 99)) : "";
}

std::string DifficultyNote(int day) { return "difficulty/" + std::to_string(day); }

// What the parents thought of that day's games; 0 when they said nothing
TaskDifficulty DifficultyOf(const Call& call, int day)
{
    return TaskDifficulty(static_cast<int>(NumberIn(call.Note(DifficultyNote(day)))));
}

// What is spoken about a day: 1 to 6 praise an ability that has risen, the one whose praise was heard longest ago; 7 to
// 12 tell how to practise a weak one, once a week at most; 13 that the child is still being got to know, once. 0: none
int SuggestionOf(
    const Call& call, int day, const std::map<int, float>& abilities, bool isKnown, const std::vector<int>& risen)
{
    constexpr int advice = 6, gettingToKnow = 13;
    const std::string note = "suggestion/";
    if (const std::string told = call.Note(note + std::to_string(day)); !told.empty())
        return static_cast<int>(NumberIn(told));

    std::map<int, int> heard; // on which day each was told last
    int advised = 0;
    call.store.Each("SELECT CAST(substr(name, ?2) AS INTEGER) day, value FROM note "
                    "WHERE user = ?1 AND name BETWEEN 'suggestion/0' AND 'suggestion/:' AND day < ?3 ORDER BY day",
        { call.User(), std::ssize(note) + 1, day }, [&](const Row& row) {
            const int told = static_cast<int>(NumberIn(row.Text(1)));
            heard[told] = static_cast<int>(row.Number(0));
            if (told > advice && told < gettingToKnow)
                advised = heard[told];
        });
    const auto [weakest, strongest] =
        std::ranges::minmax_element(abilities, {}, [](const auto& ability) { return ability.second; });
    constexpr float alike = 1;                      // a fifth of a year
    constexpr double week = 6.5 * 24 * 3600 * 1000; // It may be an hour earlier than the last time.
    const bool isAdviceDue = strongest->second - weakest->second >= alike
        && (!advised || double(call.now - Course(call, Course::plan).ReportedAt(advised)) >= week);
    const auto praised = std::ranges::min_element(risen, {}, [&](int ability) { return heard[ability / 10]; });
    const int chosen = !isKnown  ? (heard.contains(gettingToKnow) ? 0 : gettingToKnow)
        : isAdviceDue            ? weakest->first / 10 + advice
        : praised != risen.end() ? *praised / 10
                                 : 0;
    call.Keep(note + std::to_string(day), std::to_string(chosen));
    return chosen;
}

ErrorCode TellReport(Call& call)
{
    const int day =
        call.request.requestuserreport().days() > 0 ? call.request.requestuserreport().days() : CurrentDay(call);
    const Course plan(call, Course::plan);
    const std::vector<Course::Place> places = plan.Places(day);
    if (!plan.IsPlayed(day))
        return ERROR_TASK_REPORT_ERROR;

    RequestUserReport_S2C& answer = *call.answer.mutable_requestuserreport();
    int64_t seconds = 0, begin = call.now, end = 0;
    for (const Course::Place& place : places) {
        answer.set_sumstar(answer.sumstar() + place.star);
        call.store.Each(
            "SELECT SUM(seconds), MIN(started), MAX(settled) FROM play WHERE slot = ? AND user = ? AND started <= ?",
            { place.id, call.User(), plan.EndOf(day) }, [&](const Row& row) {
                seconds += row.Number(0);
                begin = std::min(begin, row.Number(1));
                end = std::max(end, row.Number(2));
            });
    }
    const std::optional<int64_t> known = ComparableSince(call, end);
    begin = std::max(begin, known.value_or(end)); // What is only found out is no progress.
    const std::map<int, float> before = AbilitiesAt(call, begin), after = AbilitiesAt(call, end);
    std::vector<int> risen;
    float sum = 0;
    for (const auto& [ability, value] : after) {
        // What a child plays tells of its other abilities, too. But only what was trained has been gained today.
        const bool isTrained = std::ranges::any_of(places, [&](const Course::Place& place) {
            const Facts::Game* game = call.facts.FindGame(place.game);
            return game && game->ability == ability && place.star >= 2;
        });
        const float gained = isTrained ? std::max(value - before.at(ability), 0.f) : 0;
        if (gained > 0)
            risen.push_back(ability);
        TaskAbilityProgress& progress = *answer.add_chatdata();
        progress.set_ability(Ability(ability));
        progress.set_value(value / 100);
        progress.set_abilityvalue(value);
        progress.set_upvalue(gained / 100);
        sum += value;
    }
    answer.set_eivalue(std::round(sum / 6 * 10) / 10);
    answer.set_drsuggest(SuggestionOf(call, day, after, known.has_value(), risen));

    plan.MarkReported(day);
    CloseDay(call, day);
    answer.set_reporttime(plan.TrainedAt(day)); // Parents may read it days later.
    answer.set_isfinishtask(true);
    answer.set_exceeduserrate(OutdoneBy(call, day, answer.sumstar(), static_cast<int>(places.size())));
    answer.set_sumtime(seconds);
    answer.set_finishnum(static_cast<int>(places.size()));
    answer.set_taskdifficulty(DifficultyOf(call, day));
    if (!known && !ComparableSince(call, call.now)) // An old report may be read long after.
        answer.set_tipsid("GETTING_TO_KNOW");
    return fine;
}

// Closing the report says 0 when the parents chose nothing; that never takes back what they chose before.
ErrorCode KeepDifficulty(Call& call)
{
    const ReportUserTaskDifficulty_C2S& report = call.request.reportusertaskdifficulty();
    if (!report.taskdifficulty())
        return fine;
    const auto years = [](TaskDifficulty felt) { return felt == TOO_DIFFICULT ? -0.5 : felt == SO_EASY ? 0.5 : 0; };
    WishHarder(call, years(report.taskdifficulty()) - years(DifficultyOf(call, report.days())));
    call.Keep(DifficultyNote(report.days()), std::to_string(report.taskdifficulty()));
    return fine;
}

// `count` moments up to the last play, oldest first: a week apart, or closer while the child is not known for so long.
// None before they are a day apart.
void FillCurve(const Call& call, Ability ability, int count, TrainingAbilityChat& curve)
{
    curve.set_ability(ability);
    count = std::clamp(count, 1, 31);
    constexpr int64_t day = 24 * 3600 * 1000;
    const int64_t apart = std::min(7 * day, KnownFor(call) / std::max(count - 1, 1));
    if (apart < day)
        return;
    const int64_t last = call.store.Number("SELECT MAX(settled) FROM play WHERE user = ?", { call.User() });
    for (int i = count - 1; i >= 0; --i)
        curve.add_value(AbilitiesAt(call, last - i * apart).at(ability));
}

ErrorCode TellAbility(Call& call)
{
    const RequestUserTrainingAbility_C2S& ask = call.request.requestusertrainingability();
    call.Keep("springBox", std::to_string(call.now));
    RequestUserTrainingAbility_S2C& answer = *call.answer.mutable_requestusertrainingability();
    std::vector<int> parts; // of the games played last
    call.store.Each(
        "SELECT game, MAX(settled) last FROM play WHERE user = ? AND settled > 0 GROUP BY game ORDER BY last DESC",
        { call.User() }, [&](const Row& row) {
            if (const Facts::Game* game = call.facts.FindGame(static_cast<int>(row.Number(0))))
                for (const int part : game->parts)
                    if (parts.size() < 5 && !std::ranges::count(parts, part))
                        parts.push_back(part);
        });
    for (const int part : parts)
        answer.add_arrays(part);
    FillCurve(call, ask.ability(), ask.num(), *answer.mutable_chat());
    const Course plan(call, Course::plan);
    const int day = CurrentDay(call);
    answer.set_button(plan.IsBegun(day) && !plan.IsOver(day) ? VALUE_BY_OLD : VALUE_BY_NEW);
    // A new tip each week, for each child of a device
    const std::time_t seconds = call.now / 1000;
    std::tm local;
    localtime_r(&seconds, &local);
    char week[16];
    answer.set_groupmark(
        std::string(week, std::strftime(week, sizeof week, "%G-%V/", &local)) + std::to_string(call.User()));
    return fine;
}

ErrorCode TellCurve(Call& call)
{
    const RequestUserTrainingAbilityChart_C2S& ask = call.request.requestusertrainingabilitychart();
    FillCurve(call, ask.ability(), ask.num(), *call.answer.mutable_requestusertrainingabilitychart()->mutable_chat());
    return fine;
}

// The mean of all abilities, now and at earlier moments so many days apart, oldest first; none from before the child
// was known.
ErrorCode TellBrainValues(Call& call)
{
    const RequestUserReportBrains_C2S& ask = call.request.requestuserreportbrains();
    const int64_t interval = std::clamp(ask.changevalueinterval(), 1, 365) * 24 * 3600 * 1000LL;
    const int64_t known = ComparableSince(call, call.now).value_or(call.now);
    for (int i = std::clamp(ask.changevaluecount(), 1, 31) - 1; i >= 0; --i) {
        if (call.now - i * interval < known)
            continue;
        float sum = 0;
        for (const auto& [ability, value] : AbilitiesAt(call, call.now - i * interval))
            sum += value;
        call.answer.mutable_requestuserreportbrains()->add_changevalue(sum / 6);
    }
    return fine;
}

const Rule rules[] = {
    { REQUEST_USER_REPORT_C2S, TellReport },
    { REPORT_USER_TASK_DIFFICULTY_C2S, KeepDifficulty },
    { REQUEST_USER_TRAINING_ABILITY_C2S, TellAbility },
    { REQUEST_USER_TRAINING_ABILITY_CHART_C2S, TellCurve },
    { REQUEST_USER_REPORT_BRAINS_C2S, TellBrainValues },
};

}

}
