// Training for one ability: for today, or in a camp of many days.
#include "server/rules/Course.h"
#include "server/rules/Skill.h"
#include <random>

namespace server {

using namespace protocol;

namespace {

constexpr int gamesOfDay = 4;

// A day's games come first, in a mixed order: of the six that have waited longest, so up to two may be yesterday's, and
// never the same ones as on one of the two days before.
std::vector<int> GamesOf(const Call& call, int course, int day, int ability)
{
    constexpr size_t offered = 6, ofTwoDays = 2 * gamesOfDay;
    std::vector<int> games = Turns(call, course, day).GamesFor(ability, ofTwoDays);
    games.resize(std::min(games.size(), offered));
    std::mt19937 chance(unsigned(31 * day + course)); // A day that is dealt anew for nothing stays as it was.
    std::ranges::shuffle(games, chance);

    if (games.size() <= gamesOfDay)
        return games;
    std::map<int, std::vector<int>> before;
    call.store.Each("SELECT day, game FROM slot WHERE user = ?1 AND course = ?2 AND day IN (SELECT day FROM day "
                    "WHERE user = ?1 AND course = ?2 AND day < ?3 ORDER BY day DESC LIMIT 2)",
        { call.User(), course, day },
        [&](const Row& row) { before[int(row.Number(0))].push_back(int(row.Number(1))); });
    const auto isAsBefore = [&] {
        return std::ranges::any_of(before, [&](const auto& other) {
            return std::all_of(games.begin(), games.begin() + gamesOfDay,
                [&](int game) { return std::ranges::count(other.second, game) > 0; });
        });
    };
    for (size_t i = 0; i < before.size() && isAsBefore(); ++i)
        std::ranges::rotate(games, games.begin() + 1);
    return games;
}

ErrorCode TellExtraTraining(Call& call)
{
    const int training = call.request.requesttaskgames().taskid();
    const int ability = call.facts.AbilityOfTraining(training);
    if (!ability)
        return ERROR_TASK_NULL;
    // Its days are dates: 20260131.
    std::string date = DateOf(call.now);
    std::erase(date, '-');
    const int today = std::stoi(date);
    const Course course(call, Course::extraTraining + training);
    if (course.LastDay() < today) {
        std::vector<int> games = GamesOf(call, Course::extraTraining + training, today, ability);
        games.resize(std::min<size_t>(games.size(), gamesOfDay));
        course.Open(today, games);
    }
    for (const Course::Place& place : course.Places(course.LastDay())) {
        TaskGame& game = *call.answer.mutable_requesttaskgames()->add_games();
        game.set_gameid(place.game);
        if (const Facts::Game* known = call.facts.FindGame(place.game))
            game.set_gamelevel(OwnLevel(call, *known));
        game.set_isfinish(place.isDone);
        game.set_recordid(place.id);
    }
    return fine;
}

int AbilityOf(TrainingCampEnum camp)
{
    constexpr int abilities[] = { 0, ABILITY_MEMORY, ABILITY_LOGIC, ABILITY_FOCUS };
    return abilities[camp];
}

ErrorCode TellDay(Call& call)
{
    const RequestTrainingCampTaskList_C2S& ask = call.request.requesttrainingcamptasklist();
    RequestTrainingCampTaskList_S2C& answer = *call.answer.mutable_requesttrainingcamptasklist();
    const int ability = AbilityOf(ask.trainingcampenum());
    if (!ability)
        return ERROR_PARAM_ERROR;
    const Course camp(call, ask.trainingcampenum());
    const int day = camp.FindDay(ask.days());
    if (!day)
        return ERROR_TASK_PLAY_LOCK;
    if (day > camp.LastDay()) {
        const std::vector<int> games = GamesOfCamp(call, ask.trainingcampenum(), day);
        if (games.empty()) // A camp without a game would never end its first day.
            return ERROR_TASK_NULL;
        camp.Open(day, games);
    }
    camp.FillItems(day, *answer.mutable_taskitem());
    answer.set_trainingcamptaskday(day);
    answer.set_tasksumcount(gamesOfDay);
    // A game that a damaged file has lost counts as done, or the day would never end.
    const int lost = gamesOfDay - answer.taskitem_size();
    answer.set_taskfinishcount(lost + camp.CountDone(day) + camp.IsOver(day));
    return fine;
}

// Reading a day's report ends the day.
ErrorCode TellReport(Call& call)
{
    const RequestTrainingCampReport_C2S& ask = call.request.requesttrainingcampreport();
    RequestTrainingCampReport_S2C& answer = *call.answer.mutable_requesttrainingcampreport();
    const Course camp(call, ask.trainingcampenum());
    const int day = ask.days() > 0 ? ask.days() : camp.LastDay();
    if (!AbilityOf(ask.trainingcampenum()) || day > camp.LastDay())
        return ERROR_TASK_REPORT_ERROR;
    int64_t seconds = 0;
    for (const Course::Place& place : camp.Places(day)) {
        answer.set_sumstar(answer.sumstar() + place.star);
        answer.add_taskgameids(place.game);
        seconds +=
            call.store.Number("SELECT SUM(seconds) FROM play WHERE slot = ? AND user = ?", { place.id, call.User() });
    }
    answer.set_sumtime(seconds);
    answer.set_reporttime(call.now);
    if (camp.IsPlayed(day)) {
        camp.MarkReported(day);
        camp.MarkOver(day);
        answer.set_reporttime(camp.TrainedAt(day));
    }
    return fine;
}

const Rule rules[] = {
    { REQUEST_TASK_GAMES_C2S, TellExtraTraining },
    { REQUEST_TRAINING_CAMP_TASK_LIST_C2S, TellDay },
    { REQUEST_TRAINING_CAMP_REPORT_C2S, TellReport },
};

}

std::vector<int> GamesOfCamp(const Call& call, int camp, int day)
{
    return Exactly(gamesOfDay, GamesOf(call, camp, day, AbilityOf(TrainingCampEnum(camp))));
}

}
