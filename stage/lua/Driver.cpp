/*
 * Runs Lua scripts against the app, from a file, from a console or from a text handed to Say.
 * Static objects in any file add words, settings, openers and Lua texts to the maps of Added, and
 * a Player puts the words and texts into a fresh Lua. A script calls start, which ends the run
 * before, applies the settings, sets the clock and opens a screen. After that time moves on
 * through RunFrame, which also turns an exception in the app's log into a failure of the script.
 */
#include "stage/Driver.h"
#include "stage/Beside.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Template.h"
#include "stage/lua/Words.h"
#include <chrono>
#include <ctime>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <thread>

// ---- What folders add ----

template <class T> static std::map<std::string, T, std::less<>>& Added()
{
    // There is one map for each type T, so "seed" can be a setting and a word at once. Within one
    // map a later registration replaces an earlier one of the same name.
    static std::map<std::string, T, std::less<>> all;
    return all;
}
using SettingCall = std::function<void(lua_State*, int)>;
using OpenerCall = void (*)(const std::string&);

Driver::Word::Word(std::string_view name, LuaWord call) { Added<LuaWord>()[std::string(name)] = std::move(call); }
PlainWord::PlainWord(std::string_view name, int (*call)(lua_State*))
{
    Added<LuaWord>()[std::string(name)] = [call](lua_State* lua) {
        // The arguments of a LuaWord begin at place 2. With place 1 removed, a plain function such
        // as Start finds its first one at 1.
        lua_remove(lua, 1);
        return call(lua);
    };
}
Driver::Setting::Setting(std::string_view name, SettingCall set)
{
    Added<SettingCall>()[std::string(name)] = std::move(set);
}
Driver::More::More(std::string_view name, std::string_view text) { Added<std::string>()[std::string(name)] = text; }
Driver::Opener::Opener(std::string_view name, OpenerCall open) { Added<OpenerCall>()[std::string(name)] = open; }

void Fail(const std::string& text) { throw std::runtime_error(text); }

// ---- Time ----

static size_t firstLine = 0, readLines = 0; // of the log, in this run
size_t LogStart() { return firstLine; }

static void AwaitOthers()
{
    using namespace std::chrono;
    // Real time, not that of the app, which stands still while this waits. Waiting work is done
    // right here if there is any; otherwise the thread sleeps briefly and looks again.
    const auto until = steady_clock::now() + seconds(20);
    while (Clock::Awaited::count > 0) {
        if (steady_clock::now() > until)
            Fail("work on another thread did not end within 20 seconds");
        if (!RunNextBeside())
            std::this_thread::sleep_for(microseconds(100));
    }
}

// An exception that nobody asked for is a fault, even when the screen looks right.
void RunFrame()
{
    AwaitOthers();
    Scene::Frame(frameSeconds);
    const auto& lines = LogLines();
    // The line is counted as read before Fail throws, so a script that catches the error does not
    // get the same one again at the next frame.
    for (; readLines < lines.size(); ++readLines)
        if (lines[readLines].first == LogKind::Exception)
            Fail("the app failed: " + lines[readLines++].second);
}

void RunFor(double seconds)
{
    // Rounds up to whole frames, at least one. At 60 a second 0.06 seconds are 3.6 and so 4
    // frames; the 1e-3 keeps 0.05 seconds at 3 when the division comes out a hair above.
    for (int i = std::max(1, int(std::ceil(seconds / frameSeconds - 1e-3))); i > 0; --i)
        RunFrame();
}

// ---- Start ----

static std::string startsAt;

static void SetZone(std::string zone)
{
    setenv("TZ", zone.c_str(), 1);
    tzset();
}

static void SetClock() // once the zone is known
{
    tm parts {};
    const char* end = strptime(startsAt.c_str(), "%Y-%m-%d %H:%M", &parts);
    // Text left over after the minutes is refused too, so "2026-03-02 09:00:30" fails.
    if (!end || *end)
        Fail("time wants \"2026-03-02 09:00\", not " + startsAt);
    // With -1 mktime finds out by itself whether summer time holds on that day; the 0 from the
    // initialisation would claim that it does not.
    parts.tm_isdst = -1;
    Clock::StartWallAt(double(mktime(&parts)));
}

static void OpenScreen(const std::string& name)
{
    if (!Template::Make(name, Scene::Root()))
        Fail("there is no screen " + name);
}

