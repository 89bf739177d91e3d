// What parents read of a day's training and of their child's abilities.
#include "server/rules/Plan.h"
#include "server/rules/Skill.h"
#include <cmath>
#include <ctime>

namespace server {

using namespace protocol;

namespace {

constexpr int abilities[] = { 10, 20, 30, 40, 50, 60 };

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
        call.store.Each("SELECT SUM(seconds), MIN(started), MAX(settled) FROM play WHERE slot = ? AND user = ?",
            { place.id, call.User() }, [&](const Row& row) {
                seconds += row.Number(0);
                begin = std::min(begin, row.Number(1));
                end = std::max(end, row.Number(2));
            });
    }
    // What came with another birthday is no progress.
    for (const int64_t since : { SkillSince(call), static_cast<int64_t>(NumberIn(call.Note("ageFollowed"))) })
        if (since <= end)
            begin = std::max(begin, since);
    const std::map<int, float> before = AbilitiesAt(call, begin), after = AbilitiesAt(call, end);
    float sum = 0;
    for (const int ability : abilities) {
        TaskAbilityProgress& progress = *answer.add_chatdata();
        progress.set_ability(Ability(ability));
        progress.set_value(after.at(ability) / 100);
        progress.set_abilityvalue(std::round(after.at(ability) * 10) / 10); // The app cuts it there.
        progress.set_upvalue(std::max(after.at(ability) - before.at(ability), 0.f) / 100);
        sum += after.at(ability);
    }
    answer.set_eivalue(std::round(sum / 6 * 10) / 10);
    // The suggestion praises the ability that rose most; when none did, it tells how to practise the weakest.
    const auto most = std::ranges::max_element(abilities, {}, [&](int one) { return after.at(one) - before.at(one); });
    const auto weakest = std::ranges::min_element(abilities, {}, [&](int one) { return after.at(one); });
    answer.set_drsuggest(after.at(*most) > before.at(*most) ? *most / 10 : *weakest / 10 + 6);

    plan.MarkReported(day);
    CloseDay(call, day);
    answer.set_reporttime(plan.TrainedAt(day)); // Parents may read it days later.
    answer.set_isfinishtask(true);
    answer.set_exceeduserrate(OutdoneBy(call, day, answer.sumstar(), static_cast<int>(places.size())));
    answer.set_sumtime(seconds);
    answer.set_finishnum(static_cast<int>(places.size()));
    answer.set_taskdifficulty(DifficultyOf(call, day));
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

// The last `count` days with play, oldest first; before the first one the value stands at its beginning.
void FillCurve(const Call& call, Ability ability, int count, TrainingAbilityChat& curve)
{
    count = std::clamp(count, 1, 31);
    std::vector<int64_t> ends;
    call.store.Each("SELECT MAX(settled) FROM play WHERE user = ? AND settled > 0 "
                    "GROUP BY date(started / 1000, 'unixepoch', 'localtime') ORDER BY 1 DESC LIMIT ?",
        { call.User(), count }, [&](const Row& row) { ends.push_back(row.Number(0)); });
    ends.resize(count);
    curve.set_ability(ability);
    for (const int64_t end : std::vector(ends.rbegin(), ends.rend()))
        curve.add_value(std::round(AbilitiesAt(call, end).at(ability) * 10) / 10);
}

ErrorCode TellAbility(Call& call)
{
    const RequestUserTrainingAbility_C2S& ask = call.request.requestusertrainingability();
    call.Keep("springBox", "shown");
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
    // A new tip each week.
    const std::time_t seconds = call.now / 1000;
    std::tm local;
    localtime_r(&seconds, &local);
    char week[16];
    answer.set_groupmark({ week, std::strftime(week, sizeof week, "%G-%V", &local) });
    return fine;
}

ErrorCode TellCurve(Call& call)
{
    const RequestUserTrainingAbilityChart_C2S& ask = call.request.requestusertrainingabilitychart();
    FillCurve(call, ask.ability(), ask.num(), *call.answer.mutable_requestusertrainingabilitychart()->mutable_chat());
    return fine;
}

// The mean of all abilities, now and at earlier moments so many days apart, oldest first.
ErrorCode TellBrainValues(Call& call)
{
    const RequestUserReportBrains_C2S& ask = call.request.requestuserreportbrains();
    const int64_t interval = std::clamp(ask.changevalueinterval(), 1, 365) * 24 * 3600 * 1000LL;
    for (int i = std::clamp(ask.changevaluecount(), 1, 31) - 1; i >= 0; --i) {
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
