// The daily plan, the extra training of one ability, and the camps.
#include "server/rules/Training.h"
#include "server/rules/Account.h"
#include <charconv>
#include <cmath>

using namespace protocol;

namespace {

// Deals games into days and follows how they are finished. The plan, the extra trainings and the
// camps share the tables of days and slots and differ by their course number. A day is dealt when
// it is first asked for and then read back from the store; for the plan and the camps, OpenDay
// first decides whether it may be seen. FinishSlot records a result, while MarkReported and
// CloseDay set the time that opens the next day: a camp's day ends with its report, a day of the
// plan only when games, report and, on day 1, the video are complete.
constexpr int gamesOfPlanDay = 3;
constexpr int gamesOfCampDay = 4;

bool IsVideoSeen(const Call& call)
{
    // The name must match what NoteOf in the settings builds for type 26 without a parameter. The
    // kept "1" or "0" is read as a number, and a missing note counts as not seen.
    return call.store.Number("SELECT value FROM note WHERE user = ? AND name = 'action/26/'", { call.User() });
}

bool IsOver(const Call& call, int course, int day)
{
    // The time of finishing serves as the flag. A day that was never dealt is not over.
    return call.store.Number(
        "SELECT finished FROM day WHERE user = ? AND course = ? AND day = ?", { call.User(), course, day });
}

int LastDay(const Call& call, int course)
{
    // 0 while the course has no day yet.
    return static_cast<int>(
        call.store.Number("SELECT MAX(day) FROM day WHERE user = ? AND course = ?", { call.User(), course }));
}

void AddDay(const Call& call, int course, int day, const std::vector<int>& games)
{
    // Callers compare with LastDay first, so that no day is dealt twice. The slots are inserted in
    // the order of play, which SlotsOf restores by id.
    call.store.Run("INSERT INTO day(user, course, day) VALUES(?, ?, ?)", { call.User(), course, day });
    for (const int game : games)
        call.store.Run(
            "INSERT INTO slot(user, course, day, game) VALUES(?, ?, ?, ?)", { call.User(), course, day, game });
}

// The games that suit the child, beginning with another one each day.
std::vector<int> GamesFor(const Call& call, int ability, int day)
{
    std::vector<int> games;
    const bool isReader = IsSchoolchild(call);
    for (const Facts::Game& game : call.facts.games)
        if (game.ability == ability && game.isForTasks && (isReader || !game.isForReaders))
            games.push_back(game.id);
    // The remainder needs at least one game. With five games, day 7 begins with the third, and the
    // ones before it move to the end.
    if (!games.empty())
        std::ranges::rotate(games, games.begin() + day % std::ssize(games));
    return games;
}

// Cut, or begun again where there are too few.
std::vector<int> Exactly(size_t count, std::vector<int> games)
{
    // The index also runs over what was appended, so two games a, b become a, b, a, b for a count
    // of four. An empty list stays empty, as there is nothing to repeat.
    for (size_t i = 0; !games.empty() && games.size() < count; ++i)
        games.push_back(games[i]);
    // The minimum keeps resize from filling up with game 0.
    games.resize(std::min(games.size(), count));
    return games;
}

std::vector<int> GamesOfPlanDay(const Call& call, int day)
{
    // All six abilities in two days, and the one that the parents have chosen every day.
    std::vector<int> abilities { 10, 40, 60, 20, 30, 50 };
    // Odd days begin with 10, 40, 60 and even ones with 20, 30, 50. The other three stay behind
    // them and step in where an ability has no suitable game.
    if (day % 2 == 0)
        std::ranges::rotate(abilities, abilities.begin() + gamesOfPlanDay);
    const size_t preference = static_cast<size_t>(NumberIn(call.Note("preference")));
    // 0, which also stands for a missing note, means no preference. The others count from 1, hence
    // the index one lower.
    if (preference >= 1 && preference <= call.facts.preferredAbility.size()) {
        const auto chosen = std::ranges::find(abilities, call.facts.preferredAbility[preference - 1]);
        // Only the part up to the chosen ability is rotated, so the others keep their order. With
        // 20 chosen, day 1 becomes 20, 10, 40, and 60 drops out.
        if (chosen != abilities.end())
            std::rotate(abilities.begin(), chosen, chosen + 1);
    }

    std::vector<int> games;
    // An ability usually has its turn every second day, so half the day number moves on by one
    // each time: days 1, 3, 5 give 0, 1, 2, and no game is passed over. A preferred one that comes
    // daily has the same game on days 2 and 3.
    for (const int ability : abilities)
        if (const std::vector<int> suitable = GamesFor(call, ability, day / 2); !suitable.empty())
            games.push_back(suitable[0]);
    return Exactly(gamesOfPlanDay, games);
}

// The day asked for, or 0 when it is still closed: the next one opens when its forerunner is over.
int OpenDay(const Call& call, int course, int asked)
{
    const int last = LastDay(call, course);
    // Who names no day gets the last one dealt, even if it is over. The next must be asked for by
    // its number.
    if (asked <= 0)
        return std::max(last, 1);
    // With 4 as the last day, 1 to 4 are open, 5 only once day 4 is over, and 6 not at all. In a
    // new course day 1 is open, though it has no forerunner.
    return asked <= std::max(last, 1) || (asked == last + 1 && IsOver(call, course, last)) ? asked : 0;
}

void FillItems(const Call& call, int course, int day, google::protobuf::RepeatedPtrField<TaskItem>& items)
{
    // True while all slots so far are done, so that only the first open one can be enabled. After
    // one done slot of three, the second is enabled and the third locked. A done slot is neither.
    bool isNext = true;
    for (const Slot& slot : SlotsOf(call, course, day)) {
        TaskItem& item = *items.Add();
        item.set_recordid(slot.id);
        item.set_gameid(slot.game);
        item.set_finish(slot.isDone);
        item.set_enable(isNext && !slot.isDone);
        item.set_lock(!slot.isDone && !item.enable());
        item.set_success(slot.isSuccess);
        item.set_star(slot.star);
        isNext &= slot.isDone;
    }
}

int CountDone(const Call& call, int course, int day)
{
    return static_cast<int>(std::ranges::count_if(SlotsOf(call, course, day), &Slot::isDone));
}

ErrorCode TellTasks(Call& call)
{
    RequestTaskList_S2C& answer = *call.answer.mutable_requesttasklist();
    const int day = OpenDay(call, plan, call.request.requesttasklist().days());
    if (!day)
        return ERROR_TASK_PLAY_LOCK;
    // OpenDay lets through at most one day beyond the last, so the days have no gaps. It has to be
    // dealt before FillTask reads its slots.
    if (day > LastDay(call, plan))
        AddDay(call, plan, day, GamesOfPlanDay(call, day));
    FillTask(call, day, *answer.mutable_tasks());
    answer.set_taskday(day);

    // The strip shows the block of thirty days that holds today.
    const int first = (CurrentDay(call) - 1) / 30 * 30 + 1;
    // Whole division finds the block: day 30 still shows 1 to 30, and day 31 shows 31 to 60.
    for (int card = first; card < first + 30; ++card) {
        for (const TaskHeadCardEnum kind : { TASK, SURVEY }) {
            // Every fifth day has a second card for the survey, right after that of its tasks: 36
            // cards in all.
            if (kind == SURVEY && card % 5)
                continue;
            TaskHeadCard& head = *answer.add_taskheadcard();
            head.set_taskheadcardenum(kind);
            head.set_days(card);
        }
    }
    return fine;
}

ErrorCode TellExtraTraining(Call& call)
{
    const int training = call.request.requesttaskgames().taskid();
    const int ability = call.facts.AbilityOfTraining(training);
    if (!ability)
        return ERROR_TASK_NULL;
    std::string date = DateOf(call.now);
    std::erase(date, '-');
    // Year, month and day without dashes form one number that grows with the calendar, so it
    // serves as the day and can be compared. Each training is a course of its own and gets its
    // games once a date.
    const int course = extraTraining + training, today = std::stoi(date);
    if (LastDay(call, course) < today) {
        std::vector<int> games = GamesFor(call, ability, today);
        // Cut to four at most, but not repeated as in the camps: an ability with two games gives
        // two.
        games.resize(std::min<size_t>(games.size(), 4));
        AddDay(call, course, today, games);
    }
    // Asked again, as a day may just have been added.
    for (const Slot& slot : SlotsOf(call, course, LastDay(call, course))) {
        TaskGame& game = *call.answer.mutable_requesttaskgames()->add_games();
        game.set_gameid(slot.game);
        // The game was fixed when the day was dealt, but its level is asked for at each request.
        game.set_gamelevel(NextLevel(call, slot.game));
        game.set_isfinish(slot.isDone);
        game.set_recordid(slot.id);
    }
    return fine;
}

int AbilityOfCamp(TrainingCampEnum camp)
{
    switch (camp) {
    case TRAINING_CAMP_ABILITY_MEMORY:
        return ABILITY_MEMORY;
    case TRAINING_CAMP_ABILITY_LOGIC:
        return ABILITY_LOGIC;
    case TRAINING_CAMP_ABILITY_FOCUS:
        return ABILITY_FOCUS;
    default:
        // No ability has this number. Callers take it for a camp that does not exist and refuse.
        return 0;
    }
}

ErrorCode TellCampDay(Call& call)
{
    const RequestTrainingCampTaskList_C2S& ask = call.request.requesttrainingcamptasklist();
    RequestTrainingCampTaskList_S2C& answer = *call.answer.mutable_requesttrainingcamptasklist();
    // The number of the camp is also its course in the store, so it must not change once days are
    // kept.
    const int camp = ask.trainingcampenum(), ability = AbilityOfCamp(ask.trainingcampenum());
    if (!ability)
        return ERROR_PARAM_ERROR;
    const int day = OpenDay(call, camp, ask.days());
    if (!day)
        return ERROR_TASK_PLAY_LOCK;
    // All games of a camp's day train the one ability, and they repeat where fewer than four suit
    // the child.
    if (day > LastDay(call, camp))
        AddDay(call, camp, day, Exactly(gamesOfCampDay, GamesFor(call, ability, day)));
    FillItems(call, camp, day, *answer.mutable_taskitem());
    answer.set_trainingcamptaskday(day);
    answer.set_tasksumcount(gamesOfCampDay);
    answer.set_taskfinishcount(CountDone(call, camp, day) + (ReportedAt(call, camp, day) ? 1 : 0));
    return fine;
}

ErrorCode TellCampReport(Call& call)
{
    const RequestTrainingCampReport_C2S& ask = call.request.requesttrainingcampreport();
    RequestTrainingCampReport_S2C& answer = *call.answer.mutable_requesttrainingcampreport();
    const int camp = ask.trainingcampenum();
    // In a camp that has no day yet this is 0, and the report comes back empty and unmarked.
    const int day = ask.days() > 0 ? ask.days() : LastDay(call, camp);
    if (!AbilityOfCamp(ask.trainingcampenum()) || day > LastDay(call, camp))
        return ERROR_TASK_REPORT_ERROR;
    int64_t seconds = 0;
    for (const Slot& slot : SlotsOf(call, camp, day)) {
        answer.set_sumstar(answer.sumstar() + slot.star);
        answer.add_taskgameids(slot.game);
        // All plays of the slot count towards the time, also repeated ones, while the slot holds
        // only its best stars.
        seconds += call.store.Number("SELECT SUM(seconds) FROM play WHERE slot = ?", { slot.id });
    }
    answer.set_sumtime(seconds);
    // A report can be read earlier, but only with all games done does it end the day and open the
    // next. This has to come before the time is read below, so that the first report already shows
    // the kept one.
    if (CountDone(call, camp, day) == gamesOfCampDay)
        MarkReported(call, camp, day);
    const int64_t reported = ReportedAt(call, camp, day);
    answer.set_reporttime(reported ? reported : call.now);
    return fine;
}

ErrorCode TellTrainingDates(Call& call)
{
    const RequestUserDateTrainingStatus_C2S& ask = call.request.requestuserdatetrainingstatus();
    constexpr int64_t month = 31 * 24 * 3600 * 1000LL;
    // Dates are compared as text, which works because year, month and day stand in this order.
    // Both ends belong to the range.
    const std::string first = ask.startdate().empty() ? DateOf(call.now - month) : ask.startdate();
    const std::string last = ask.enddate().empty() ? DateOf(call.now) : ask.enddate();
    // A day's training is one of the plan.
    call.store.Each("SELECT date, MAX(trained), MAX(slot), MAX(played), MAX(done) FROM ("
                    "  SELECT date(started / 1000, 'unixepoch', 'localtime') date, 0 trained, slot <> 0 slot, 1 played,"
                    "    settled <> 0 AND NOT isSkipped done FROM play WHERE user = ?1 AND NOT isTeach"
                    "  UNION ALL SELECT date(finished / 1000, 'unixepoch', 'localtime'), 1, 1, 0, 0 FROM day"
                    "    WHERE user = ?1 AND course = 0 AND finished) "
                    "WHERE date BETWEEN ?2 AND ?3 GROUP BY date ORDER BY date",
        { call.User(), first, last }, [&](const Row& row) {
            // Plays and finished days of the plan meet in one row for each date, where the highest
            // flag wins. A skipped play counts as joined but not as finished, and a date with
            // neither gets no item.
            DateTrainingStatusItem& item = *call.answer.mutable_requestuserdatetrainingstatus()->add_list();
            item.set_date(row.Text(0));
            item.set_hasfinishedtrain(static_cast<int>(row.Number(1)));
            item.set_hasjoinedtrain(static_cast<int>(row.Number(2)));
            item.set_hasjoinedgame(static_cast<int>(row.Number(3)));
            item.set_hasfinishedgame(static_cast<int>(row.Number(4)));
        });
    return fine;
}

ErrorCode ChoosePreference(Call& call)
{
    const RequestUserTrainingPreferences_C2S& ask = call.request.requestusertrainingpreferences();
    // An empty id only asks for the kept choice.
    if (!ask.preferencesid().empty()) {
        const double id = NumberIn(ask.preferencesid());
        if (id < 0 || id > 12 || id != std::floor(id))
            return ERROR_PARAM_ERROR; // The screen would refuse to show it.
        // Written from the number, so "3.0" is kept as "3", and text without a number as "0". Days
        // already dealt are left as they are here.
        call.Keep("preference", TextOf(id));
        call.Keep("isLanguage", ask.islanguage() ? "1" : "0");
    }
    const std::string kept = call.Note("preference");
    call.answer.mutable_requestusertrainingpreferences()->set_preferencesid(kept.empty() ? "0" : kept);
    return fine;
}

ErrorCode KeepReminder(Call& call)
{
    // The whole message is one note, so a new reminder replaces days, time and switch together.
    call.Keep("reminder", call.request.reportresettrainingreminder().SerializePartialAsString());
    return fine;
}

ErrorCode TellReminder(Call& call)
{
    ReportResetTrainingReminder_C2S kept;
    // Without a note the message stays empty, and the defaults below apply.
    kept.ParsePartialFromString(call.Note("reminder"));
    RequestTrainingReminder_S2C& answer = *call.answer.mutable_requesttrainingreminder();
    *answer.mutable_days() = kept.days();
    answer.set_time(kept.time().empty() ? "19:00" : kept.time());
    answer.set_isreminder(kept.isreminder());
    return fine;
}

ErrorCode KeepTaskHard(Call& call)
{
    call.Keep("hard", std::to_string(call.request.requestresettaskhard().hard()));
    return fine;
}

ErrorCode SkipSurvey(Call& call)
{
    const ReportUserTaskSurveyStatus_C2S& report = call.request.reportusertasksurveystatus();
    // Evaluate writes "done" to the same note, and whichever comes later stands.
    call.Keep("surveyDay/" + std::to_string(report.days()), report.isskip() ? "skipped" : "done");
    return fine;
}

const Rule rules[] = {
    { REQUEST_TASK_LIST_C2S, TellTasks },
    { REQUEST_TASK_GAMES_C2S, TellExtraTraining },
    { REQUEST_TRAINING_CAMP_TASK_LIST_C2S, TellCampDay },
    { REQUEST_TRAINING_CAMP_REPORT_C2S, TellCampReport },
    { REQUEST_USER_DATE_TRAINING_STATUS_C2S, TellTrainingDates },
    { REQUEST_USER_TRAINING_PREFERENCES_C2S, ChoosePreference },
    { REPORT_RESET_TRAINING_REMINDER_C2S, KeepReminder },
    { REQUEST_TRAINING_REMINDER_C2S, TellReminder },
    { REQUEST_RESET_TASK_HARD_C2S, KeepTaskHard },
    { REPORT_USER_TASK_SURVEY_STATUS_C2S, SkipSurvey },
};

}

