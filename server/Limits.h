#pragma once
#include <cstdint>
#include <map>
#include <string>

namespace server {
// What a machine could do without end, while everybody else waits and the disk fills up. A school that begins on one
// morning, or a village behind one address, does not come near these limits.
class Limits {
public:
    enum class Of { Accounts, Codes, Guesses, Feedbacks, Bytes };

    // `who`: an address, or for the bytes an account
    bool IsReached(Of what, const std::string& who, int64_t now);
    void Count(Of what, const std::string& who, int64_t number = 1);

private:
    int64_t hour = 0;
    std::map<std::pair<Of, std::string>, int64_t> counts; // in this hour
};
}
