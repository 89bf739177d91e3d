/*
 * Gives the terminal three commands: one runs a Lua script or a console on the app, one lists what
 * can be called, and one lets scripted children play games so that stars can be balanced. Whatever
 * runs a script calls Prepare first, which points the app at the packed assets and adds the Lua
 * helpers of tools/drive to the known words. Balance and LivePlan hand their choices to a script
 * as a Lua table named balance, set anew before each run.
 */
#include "stage/Assets.h"
#include "stage/Driver.h"
#include "stage/Script.h"
#include "tools/packer/Pack.h"
#include "utils/Command.h"
#include "utils/Files.h"
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fmt/format.h>
#include <vector>

// What scripts know besides the words of C++: the files here, read anew each time.
static void Prepare(std::initializer_list<std::string> files)
{
    Assets::showsMissing = true;
    Assets::UseFolder(packer::PackedFolder());
    for (const std::string& file : files) {
        // A file that cannot be read throws, so no script starts with half of its words.
        const Result<std::string> text = ReadFile(packer::ProjectFolder() + "/tools/drive/" + file);
        if (!text)
            throw std::runtime_error(text.error().text);
        // This object ends with its turn of the loop, yet scripts start only after Prepare has
        // returned: they count on the words outliving it.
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

static int TellCalls(std::span<char*> arguments)
{
    // The word may stand anywhere in a name, and its case counts.
    for (const std::string& name : Callable::All())
        if (arguments.empty() || name.find(arguments[0]) != name.npos)
            std::printf("%s\n", name.c_str());
    return 0;
}
static const Command calls { "calls", "[WORD]  what modules and scripts can call: all, or what has this in its name",
    TellCalls };

// Games that scripts can play, in the order of their numbers
static std::vector<int> PlayedGames()
{
    std::vector<int> games;
    // The number starts after the four letters of the prefix, so "game12" gives 12. Folders
    // without a play script are passed over before their names are read.
    for (const auto& folder : std::filesystem::directory_iterator(packer::ProjectFolder() + "/games"))
        if (std::filesystem::exists(folder.path() / "tests/play.lua"))
            games.push_back(std::atoi(folder.path().filename().c_str() + std::string_view("game").size()));
    // A directory is listed in no fixed order.
    std::ranges::sort(games);
    return games;
}

// Whether the plan finds the level of children who are as able as others of their age, or a year ahead or behind
static int LivePlan()
{
    // Five ages by three leads make fifteen runs. The highest exit code is kept, so a later 0
    // cannot hide an earlier 1.
    int result = 0;
    for (const double age : { 3.5, 5., 6.5, 8., 9.5 })
        for (const int ahead : { -1, 0, 1 }) {
            const Driver::More order(
                "balance", fmt::format("balance = {{ is_single = true, age = {}, ahead = {} }}", age, ahead));
            result = std::max(result, Driver::Run(packer::ProjectFolder() + "/tools/drive/live_plan.lua"));
            std::fflush(stdout);
        }
    return result;
}

static int Balance(std::span<char*> arguments)
{
    Prepare({ "play.lua", "play_children.lua" }); // in the order of their names: the second one replaces play_game
    std::vector<int> games = PlayedGames();
    int level = 0;
    bool writes = false;
    for (const char* argument : arguments) {
        // What a number means depends on how many games are left. With games 1, 7 and 9, "7 3"
        // first narrows the list to game 7, and then 3 is taken as the level. Words give 0 here,
        // so they are compared as text before the number is used.
        const int number = std::atoi(argument);
        if (argument == std::string_view("plan"))
            return LivePlan();
        if (argument == std::string_view("--write")) {
            writes = true;
        } else if (games.size() == 1) {
            level = number;
        } else if (std::ranges::count(games, number)) {
            games = { number };
        } else {
            std::fprintf(stderr, "There is no game %s with a tests/play.lua.\n", argument);
            return 2;
        }
    }
    int result = 0;
    for (const int game : games) {
        const Path folder = fmt::format("{}/games/game{}", packer::ProjectFolder(), game);
        // Doubled braces come out as single ones, and the long brackets let Lua take the folder as
        // it is, without escapes.
        const Driver::More order("balance",
            fmt::format("balance = {{ writes = {}, level = {}, is_single = {}, folder = [[{}]] }}", writes, level,
                games.size() == 1, folder));
        result = std::max(result, Driver::Run(folder + "/tests/play.lua"));
        std::fflush(stdout);
    }
    return result;
}
static const Command balance { "balance",
    "[N [LEVEL]] [--write]  children play game N, or all; stars follow from that. One plays LEVEL before your eyes. "
    "With `plan` they live through twenty days of it",
    Balance };
