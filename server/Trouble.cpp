#include "server/Trouble.h"

namespace server {

void Troubles::Add(const Trouble& trouble)
{
    const std::lock_guard guard(lock);
    troubles.push_back(trouble);
}

void Troubles::Clear()
{
    const std::lock_guard guard(lock);
    troubles.clear();
}

std::optional<Trouble> Troubles::Meet(int message)
{
    const std::lock_guard guard(lock);
    for (Trouble& trouble : troubles) {
        const bool isAny = trouble.message == 0 && message != Trouble::file;
        if ((!isAny && trouble.message != message) || trouble.times <= 0)
            continue;
        if (trouble.chance < 1 && static_cast<double>(random() >> 11) / (1ull << 53) >= trouble.chance)
            continue;
        --trouble.times;
        return trouble;
    }
    return {};
}

}
