/*
 * Decides what falls in a round, how long it takes and where. Streams turns a line of the table
 * into streams that can be played, with a fall time drawn by GetSpeed. NextWay then draws ways at
 * random until Meet finds none of the pieces in the air too near. Those pieces are the only state,
 * and they are dropped by time, so the time passed in must not run backwards.
 */
#include "games/game17/Game17Controller.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include <algorithm>
#include <cmath>

// Adds up the rates of the streams: periods of 0.5 and 1 give 2 + 1 = 3, while 2 and 4 give 0.75,
// which is raised to 1. A period of 0 or less adds nothing and is never divided by.
float Game17Round::Crowd() const
{
    float perSecond = 0;
    for (const float period : meteoriteRefresh)
        perSecond += period > 0 ? 1 / period : 0;
    return std::max(perSecond, 1.f);
}

float Game17Controller::GetSpeed(const Game17Round& round, int kind)
{
    HOTFIX_STATIC(round, kind);
    const std::vector<float>* const speeds[kinds] = { &round.meteorite1Speed, &round.meteorite2Speed,
        &round.meteorite3Speed, &round.meteorite4Speed, &round.meteorite5Speed };
    const std::vector<float>& own = *speeds[kind < 0 || kind >= kinds ? thorn : kind];
    // A range needs two numbers. A kind without them takes those of the first kind, and if these
    // are missing too the result is 0, which Streams refuses.
    const std::vector<float>& speed = own.size() < 2 ? round.meteorite1Speed : own;
    return speed.size() < 2 ? 0 : Random::Between(speed[0], speed[1]);
}

std::vector<Game17Controller::Stream> Game17Controller::Streams(const Game17Round& round)
{
    HOTFIX_STATIC(round);
    std::vector<Stream> streams;
    for (size_t i = 0; i < round.meteoriteType.size(); ++i) {
        // The table counts kinds from 1, the code from 0.
        const int kind = round.meteoriteType[i] - 1;
        const float period = i < round.meteoriteRefresh.size() ? round.meteoriteRefresh[i] : 0;
        const float seconds = GetSpeed(round, kind);
        if (kind < 0 || kind >= kinds || period <= 0 || seconds <= 0) {
            WriteLog(LogKind::Error, "game 17 has a stream that cannot be: " + std::to_string(i));
            continue;
        }
        // The delay grows by half a second with each kind, so that kinds do not all start at once:
        // kind 3 waits 1.5 seconds.
        streams.push_back({ kind, float(kind) * 0.5f, period, seconds });
    }
    return streams;
}

// Compares two pieces at 13 moments spread evenly over the time when both are in the air. They
// meet if they are too near both in height and across at the same moment. Without common time the
// loop does not run and they never meet.
bool Game17Controller::Meet(const Falling& one, const Falling& other)
{
    constexpr float height = 1700, apart = 360;
    // A finger that slips on a balloon must not land on a thorn ball.
    const float near = (one.kind == thorn) != (other.kind == thorn) ? 560 : 400;
    const double begin = std::max(one.begin, other.begin);
    const double end = std::min(one.begin + one.seconds, other.begin + other.seconds);
    constexpr int looks = 12;
    for (int i = 0; i <= looks && begin < end; ++i) {
        const double time = std::lerp(begin, end, double(i) / looks);
        const auto part = [time](const Falling& piece) { return float(time - piece.begin) / piece.seconds; };
        const auto across = [&](const Falling& piece) { return std::lerp(piece.way.from, piece.way.to, part(piece)); };
        // Each part runs from 0 to 1 over the fall. A difference of 0.25 is 425 points of height:
        // enough for two balloons, but too near for a balloon and a thorn ball.
        if (std::abs(part(one) - part(other)) * height < near && std::abs(across(one) - across(other)) < apart)
            return true;
    }
    return false;
}

std::optional<Game17Controller::Way> Game17Controller::NextWay(double now, float seconds, int kind)
{
    HOTFIX(now, seconds, kind);
    constexpr float edge = 350, drift = 150;
    constexpr int tries = 60;
    std::erase_if(falling, [now](const Falling& piece) { return piece.begin + piece.seconds <= now; });
    Falling next { {}, now, seconds, kind };
    for (int i = 0; i < tries; ++i) {
        next.way.from = Random::Between(-edge, edge);
        // The drift is cut off at the edge: from 300, a drift of 100 ends at 350.
        next.way.to = std::clamp(next.way.from + Random::Between(-drift, drift), -edge, edge);
        if (std::ranges::any_of(falling, [&](const Falling& piece) { return Meet(next, piece); }))
            continue;
        // Only a way that is granted is remembered, so after an empty result the caller can simply
        // ask again later.
        falling.push_back(next);
        return next.way;
    }
    return {};
}

CALLS(Game17Controller::GetSpeed, Game17Controller::Streams)
