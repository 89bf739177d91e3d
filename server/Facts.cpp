#include "server/Facts.h"
#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>

Facts::Facts()
    : games {
        { 1, 20, false }, { 2, 30, false }, { 3, 30, false }, { 4, 10, false }, { 5, 50, false }, { 6, 60, true },
        { 7, 60, true }, { 8, 60, false }, { 9, 10, false }, { 10, 40, false }, { 11, 10, true }, { 12, 40, false },
        { 13, 40, false }, { 14, 30, false }, { 15, 60, false }, { 16, 60, true }, { 17, 30, false },
        { 18, 10, false }, { 19, 30, false }, { 20, 60, false }, { 21, 10, false }, { 22, 40, true },
        { 23, 20, false }, { 24, 40, true }, { 25, 60, true }, { 26, 60, false }, { 27, 20, false },
        { 28, 40, false }, { 29, 60, false }, { 30, 10, false }, { 31, 40, false }, { 32, 20, true },
        { 33, 50, false, false },       // A drawing never ends.
        { 34, 40, true }, { 35, 50, true }, { 36, 50, true }, { 37, 30, false }, { 38, 40, false },
        { 40, 50, true, false },        // Needs a microphone.
    }
    , preferredAbility { 0, 10, 40, 60, 0, 10, 40, 60, 0, 10, 40, 60 }
    , items {
        { 100001, 0 }, { 100002, 0, false }, { 100003, 30 }, { 100004, 50 }, { 100005, 80 }, { 100006, 0, false },
        { 100011, 0 }, { 100012, 60 }, { 100013, 0, false }, { 100014, 100 }, { 100018, 0, false },
        { 100021, 0 }, { 100022, 60 }, { 100023, 100 },
    }
    , dayGifts { { 0, 100018 }, { 0, 100006 }, { 0, 100013 }, { 0, 0 }, { 0, 0 }, { 0, 100002 }, { 0, 0 } }
    , signGifts { { 10, 0 }, { 10, 0 }, { 15, 0 }, { 20, 0 }, { 20, 0 }, { 50, 0 }, { 0, 100018 } }
    , prizes {
        { "1001", 40, 5, 0 }, { "1002", 30, 10, 0 }, { "1003", 20, 20, 0 }, { "1004", 8, 50, 0 },
        { "1005", 2, 0, 100002 },
    }
    , coinTasks { { 1001, 20 }, { 1002, 5 }, { 1003, 5 } }
    , surveys { 1, 2, 3, 4 }
    , courses { 1, 2, 3 }
    , badWords { "傻", "笨蛋", "白痴", "混蛋" }
{
}

void Facts::AddGamesOf(const std::string& package)
{
    std::ifstream file(package + "/commonresources/config/gameconfig");
    const auto table = nlohmann::json::parse(file, nullptr, false);
    for (const auto& row : table.is_array() ? table : nlohmann::json::array())
        if (const int id = row.value("GameID", 0); id && !FindGame(id))
            games.push_back({ id, row.value("GameAbilityMainType", 10), false });
}

const Facts::Game* Facts::FindGame(int id) const
{
    const auto found = std::ranges::find(games, id, &Game::id);
    return found == games.end() ? nullptr : &*found;
}

int Facts::AbilityOfTraining(int id) const
{
    if (id <= 0 || id > 1000)
        return 0;
    return id % 10 == 0 && id <= 60 ? id : ((id - 1) % 6 + 1) * 10;
}

std::string Facts::PercentageFor(double share) const
{
    const int twentieths = std::clamp(static_cast<int>(share * 20 + 0.5), 1, 19);
    return (twentieths < 2 ? "0.0" : "0.") + std::to_string(twentieths * 5);
}
