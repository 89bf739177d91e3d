#include "server/rules/Skill.h"
#include "server/rules/Account.h"
#include "utils/LevelAges.h"
#include <cmath>
#include <numeric>

namespace server {

using namespace protocol;

namespace {

// Beyond the levels on both sides, so that also there a good month can be seen
constexpr double youngest = 1, oldest = 16;

constexpr int playsToKnow = 40; // By then each play moves a child's skill by as little as any later one does.

double AgeAtFirst(const Call& call, const SimpleUserInfo& profile)
{
    return LevelAges::AtFirst(profile.birthday(), profile.agetype() == AGE_TYPE_7_10, call.now);
}

// What a child earns on average that plays so many years above a level's age, one chance for each star: fitted to the
// children of ./run balance.
double ExpectedStars(double above)
{
    const auto chance = [](double x) { return 1 / (1 + std::exp(-x)); };
    return chance(1.04 * above - 0.25) + chance(0.95 * above + 1.3) + chance(0.95 * above + 4.2);
}

void Move(double& age, double years) { age = std::clamp(age + years, youngest, oldest); }

// As players of a game are rated: by how much better or worse the result is than expected, in large steps at first.
// What a child shows in one ability tells of the others, too.
void Learn(Skill& skill, const Facts::Game& game, int level, int stars)
{
    constexpr double ofOthers = 0.6;
    double& own = skill.In(game.ability);
    const double step = (0.12 + 0.6 * std::exp(-skill.plays / 10.)) * (stars - ExpectedStars(own - game.AgeOf(level)));
    for (double& age : skill.ages)
        Move(age, &age == &own ? step : ofOthers * step);
    ++skill.plays;
}

Skill ReadSkill(const Row& row) // plays, and the abilities in thousandths of a year
{
    Skill skill { .plays = static_cast<int>(row.Number(0)) };
    for (int i = 0; i < std::ssize(skill.ages); ++i)
        skill.ages[i] = double(row.Number(i + 1)) / 1000;
    return skill;
}

void Keep(const Call& call, const Skill& skill)
{
    const auto kept = [&](int i) { return std::lround(skill.ages[i] * 1000); };
    const int64_t last = call.store.Number("SELECT MAX(time) FROM skill WHERE user = ?", { call.User() });
    call.store.Run("INSERT OR REPLACE INTO skill VALUES(?, ?, ?, ?, ?, ?, ?, ?, ?)",
        { call.User(), std::max(call.now, last), skill.plays, kept(0), kept(1), kept(2), kept(3), kept(4), kept(5) });
}

// Of a child that has not played yet, or only before its skill was kept.
Skill FirstSkill(const Call& call)
{
    Skill skill;
    skill.ages.fill(AgeAtFirst(call, ProfileOf(call)));
    call.store.Each(
        "SELECT game, level, star FROM play WHERE user = ? AND settled > 0 AND NOT isTeach AND NOT isSkipped "
        "ORDER BY id",
        { call.User() }, [&](const Row& row) {
            const Facts::Game* game = call.facts.FindGame(static_cast<int>(row.Number(0)));
            if (game && game->isForTasks)
                Learn(skill, *game, static_cast<int>(row.Number(1)), static_cast<int>(row.Number(2)));
        });
    skill.plays = 0; // Levels far too easy told little: from now on it learns as quickly as for a new child.
    return skill;
}

int HardestLevel(const Facts::Game& game, double age) { return LevelAges::Hardest(game.levels, game.ages, age); }

float Written(double value) { return std::round(float(value) * 10) / 10; }

// What was reported before skills were kept: from 30 at first, it grew with the stars, ever more slowly towards 100.
std::map<int, float> AbilitiesByStars(const Call& call, int64_t time)
{
    std::map<int, float> stars { { 10, 0 }, { 20, 0 }, { 30, 0 }, { 40, 0 }, { 50, 0 }, { 60, 0 } };
    call.store.Each("SELECT game, SUM(star) FROM play WHERE user = ? AND settled BETWEEN 1 AND ? GROUP BY game",
        { call.User(), time }, [&](const Row& row) {
            if (const Facts::Game* game = call.facts.FindGame(static_cast<int>(row.Number(0))))
                stars[game->ability] += static_cast<float>(row.Number(1));
        });
    for (auto& [ability, value] : stars)
        value = Written(30 + 70 * value / (value + 60));
    return stars;
}

int64_t SkillSince(const Call& call)
{
    return call.store.Number("SELECT MIN(time) FROM skill WHERE user = ?", { call.User() });
}

// The moment from which on skills tell how high the abilities are, as known at that time: since there are any, or since
// the child has another birthday. 0: before them
int64_t MeasuredSince(const Call& call, int64_t time)
{
    int64_t since = 0;
    for (const int64_t moment : { SkillSince(call), static_cast<int64_t>(NumberIn(call.Note("ageFollowed"))) })
        if (moment <= time)
            since = std::max(since, moment);
    return since;
}

// How much harder the parents still want it
double HarderWish(const Call& call)
{
    constexpr double halfLife = 10 * 24 * 3600 * 1000.;
    return NumberIn(call.Note("harder"))
        * std::exp2((NumberIn(call.Note("harderSince")) - double(call.now)) / halfLife);
}

}

double Skill::Mean() const { return std::accumulate(ages.begin(), ages.end(), 0.) / double(ages.size()); }

Skill SkillOf(const Call& call)
{
    std::optional<Skill> skill;
    call.store.Each("SELECT plays, focus, observation, reaction, memory, creation, logic FROM skill WHERE user = ? "
                    "ORDER BY time DESC LIMIT 1",
        { call.User() }, [&](const Row& row) { skill = ReadSkill(row); });
    return skill ? *skill : FirstSkill(call);
}

void BeginSkill(const Call& call)
{
    if (!SkillSince(call))
        Keep(call, FirstSkill(call));
}

void LearnSkill(const Call& call, const Facts::Game& game, int level, int stars)
{
    if (!game.isForTasks) // A drawing earns no stars, and a microphone may be at fault.
        return;
    Skill skill = SkillOf(call);
    Learn(skill, game, level, stars);
    Keep(call, skill);
}

void FollowAge(const Call& call, const SimpleUserInfo& profileBefore)
{
    if (!SkillSince(call)) // It begins with the new age anyway.
        return;
    Skill skill = SkillOf(call);
    const double first = AgeAtFirst(call, ProfileOf(call)), change = first - AgeAtFirst(call, profileBefore);
    // The more it has played, the less its age tells. But who plays years ahead or behind may be another child now.
    const double untold = std::exp(-skill.plays / 10.);
    constexpr double usual = 1.5;
    for (double& age : skill.ages) {
        age = std::clamp(age + untold * change, first - usual, first + usual);
        Move(age, 0);
    }
    skill.plays = std::min(skill.plays, 10); // So it finds out soon.
    Keep(call, skill);
    call.Keep("ageFollowed", std::to_string(call.now));
}

void WishHarder(const Call& call, double years)
{
    call.Keep("harder", TextOf(std::clamp(HarderWish(call) + years, -1., 1.)));
    call.Keep("harderSince", std::to_string(call.now));
}

int OwnLevel(const Call& call, const Facts::Game& game)
{
    const double age = SkillOf(call).In(game.ability) + HarderWish(call);
    int last = 0, stars = 0;
    int64_t started = 0;
    call.store.Each("SELECT level, star, started FROM play WHERE user = ? AND game = ? AND settled > 0 AND NOT isTeach "
                    "AND NOT isSkipped ORDER BY started DESC, id DESC LIMIT 1",
        { call.User(), game.id }, [&](const Row& row) {
            last = static_cast<int>(row.Number(0));
            stars = static_cast<int>(row.Number(1));
            started = row.Number(2);
        });
    int own = HardestLevel(game, age - LevelAges::ease - (last ? 0 : LevelAges::toGetToKnowIt));
    // What was won comes back one level easier at most, but not what a sister won before the birthday was changed.
    if (stars && started >= MeasuredSince(call, call.now))
        own = std::max(own, last - 1);
    // Three stars lead on to the next level, where it is not out of reach: so a child sees that it grows.
    return stars < 3 ? own : std::max(own, std::min(last + 1, HardestLevel(game, age + LevelAges::reach)));
}

int OpenLevels(const Call& call, const Facts::Game& game)
{
    Skill best = SkillOf(call);
    call.store.Each("SELECT 0, MAX(focus), MAX(observation), MAX(reaction), MAX(memory), MAX(creation), MAX(logic) "
                    "FROM skill WHERE user = ? HAVING COUNT(*)",
        { call.User() }, [&](const Row& row) { best = ReadSkill(row); });
    return HardestLevel(game, best.In(game.ability) + LevelAges::reach);
}

std::map<int, float> AbilitiesAt(const Call& call, int64_t time)
{
    const int64_t begun = SkillSince(call);
    if (!begun || time < begun) {
        const int64_t before = begun ? begun - 1 : call.now;
        if (call.store.Number("SELECT EXISTS(SELECT 1 FROM play WHERE user = ? AND settled BETWEEN 1 AND ?)",
                { call.User(), before }))
            return AbilitiesByStars(call, time);
        time = begun;
    }
    Skill mean;
    double weights = 0;
    const auto add = [&](const Skill& skill) {
        // The first plays only find out where the child stands: the later, the truer. What was guessed counts alone.
        const double weight = std::clamp(std::pow(double(skill.plays) / playsToKnow, 4), 1e-9, 1.);
        weights += weight;
        for (size_t i = 0; i < mean.ages.size(); ++i)
            mean.ages[i] += weight * skill.ages[i];
    };
    call.store.Each("SELECT plays, focus, observation, reaction, memory, creation, logic FROM skill "
                    "WHERE user = ? AND time BETWEEN ? AND ? ORDER BY time DESC LIMIT 50",
        { call.User(), MeasuredSince(call, time), time }, [&](const Row& row) { add(ReadSkill(row)); });
    if (!weights)
        add(FirstSkill(call));
    std::map<int, float> values;
    for (int ability = ABILITY_FOCUS; ability <= ABILITY_LOGIC; ability += 10)
        values[ability] = Written(20 + 5 * mean.In(ability) / weights);
    return values;
}

std::optional<int64_t> ComparableSince(const Call& call, int64_t time)
{
    const int64_t measured = MeasuredSince(call, time);
    if (!measured) // Days from before are told by their stars.
        return 0;
    const int64_t known =
        call.store.Number("SELECT MIN(time) FROM skill WHERE user = ? AND plays >= ? AND time BETWEEN ? AND ?",
            { call.User(), playsToKnow, measured, time });
    return known ? std::optional(known) : std::nullopt;
}

int64_t KnownFor(const Call& call)
{
    const int64_t last = call.store.Number("SELECT MAX(settled) FROM play WHERE user = ?", { call.User() });
    return last - ComparableSince(call, last).value_or(last);
}

}
