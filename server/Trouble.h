#pragma once
#include <cstdint>
#include <functional>
#include <limits>
#include <mutex>
#include <optional>
#include <vector>

namespace server {
// What can go wrong on the way between an app and its server. Scripts choose it.
struct Trouble {
    enum class Kind {
        Late,        // The answer takes `seconds` longer, over HTTP.
        LostRequest, // It never arrives, and its sender waits in vain.
        LostAnswer,  // It is done, but nobody hears of it.
        CutAnswer,   // The answer ends in the middle.
        Garbage,     // The answer cannot be read.
        Refused,     // The server has no time.
        EmptyAnswer, // The proxy of a hotel says "fine" in the server's place.
        Repeated,    // An impatient proxy sends it twice, and over a socket both answers arrive.
    };

    // As `message`: the speech recogniser, a file for the public folders, one that is fetched (meets no trouble of
    // "any")
    static constexpr int speech = 1, upload = 2, file = 3;

    Kind kind;
    int message = 0; // the request's id; 0: any
    int times = std::numeric_limits<int>::max();
    double chance = 1;
    double seconds = 0;
};

class Troubles {
public:
    explicit Troubles(std::function<uint64_t()> random)
        : random(std::move(random))
    {
    }
    void Add(const Trouble& trouble);
    void Clear();
    std::optional<Trouble> Meet(int message); // What happens to this request, if anything does.

private:
    const std::function<uint64_t()> random;
    std::mutex lock;
    std::vector<Trouble> troubles;
};
}
