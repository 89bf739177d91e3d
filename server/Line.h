#pragma once
#include "server/Desk.h"
#include "server/Trouble.h"

namespace server {
// One long-lived connection, whoever carries its envelopes. It belongs to whoever their token belongs to, and hears
// what is pushed to them.
class Line {
public:
    struct Said {
        std::vector<std::string> envelopes; // to send back
        std::vector<Push> pushes;           // for every line
        bool isOver = false;                // Close it once all is sent.
    };
    Said Answer(std::string_view envelope, Desk& desk, Troubles& troubles, const std::string& address = "");
    bool IsFor(const Push& push) const;

private:
    mutable std::mutex lock; // for the visitor
    Visitor visitor;
    std::string token;
};
}