std::vector<Slot> SlotsOf(const Call& call, int course, int day)
{
    std::vector<Slot> slots;
    // The order by id is that of dealing, on which the unlocking in FillItems rests.
    call.store.Each("SELECT id, game, isDone, isSuccess, star FROM slot WHERE user = ? AND course = ? AND day = ? "
                    "ORDER BY id",
        { call.User(), course, day }, [&](const Row& row) {
            slots.push_back({ row.Number(0), static_cast<int>(row.Number(1)), row.Number(2) != 0, row.Number(3) != 0,
                static_cast<int>(row.Number(4)) });
        });
    return slots;
}

void FinishSlot(Call& call, int64_t slot, bool isSuccess, int star)
{
    // Has to be looked up before the update, which makes the slot done. For a slot done before, or
    // of another user, the course stays -1 and no notice follows, so playing a slot again does not
    // announce the report twice.
    int course = -1, day = 0;
    call.store.Each("SELECT course, day FROM slot WHERE id = ? AND user = ? AND NOT isDone", { slot, call.User() },
        [&](const Row& row) {
            course = static_cast<int>(row.Number(0));
            day = static_cast<int>(row.Number(1));
        });
    // A repeated play can only improve the slot: one star after three leaves three.
    call.store.Run("UPDATE slot SET isDone = 1, isSuccess = MAX(isSuccess, ?), star = MAX(star, ?) "
                   "WHERE id = ? AND user = ?",
        { isSuccess, star, slot, call.User() });
    // This slot is already counted here, so the third game of a day is the one that gets past.
    if (course != plan || CountDone(call, plan, day) < gamesOfPlanDay)
        return;
    // The day's report is ready: said now, and again to every new connection until it is confirmed.
    Msg_S2C notice;
    notice.set_protoid(ALERT_NEW_NOTICE_S2C);
    notice.mutable_alertnewnotice()->add_alertenum(ALERT_DAILY_REPORT);
    call.Keep("notice", notice.SerializeAsString());
    call.pushes.push_back({ call.User(), "", notice.SerializeAsString() });
}

