#include "server/Limits.h"
#include <utility>

namespace server {

bool Limits::IsReached(Of what, const std::string& who, int64_t now)
{
    constexpr int64_t most = 1000, mostBytes = 20 << 20, length = 3'600'000;
    if (std::exchange(hour, now / length) != now / length)
        counts.clear();
    const auto found = counts.find({ what, who });
    return found != counts.end() && found->second >= (what == Of::Bytes ? mostBytes : most);
}

void Limits::Count(Of what, const std::string& who, int64_t number)
{
    if (!who.empty()) // this machine's own
        counts[{ what, who }] += number;
}

}
