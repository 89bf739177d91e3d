#include "server/Core.h"
#include <filesystem>

namespace {

std::string Made(const std::string& folder)
{
    std::filesystem::create_directories(folder);
    return folder;
}

void PrintLine(const std::string& line)
{
    std::printf("%s\n", line.c_str());
    std::fflush(stdout);
}

}

Core::Core(const ServerOptions& options, Desk::Clock clock, Random random, Troubles& troubles, Pages::Send send)
    : store(Made(options.folder) + "/server.db")
    , rules(store, options.facts, std::move(random), options.console ? options.console : PrintLine)
    , desk(store, rules, std::move(clock))
    , pages(desk, troubles, speech, { Made(options.folder + "/uploads"), options.files, options.package },
          options.facts.notice, std::move(send), options.isVerbose)
{
}