// The last day dealt, whether finished or not, and 1 before there is any.
int CurrentDay(const Call& call) { return std::max(1, LastDay(call, plan)); }

void FillTask(const Call& call, int day, Task& task)
{
    const bool hasVideo = day == 1; // The device reports a video once for each user.
    task.set_index(day);
    FillItems(call, plan, day, *task.mutable_items());
    task.set_enable(true);
    task.set_cornermarker(false);
    task.set_acctrainingdays(static_cast<int>(
        call.store.Number("SELECT COUNT(*) FROM day WHERE user = ? AND course = 0 AND finished", { call.User() })));
    // Three games and the report make four, and with the video of day 1 five. The finished ones
    // below are counted in the same way.
    task.set_tasksumcount(gamesOfPlanDay + 1 + hasVideo);
    task.set_taskfinishcount(
        CountDone(call, plan, day) + (ReportedAt(call, plan, day) ? 1 : 0) + (hasVideo && IsVideoSeen(call)));
    task.set_ishasvideo(hasVideo);
    // Four themes in turn: day 4 has the fourth, day 5 the first again.
    task.set_themeid((day - 1) % 4 + 1);
}

void CloseDay(const Call& call, int day)
{
    // Games, report and video may be completed in any order. Whoever records one of them can call
    // this, and the last one closes the day.
    if (CountDone(call, plan, day) < gamesOfPlanDay || !ReportedAt(call, plan, day) || (day == 1 && !IsVideoSeen(call)))
        return;
    // The first time of finishing stays, however often this is called.
    call.store.Run("UPDATE day SET finished = ? WHERE user = ? AND course = 0 AND day = ? AND NOT finished",
        { call.now, call.User(), day });
    if (SimpleUserInfo profile = ProfileOf(call); !profile.isfinishfirstdaytask()) {
        profile.set_isfinishfirstdaytask(true);
        KeepProfile(call, profile);
    }
}

