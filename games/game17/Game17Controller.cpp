#include "games/game17/Game17Controller.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include <cmath>

std::vector<Game17Controller::Stream> Game17Controller::Streams(const Game17Round& round)
{
    const std::vector<float>* const speeds[kinds] = { &round.meteorite1Speed, &round.meteorite2Speed,
        &round.meteorite3Speed, &round.meteorite4Speed, &round.meteorite5Speed };
    std::vector<Stream> streams;
    for (size_t i = 0; i < round.meteoriteType.size(); ++i) {
        const int kind = round.meteoriteType[i] - 1;
        const float period = i < round.meteoriteRefresh.size() ? round.meteoriteRefresh[i] : 0;
        const std::vector<float>& own = *speeds[kind < 0 || kind >= kinds ? 0 : kind];
        const std::vector<float>& speed = own.size() < 2 ? round.meteorite1Speed : own;
        if (kind < 0 || kind >= kinds || period <= 0 || speed.size() < 2) {
            WriteLog(LogKind::Error, "game 17 has a stream that cannot be: " + std::to_string(i));
            continue;
        }
        streams.push_back({ kind, float(kind) * 0.5f, period, Random::Between(speed[0], speed[1]) });
    }
    return streams;
}

Game17Controller::Way Game17Controller::NextWay()
{
    constexpr float edge = 350, apart = 320, drift = 150;
    const Way before = last;
    do {
        last.from = Random::Between(-edge, edge);
        last.to = std::clamp(last.from + Random::Between(-drift, drift), -edge, edge);
    } while (std::abs(last.from - before.from) < apart || std::abs(last.to - before.to) < apart
        || (last.from > before.from) != (last.to > before.to));
    return last;
}