// A screen for this script alone, in the words of docs/templates.md
static void OpenTemplate(const std::string& text)
{
    const Ref<Object> screen = Template::Read(text, "template", [](const std::string& mistake) { Fail(mistake); });
    if (screen)
        screen->SetParent(Scene::Root());
}

static const Driver::Setting seed { "seed", int64_t(1), [](int64_t seed) { Random::Seed(uint64_t(seed)); } };
static const Driver::Setting size { "size", Vec2 { 1080, 1920 },
    [](Vec2 size) { Screen::Resize(int(size.x), int(size.y)); } };
// resize { 1440, 1920 }: the window has another size from here on
static const Driver::Word resize { "resize", [](Vec2 size) { Screen::Resize(int(size.x), int(size.y)); } };
static const Driver::Setting frames { "frames", 60.0, [](double perSecond) { frameSeconds = 1 / perSecond; } };
static const Driver::Setting zone { "zone", std::string("Asia/Shanghai"), SetZone };
// Only notes the text. Settings are applied in the order of their names, "time" before "zone", and
// mktime needs the zone, so Start calls SetClock after all of them.
static const Driver::Setting clockTime { "time", std::string("2026-03-02 09:00"),
    [](std::string time) { startsAt = std::move(time); } };
// set_date("2026-03-05 09:00"): it is that day now, while the app goes on.
static void SetDate(std::string time)
{
    startsAt = std::move(time);
    SetClock();
}
static const Driver::Word date { "set_date", SetDate };

static const Driver::Opener screen { "screen", OpenScreen }, ownTemplate { "template", OpenTemplate };

template <class T> static void AddNames(std::string& names)
{
    // The opener with the empty name is the one used when no other is named, and so is not listed.
    for (const auto& [name, added] : Added<T>())
        if (!name.empty())
            names += (names.empty() ? "" : ", ") + name;
}

using NamedOpener = std::pair<const std::string, OpenerCall>;

// Which of the options says what to open; the others must be settings.
static const NamedOpener& FindOpener(lua_State* lua)
{
    const auto& openers = Added<OpenerCall>();
    const NamedOpener* opener = openers.contains("") ? &*openers.find("") : nullptr;
    for (lua_pushnil(lua); lua_next(lua, 1); lua_pop(lua, 1)) {
        // lua_tostring turns a number into a string in place, and a key changed like that would
        // confuse lua_next. Other keys therefore go through Describe.
        const std::string name = lua_type(lua, -2) == LUA_TSTRING ? lua_tostring(lua, -2) : Describe(lua, -2);
        if (const auto found = openers.find(name); found != openers.end()) {
            opener = &*found;
        } else if (!Added<SettingCall>().contains(name)) {
            std::string names;
            AddNames<OpenerCall>(names);
            AddNames<SettingCall>(names);
            Fail(fmt::format("start knows no {}; it knows {}", name, names));
        }
    }
    if (!opener)
        Fail("start wants to know what: start { screen = \"Gallery/Gallery\" }");
    return *opener;
}

static int Start(lua_State* lua)
{
    if (!lua_istable(lua, 1))
        Fail("start wants { … }");
    // Unknown options fail here, before EndRun, so a misspelt name leaves the present run as it
    // is.
    const auto& [name, open] = FindOpener(lua);

    Scene::EndRun();
    // Set after EndRun, so that exceptions logged by earlier runs, or while the last one ended, do
    // not fail the new one.
    firstLine = readLines = LogLines().size();
    // Each setting is called in each run, with nil where the script left it out.
    for (const auto& [setting, set] : Added<SettingCall>()) {
        lua_getfield(lua, 1, setting.c_str());
        try {
            set(lua, -1);
        } catch (const std::exception& error) {
            Fail(fmt::format("{} {}", setting, error.what()));
        }
        lua_pop(lua, 1);
    }
    SetClock();
    SeedLua(lua);
    lua_getfield(lua, 1, name.c_str());
    open(ArgumentFromLua<std::string>(lua, -1));
    // Exactly two frames pass before the script goes on: 2 less 1e-3 rounds up to 2.
    RunFor(2 * frameSeconds);
    return 0;
}

// seed(7): from here on chance is that of this number.
static int Reseed(lua_State* lua)
{
    Random::Seed(FromLua<uint64_t>(lua, 1));
    SeedLua(lua);
    return 0;
}

