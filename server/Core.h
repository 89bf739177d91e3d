#pragma once
#include "server/Pages.h"
#include "server/ServerOptions.h"

namespace server {
// The server without a way to reach it.
struct Core {
    Core(const ServerOptions& options, Desk::Clock clock, Random random, Troubles& troubles, Pages::Send send);

    Store store;
    Rules rules;
    Desk desk;
    Speech speech;
    Pages pages;
};
}