int64_t ReportedAt(const Call& call, int course, int day)
{
    // 0 when the day has no report yet, or was never dealt.
    return call.store.Number(
        "SELECT reported FROM day WHERE user = ? AND course = ? AND day = ?", { call.User(), course, day });
}

void MarkReported(const Call& call, int course, int day)
{
    // A report that is opened again keeps its first time. The finish of a day of the plan is left
    // alone, as CloseDay still has to check it.
    call.store.Run("UPDATE day SET reported = ?1, finished = CASE course WHEN 0 THEN finished ELSE ?1 END "
                   "WHERE user = ?2 AND course = ?3 AND day = ?4 AND NOT reported",
        { call.now, call.User(), course, day });
}

bool IsSchoolchild(const Call& call)
{
    const SimpleUserInfo profile = ProfileOf(call);
    constexpr int64_t year = 31'556'952'000;
    // A known birthday decides, and the chosen age group only where there is none. The year is the
    // calendar's average of 365.2425 days in milliseconds, so the change can come some hours off
    // the seventh birthday.
    return profile.birthday() ? profile.birthday() <= call.now - 7 * year : profile.agetype() == AGE_TYPE_7_10;
}

double NumberIn(const std::string& text)
{
    double number = 0;
    // A failed reading leaves the 0, so empty text and words give 0, while "3x" gives 3. Infinity
    // and NaN can be read as well, hence the check below.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return std::isfinite(number) ? number : 0;
}

std::string TextOf(double number)
{
    char text[32];
    // At most two decimals in the shortest spelling: 0.126 becomes "0.13" and 3.0 becomes "3". No
    // closing zero is written, so the text ends at the returned pointer.
    return { text, std::to_chars(text, text + sizeof text, std::round(number * 100) / 100).ptr };
}