static const PlainWord start { "start", Start }, reseed { "seed", Reseed };
static const Driver::Word now { "now", [] { return Clock::now; } };

// The first round only fills was, so things for which it is so from the start do not count. One
// that appears later and is so at once does count. The watch ends when something was seen and then
// nothing new for quiet seconds, 2 by default.
static const Driver::More watching { "watch", R"(
-- The things for which something becomes so, in that order, until nothing new has happened for some seconds.
function watch(what, is_so, quiet)
    local seen, was, last = {}, nil, now()
    while #seen == 0 or now() - last < (quiet or 2) do
        local is = {}
        for _, one in ipairs(find_all(what)) do
            is[one] = is_so(one)
            if is[one] and was and not was[one] then
                seen[#seen + 1] = one
                last = now()
            end
        end
        was = is
        if now() - last > 60 then error("watched " .. what .. " in vain", 2) end
        wait()
    end
    return seen
end
)" };

namespace {

struct Player {
    Player()
    {
        // Words are added before the texts run, so that a text can use them straight away.
        for (const auto* words : { &ModuleWords(), &Added<LuaWord>() })
            for (const auto& [name, word] : *words)
                lua.Add(name, word);
        for (const auto& [name, text] : Added<std::string>())
            lua.Run(text, name);
    }
    // The body runs before the member lua is destroyed, so the run ends while its Lua state is
    // still there.
    ~Player()
    {
        Scene::EndRun();
        Screen::Close();
    }
    Lua lua;
};

}

static void ShowFailure(const std::exception& error, const std::string& file)
{
    std::fprintf(stderr, "%s\n", error.what());
    // "tests/shop.lua" gives "shop-failed.png" in the current directory. If the picture cannot be
    // saved that is only printed, and Run still returns 1.
    const std::string seen = std::filesystem::path(file).stem().string() + "-failed.png";
    try {
        Save(seen, Screen::Read());
        std::fprintf(stderr, "This is how it looked: %s\n", std::filesystem::absolute(seen).c_str());
    } catch (const std::exception& second) {
        std::fprintf(stderr, "%s\n", second.what());
    }
}

int Driver::Run(const std::string& file)
{
    std::ifstream in(file);
    std::stringstream text;
    text << in.rdbuf();
    // True if the file could not be opened. An empty file sets the failure on text instead of in,
    // and so runs as an empty script.
    if (!in) {
        std::fprintf(stderr, "There is no script %s.\n", file.c_str());
        return 2;
    }
    // Outside the try, so the screen is still open when ShowFailure takes its picture.
    Player player;
    try {
        player.lua.Run(text.str(), file);
    } catch (const std::exception& error) {
        ShowFailure(error, file);
        return 1;
    }
    return 0;
}

int Driver::RunConsole()
{
    Player player;
    player.lua.Run("function show(...) if select('#', ...) > 0 then print(...) end end", "console");
    for (std::string line; std::fputs("> ", stdout), std::fflush(stdout), std::getline(std::cin, line);) {
        try {
            const LuaCall restores(player.lua.state);
            const std::string shown = "show(" + line + ")";
            // Only compiles, to tell a value from a statement: "2 + 3" runs as show(2 + 3) and
            // prints 5, while "x = 5" does not compile inside the brackets and runs as it is. A
            // call without results prints nothing, as show counts its arguments.
            const bool isValue = luaL_loadstring(player.lua.state, shown.c_str()) == LUA_OK;
            player.lua.Run(isValue ? shown : line, "console");
        } catch (const std::exception& error) {
            std::puts(error.what());
        }
    }
    return 0;
}

std::string Driver::Say(const std::string& text)
{
    static Player& player = *new Player; // It lasts as long as the app.
    lua_State* const lua = player.lua.state;
    const LuaCall restores(lua);
    try {
        // Clears the answer of the call before, since the Player and its globals live on. The
        // added line shifts line numbers in messages by one. A text that sets no said yields
        // "nil", and an error comes back with "!" in front.
        player.lua.Run("said = nil\n" + text, "said");
    } catch (const std::exception& error) {
        return std::string("!") + error.what();
    }
    lua_getglobal(lua, "said");
    return luaL_tolstring(lua, -1, nullptr);
}
