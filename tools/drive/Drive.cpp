#include "stage/Assets.h"
#include "stage/Driver.h"
#include "tools/packer/Pack.h"
#include "utils/Command.h"
#include "utils/Files.h"
#include <cstdio>
#include <filesystem>
#include <fmt/format.h>

// What scripts know besides the words of C++: the files here, read anew each time.
static void Prepare(std::initializer_list<std::string> files)
{
    Assets::showsMissing = true;
    Assets::UseFolder(packer::PackedFolder());
    for (const std::string& file : files) {
        const Result<std::string> text = ReadFile(packer::ProjectFolder() + "/tools/drive/" + file);
        if (!text)
            throw std::runtime_error(text.error().text);
        const Driver::More words(file, *text);
    }
}

static int Drive(std::span<char*> arguments)
{
    Prepare({ "play.lua" });
    return arguments.empty() ? Driver::RunConsole() : Driver::Run(arguments[0]);
}
static const Command drive { "drive", "[FILE.lua]  plays the app by a script, or by what you type (docs/drive.md)",
    Drive };

static int Balance(std::span<char*> arguments)
{
    const Path game = fmt::format("{}/games/game{}", packer::ProjectFolder(), arguments.empty() ? "" : arguments[0]);
    if (!std::filesystem::exists(game + "/tests/play.lua")) {
        std::fputs("./run balance N, with the number of a game that has a tests/play.lua\n", stderr);
        return 2;
    }
    Prepare({ "play.lua", "play_children.lua" }); // in the order of their names: the second one replaces play_game
    const std::string_view more = arguments.size() > 1 ? arguments[1] : "";
    const Driver::More order("balance",
        fmt::format("balance = {{ writes = {}, level = {}, folder = [[{}]] }}", more == "--write",
            more.empty() || more[0] == '-' ? 0 : std::atoi(arguments[1]), game));
    return Driver::Run(game + "/tests/play.lua");
}
static const Command balance { "balance",
    "N [--write | LEVEL]  children play game N; its stars follow from that. One plays LEVEL before your eyes",
    Balance };
