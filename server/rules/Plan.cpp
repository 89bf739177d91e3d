// The daily plan, what the parents want of it, and the calendar of the days trained.
#include "server/rules/Plan.h"
#include "server/rules/Account.h"
#include "server/rules/Skill.h"

namespace server {

using namespace protocol;

namespace {

std::vector<int> WishedAbilities(const Call& call)
{
    // Each age has the same preferences under numbers of its own: 1 to 4, 5 to 8, 9 to 12.
    const size_t preference = static_cast<size_t>(NumberIn(call.Note("preference")));
    return preference ? call.facts.preferences[(preference - 1) % call.facts.preferences.size()] : std::vector<int>();
}

// The parents were asked at the first start: such as whether the child sits still for a story.
bool IsHardForChild(const Call& call, int ability)
{
    return std::ranges::any_of(call.facts.questions, [&](const std::pair<int, int>& question) {
        return question.second == ability && call.Note("answer/" + std::to_string(question.first)) == "B";
    });
}

// All six abilities come in turn, at first those that the child finds hard, and those that the parents have chosen
// every day.
std::vector<int> AbilitiesInTurn(const Call& call, const Turns& turns)
{
    std::vector<int> abilities { 10, 40, 60, 20, 30, 50 };
    std::ranges::stable_partition(abilities, [&](int ability) { return IsHardForChild(call, ability); });
    std::ranges::stable_sort(
        abilities, {}, [&](int ability) { return std::pair(turns.LastDay(ability), turns.TimesLately(ability)); });
    std::ranges::stable_partition(
        abilities, [wished = WishedAbilities(call)](int ability) { return std::ranges::count(wished, ability) > 0; });
    return abilities;
}

// A day's games take a minute for each year at which the child plays. The one that brings these nearest to it; 0 when
// none does
int FindFurtherGame(
    const Call& call, const Turns& turns, const std::vector<int>& abilities, const std::vector<int>& games)
{
    const auto secondsOf = [&](int id) {
        const Facts::Game& game = *call.facts.FindGame(id);
        return game.SecondsOf(OwnLevel(call, game));
    };
    double missing = 60 * SkillOf(call).Mean();
    for (const int game : games)
        missing -= secondsOf(game);
    int further = 0;
    double nearest = std::abs(missing);
    for (const int ability : abilities)
        for (const int game : turns.GamesFor(ability)) {
            constexpr int week = 7; // Or the longest games would come again and again.
            if (std::ranges::count(games, game) || !turns.IsRested(game, week))
                continue;
            if (const double off = std::abs(missing - secondsOf(game)); off < nearest) {
                nearest = off;
                further = game;
            }
        }
    return further;
}

// Three games of three abilities, and often a fourth
std::vector<int> GamesOf(const Call& call, int day)
{
    constexpr size_t usual = 3;
    const Turns turns(call, Course::plan, day);
    std::vector<int> abilities = AbilitiesInTurn(call, turns), games;
    for (const bool mustRest : { true, false }) // An ability whose games were all there just now lets others go first.
        for (int& ability : abilities) {
            const std::vector<int> all = turns.GamesFor(ability);
            const auto next = std::ranges::find_if(all,
                [&](int game) { return std::ranges::count(games, game) == 0 && (!mustRest || turns.IsRested(game)); });
            if (next == all.end() || games.size() == usual)
                continue;
            games.push_back(*next);
            ability = 0; // It has its place.
        }
    const bool hasFilm = day == 1;
    if (const int further = hasFilm ? 0 : FindFurtherGame(call, turns, abilities, games))
        games.push_back(further);
    return games;
}

bool IsVideoSeen(const Call& call)
{
    return call.store.Number("SELECT value FROM note WHERE user = ? AND name = 'action/26/'", { call.User() });
}

ErrorCode TellTasks(Call& call)
{
    RequestTaskList_S2C& answer = *call.answer.mutable_requesttasklist();
    const int day = Course(call, Course::plan).FindDay(call.request.requesttasklist().days());
    if (!day)
        return ERROR_TASK_PLAY_LOCK;
    FillTask(call, day, *answer.mutable_tasks());
    answer.set_taskday(day);

    // The strip shows the block of thirty days that holds today and the one before it, whose reports can be read again,
    // with an assessment after every fifth.
    const int block = (CurrentDay(call) - 1) / 30 * 30;
    for (int card = std::max(block - 30, 0) + 1; card <= block + 30; ++card) {
        for (const TaskHeadCardEnum kind : { TASK, SURVEY }) {
            if (kind == SURVEY && card % 5)
                continue;
            TaskHeadCard& head = *answer.add_taskheadcard();
            head.set_taskheadcardenum(kind);
            head.set_days(card);
        }
    }
    return fine;
}

ErrorCode KeepSurveyDay(Call& call)
{
    const ReportUserTaskSurveyStatus_C2S& report = call.request.reportusertasksurveystatus();
    call.Keep("surveyDay/" + std::to_string(report.days()), report.isskip() ? "skipped" : "done");
    return fine;
}

ErrorCode KeepTaskHard(Call& call)
{
    call.Keep("hard", std::to_string(call.request.requestresettaskhard().hard()));
    return fine;
}

ErrorCode ChoosePreference(Call& call)
{
    const RequestUserTrainingPreferences_C2S& ask = call.request.requestusertrainingpreferences();
    // Older apps leave out that a child does not read yet, and say nothing at all. Who only asks sends no body.
    const bool isLeftOut = call.request.has_requestusertrainingpreferences() && ask.preferencesid().empty()
        && call.Note("isLanguage").empty();
    if (ask.has_islanguage() || isLeftOut) {
        call.Keep("isLanguage", ask.islanguage() ? "1" : "0");
        DealAnew(call);
    }
    if (!ask.preferencesid().empty()) {
        const double id = NumberIn(ask.preferencesid());
        if (id < 0 || id > 12 || id != static_cast<int>(id))
            return ERROR_PARAM_ERROR; // The screen would refuse to show it.
        const std::vector<int> before = WishedAbilities(call);
        call.Keep("preference", TextOf(id));
        if (WishedAbilities(call) != before)
            DealAnew(call);
    }
    const std::string kept = call.Note("preference");
    call.answer.mutable_requestusertrainingpreferences()->set_preferencesid(kept.empty() ? "0" : kept);
    return fine;
}

// A child may have played thousands of times, and everybody waits meanwhile: so each row only gives what is needed of
// it.
ErrorCode TellDates(Call& call)
{
    const RequestUserDateTrainingStatus_C2S& ask = call.request.requestuserdatetrainingstatus();
    constexpr int64_t day = 24 * 3600 * 1000;
    const std::string first = ask.startdate().empty() ? DateOf(call.now - 365 * day) : ask.startdate();
    const std::string last = ask.enddate().empty() ? DateOf(call.now) : ask.enddate();
    struct Date {
        bool hasTrained = false, hasJoined = false, hasPlayed = false, hasFinished = false;
    };
    std::map<std::string, Date> dates;
    Date* same = nullptr;
    int64_t quarter = -1; // of an hour, the last one. All of it is on one date, in every zone.
    call.store.Each(
        "SELECT started, slot <> 0, settled <> 0 AND NOT isSkipped FROM play WHERE user = ? AND NOT isTeach",
        { call.User() }, [&](const Row& row) {
            if (const int64_t now = row.Number(0) / 900'000; std::exchange(quarter, now) != now)
                same = &dates[DateOf(row.Number(0))];
            same->hasPlayed = true;
            same->hasJoined |= row.Number(1) != 0;
            same->hasFinished |= row.Number(2) != 0;
        });
    call.store.Each(
        "SELECT COALESCE((SELECT MAX(started) FROM slot JOIN play ON play.slot = slot.id AND play.user = slot.user "
        "  WHERE slot.user = ?1 AND slot.course = 0 AND slot.day = day.day AND settled AND started <= reported), "
        "finished) FROM day WHERE user = ?1 AND course = 0 AND finished",
        { call.User() }, [&](const Row& row) {
            Date& date = dates[DateOf(row.Number(0))];
            date.hasTrained = date.hasJoined = true;
        });
    for (auto date = dates.lower_bound(first); date != dates.end() && date->first <= last; ++date) {
        DateTrainingStatusItem& item = *call.answer.mutable_requestuserdatetrainingstatus()->add_list();
        item.set_date(date->first);
        item.set_hasfinishedtrain(date->second.hasTrained);
        item.set_hasjoinedtrain(date->second.hasJoined);
        item.set_hasjoinedgame(date->second.hasPlayed);
        item.set_hasfinishedgame(date->second.hasFinished);
    }
    return fine;
}

const Rule rules[] = {
    { REQUEST_TASK_LIST_C2S, TellTasks },
    { REPORT_USER_TASK_SURVEY_STATUS_C2S, KeepSurveyDay },
    { REQUEST_RESET_TASK_HARD_C2S, KeepTaskHard },
    { REQUEST_USER_TRAINING_PREFERENCES_C2S, ChoosePreference },
    { REQUEST_USER_DATE_TRAINING_STATUS_C2S, TellDates },
};

}

int CurrentDay(const Call& call) { return Course(call, Course::plan).FindDay(0); }

void FillTask(const Call& call, int day, Task& task)
{
    const Course plan(call, Course::plan);
    if (day > plan.LastDay())
        plan.Open(day, GamesOf(call, day));

    const bool hasVideo = day == 1; // The device reports a video once for each user.
    task.set_index(day);
    plan.FillItems(day, *task.mutable_items());
    if (hasVideo && !IsVideoSeen(call)) // It comes first.
        for (TaskItem& item : *task.mutable_items())
            item.set_enable(false);
    task.set_enable(true);
    task.set_cornermarker(false);
    task.set_acctrainingdays(plan.IsOver(day) ? day : day - 1);
    task.set_tasksumcount(task.items_size() + 1 + hasVideo);
    task.set_taskfinishcount(plan.CountDone(day) + (plan.ReportedAt(day) != 0) + (hasVideo && IsVideoSeen(call)));
    task.set_ishasvideo(hasVideo);
    task.set_themeid((day - 1) % 4 + 1);
}

void DealAnew(const Call& call)
{
    for (const int id : { Course::plan, int(TRAINING_CAMP_ABILITY_MEMORY), int(TRAINING_CAMP_ABILITY_LOGIC),
             int(TRAINING_CAMP_ABILITY_FOCUS) }) {
        const Course course(call, id);
        const int day = course.LastDay();
        if (day && !course.IsOver(day) && !course.IsBegun(day))
            course.DealAnew(day, id == Course::plan ? GamesOf(call, day) : GamesOfCamp(call, id, day));
    }
}

void FinishPlace(Call& call, int64_t place, bool isSuccess, int star)
{
    int course = -1, day = 0;
    call.store.Each("SELECT course, day FROM slot WHERE id = ? AND user = ? AND NOT isDone", { place, call.User() },
        [&](const Row& row) {
            course = static_cast<int>(row.Number(0));
            day = static_cast<int>(row.Number(1));
        });
    call.store.Run(
        "UPDATE slot SET isDone = 1, isSuccess = MAX(isSuccess, ?), star = MAX(star, ?) WHERE id = ? AND user = ?",
        { isSuccess, star, place, call.User() });
    if (course != Course::plan || !Course(call, Course::plan).IsPlayed(day))
        return;
    // The day's report is ready: said now, and again to every new connection until it is confirmed.
    Msg_S2C notice;
    notice.set_protoid(ALERT_NEW_NOTICE_S2C);
    notice.mutable_alertnewnotice()->add_alertenum(ALERT_DAILY_REPORT);
    call.Keep("notice", notice.SerializeAsString());
    call.pushes.push_back({ call.User(), "", notice.SerializeAsString() });
}

void CloseDay(const Call& call, int day)
{
    const Course plan(call, Course::plan);
    if (!plan.IsPlayed(day) || !plan.ReportedAt(day) || (day == 1 && !IsVideoSeen(call)))
        return;
    plan.MarkOver(day);
    if (SimpleUserInfo profile = ProfileOf(call); !profile.isfinishfirstdaytask()) {
        profile.set_isfinishfirstdaytask(true);
        KeepProfile(call, profile);
    }
}

}
