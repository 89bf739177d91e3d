#include "stage/Driver.h"
#include "stage/Group.h"
#include "stage/Input.h"
#include "stage/Label.h"
#include "stage/Log.h"
#include "stage/Microphone.h"
#include "stage/Mixer.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Template.h"
#include "stage/TreeDump.h"
#include "stage/lua/Lua.h"
#include <chrono>
#include <ctime>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <thread>

// ---- What folders add ----

template <class T> static std::map<std::string, T, std::less<>>& Added()
{
    static std::map<std::string, T, std::less<>> all;
    return all;
}
using WordCall = std::function<int(lua_State*)>;
using SettingCall = std::function<void(lua_State*, int)>;
using OpenerCall = void (*)(const std::string&);

Driver::Word::Word(std::string_view name, WordCall call) { Added<WordCall>()[std::string(name)] = std::move(call); }
Driver::Setting::Setting(std::string_view name, SettingCall set)
{
    Added<SettingCall>()[std::string(name)] = std::move(set);
}
Driver::Opener::Opener(std::string_view name, OpenerCall open) { Added<OpenerCall>()[std::string(name)] = open; }

[[noreturn]] static void Fail(const std::string& text) { throw std::runtime_error(text); }

// ---- Time ----

static constexpr double frame = 1.0 / 60;
static size_t firstLine = 0, readLines = 0; // of the log, in this run

static void AwaitOthers()
{
    using namespace std::chrono;
    const auto until = steady_clock::now() + seconds(20);
    while (Clock::Awaited::count > 0) {
        if (steady_clock::now() > until)
            Fail("work on another thread did not end within 20 seconds");
        std::this_thread::sleep_for(microseconds(100));
    }
}

// An exception that nobody asked for is a fault, even when the screen looks right.
static void RunFrame()
{
    AwaitOthers();
    Scene::Frame(frame);
    const auto& lines = LogLines();
    for (; readLines < lines.size(); ++readLines)
        if (lines[readLines].first == LogKind::Exception)
            Fail("the app failed: " + lines[readLines++].second);
}

static void RunFor(double seconds)
{
    for (int i = std::max(1, int(std::ceil(seconds / frame - 1e-3))); i > 0; --i)
        RunFrame();
}

// ---- Start ----

static const Driver::Setting seed { "seed", int64_t(1), [](int64_t seed) { Random::Seed(uint64_t(seed)); } };
static const Driver::Setting size { "size", Vec2 { 1080, 1920 },
    [](Vec2 size) { Screen::Resize(int(size.x), int(size.y)); } };
static const Driver::Setting zone { "zone", std::string("Asia/Shanghai"), [](std::string zone) {
                                       setenv("TZ", zone.c_str(), 1);
                                       tzset();
                                   } };
static std::string startsAt;
static const Driver::Setting clockTime { "time", std::string("2026-03-02 09:00"),
    [](std::string time) { startsAt = std::move(time); } };
static const Driver::Opener screen { "screen", [](const std::string& name) {
                                        if (!Template::Make(name, Scene::Root()))
                                            Fail("there is no screen " + name);
                                    } };

static void SetClock() // once the zone is known
{
    tm parts {};
    const char* end = strptime(startsAt.c_str(), "%Y-%m-%d %H:%M", &parts);
    if (!end || *end)
        Fail("time wants \"2026-03-02 09:00\", not " + startsAt);
    parts.tm_isdst = -1;
    Clock::StartWallAt(double(mktime(&parts)));
}

template <class T> static void AddNames(std::string& names)
{
    for (const auto& [name, added] : Added<T>())
        if (!name.empty())
            names += (names.empty() ? "" : ", ") + name;
}

static int Start(lua_State* lua)
{
    if (!lua_istable(lua, 1) && !lua_isnone(lua, 1))
        Fail("start wants { … }");
    lua_settop(lua, 1);
    if (lua_isnil(lua, 1)) {
        lua_newtable(lua);
        lua_replace(lua, 1);
    }
    const std::pair<const std::string, OpenerCall>* opener = nullptr;
    for (lua_pushnil(lua); lua_next(lua, 1); lua_pop(lua, 1)) {
        const std::string name = lua_type(lua, -2) == LUA_TSTRING ? lua_tostring(lua, -2) : Describe(lua, -2);
        const auto found = Added<OpenerCall>().find(name);
        if (found != Added<OpenerCall>().end())
            opener = &*found;
        else if (!Added<SettingCall>().contains(name)) {
            std::string names;
            AddNames<OpenerCall>(names);
            AddNames<SettingCall>(names);
            Fail(fmt::format("start knows no {}; it knows {}", name, names));
        }
    }
    if (const auto app = Added<OpenerCall>().find(""); !opener && app != Added<OpenerCall>().end())
        opener = &*app;
    if (!opener)
        Fail("start wants to know what: start { screen = \"Gallery/Gallery\" }");

    Scene::EndRun();
    firstLine = readLines = LogLines().size();
    for (const auto& [name, set] : Added<SettingCall>()) {
        lua_getfield(lua, 1, name.c_str());
        try {
            set(lua, -1);
        } catch (const std::exception& error) {
            Fail(fmt::format("{} {}", name, error.what()));
        }
        lua_pop(lua, 1);
    }
    SetClock();
    std::string what;
    if (!opener->first.empty()) {
        lua_getfield(lua, 1, opener->first.c_str());
        what = FromLua<std::string>(lua, -1);
    }
    opener->second(what);
    RunFor(2 * frame);
    return 0;
}

// ---- Finding ----

static bool IsSeen(const Object& object)
{
    for (const Object* at = &object; at; at = at->Parent().Get())
        if (const Ref<Group> group = at->Find<Group>(); group && group->IsActive() && group->Opacity() < 0.01f)
            return false;
    const Vec2 half = Scene::CanvasSize() / 2;
    Vec2 low { 1e9f, 1e9f }, high { -1e9f, -1e9f };
    for (const Vec3& corner : object.Corners()) {
        low = { std::min(low.x, corner.x), std::min(low.y, corner.y) };
        high = { std::max(high.x, corner.x), std::max(high.y, corner.y) };
    }
    return object.IsShown() && low.x < half.x && low.y < half.y && high.x > -half.x && high.y > -half.y;
}

template <class F> static void Walk(const Object& object, F&& visit)
{
    for (int i = 0; i < object.ChildCount(); ++i) {
        Object& child = object.ChildAt(i);
        if (!child.IsShown())
            continue;
        visit(child);
        Walk(child, visit);
    }
}

static bool EndsWith(const std::string& path, std::string_view end) // by whole names
{
    return path.ends_with(end) && (path.size() == end.size() || path[path.size() - end.size() - 1] == '/');
}

// By name or the end of a path, else by class, else by the text that is read there.
static std::vector<Thing*> FindAll(std::string_view what, const Object& where)
{
    std::vector<Thing*> found;
    const bool isPath = what.find('/') != std::string_view::npos;
    Walk(where, [&](Object& object) {
        if (isPath ? EndsWith(object.Path(), what) : object.name == what)
            found.push_back(&object);
    });
    if (!found.empty())
        return found;
    if (const ClassInfo* info = ClassInfo::Find(what)) {
        Walk(where, [&](Object& object) {
            for (int i = 0; i < object.ComponentCount(); ++i)
                if (object.ComponentAt(i).Info().Is(*info))
                    found.push_back(&object.ComponentAt(i));
        });
        return found;
    }
    Walk(where, [&](Object& object) {
        if (const Ref<Label> label = object.Find<Label>(); label && label->Shown() == what)
            found.push_back(label.Get());
    });
    return found;
}

static Object& ObjectOf(Thing& thing) { return static_cast<Object&>(*Fitting(&thing, infoOf<Object>)); }

static const Object& WhereFromLua(lua_State* lua, int at)
{
    Thing* thing = ThingFromLua(lua, at);
    return thing ? ObjectOf(*thing) : *Scene::Root();
}

static std::string Texts() // what can be read now
{
    std::string texts;
    Walk(*Scene::Root(), [&](Object& object) {
        const Ref<Label> label = object.Find<Label>();
        if (label && IsSeen(object) && !label->Shown().empty() && texts.size() < 500)
            texts += fmt::format("{}\"{}\"", texts.empty() ? "" : ", ", label->Shown());
    });
    return texts.empty() ? "no text" : texts;
}

// A thing, or what a word names.
static Thing& One(lua_State* lua, int at)
{
    if (Thing* thing = ThingFromLua(lua, at))
        return *thing;
    if (lua_type(lua, at) != LUA_TSTRING)
        Fail(fmt::format("this wants something on the screen or its name, not {}", Describe(lua, at)));
    const std::vector<Thing*> all = FindAll(lua_tostring(lua, at), *Scene::Root());
    for (Thing* thing : all)
        if (IsSeen(ObjectOf(*thing)))
            return *thing;
    if (all.empty())
        Fail(fmt::format("there is no {} on the screen, which shows {}", lua_tostring(lua, at), Texts()));
    return *all.front();
}

static int Find(lua_State* lua)
{
    if (lua_type(lua, 1) == LUA_TSTRING && ThingFromLua(lua, 2)) {
        const std::vector<Thing*> all = FindAll(lua_tostring(lua, 1), WhereFromLua(lua, 2));
        if (all.empty())
            Fail(fmt::format("there is no {} below {}", lua_tostring(lua, 1), Describe(lua, 2)));
        ThingToLua(lua, all.front());
    } else {
        ThingToLua(lua, &One(lua, 1));
    }
    return 1;
}

static int FindEach(lua_State* lua)
{
    lua_newtable(lua);
    for (Thing* thing : FindAll(luaL_checkstring(lua, 1), WhereFromLua(lua, 2))) {
        ThingToLua(lua, thing);
        lua_rawseti(lua, -2, lua_Integer(lua_rawlen(lua, -2)) + 1);
    }
    return 1;
}

static bool IsVisible(lua_State* lua, int at)
{
    if (lua_type(lua, at) != LUA_TSTRING)
        return IsSeen(ObjectOf(One(lua, at)));
    const std::vector<Thing*> all = FindAll(lua_tostring(lua, at), *Scene::Root());
    return std::ranges::any_of(all, [](Thing* thing) { return IsSeen(ObjectOf(*thing)); });
}

// ---- Waiting ----

static constexpr double longestWait = 60;

// For seconds, or until there is such a thing, or until a function says so.
static int Wait(lua_State* lua)
{
    if (lua_isnoneornil(lua, 1) || lua_isnumber(lua, 1)) {
        RunFor(lua_isnumber(lua, 1) ? lua_tonumber(lua, 1) : frame);
        return 0;
    }
    const double until = Clock::real + (lua_isnumber(lua, 2) ? lua_tonumber(lua, 2) : longestWait);
    const auto isSo = [&] {
        if (!lua_isfunction(lua, 1))
            return IsVisible(lua, 1);
        lua_pushvalue(lua, 1);
        lua_call(lua, 0, 1);
        const bool result = lua_toboolean(lua, -1);
        lua_pop(lua, 1);
        return result;
    };
    while (!isSo()) {
        if (Clock::real >= until)
            Fail(lua_isfunction(lua, 1)
                    ? "waited in vain; the screen shows " + Texts()
                    : fmt::format("waited in vain for {}; the screen shows {}", Describe(lua, 1), Texts()));
        RunFrame();
    }
    return 0;
}

// ---- Fingers and keys ----

static Vec2 Centre(const Object& object) { return object.ToWorld(object.Area().Centre()).Flat(); }

// Where a finger goes: to a place {x, y}, or to the middle of something.
static Vec2 Goal(lua_State* lua, int at)
{
    return lua_istable(lua, at) ? FromLua<Vec2>(lua, at) : Centre(ObjectOf(One(lua, at)));
}

static bool IsBelow(const Object* object, const Object* above)
{
    for (; object; object = object->Parent().Get())
        if (object == above)
            return true;
    return false;
}

// A finger that finds nothing, or something else than it was sent to, is a mistake of the app or of the script.
static Vec2 CheckedGoal(lua_State* lua, int at, Input::Way way)
{
    const Vec2 goal = Goal(lua, at), half = Scene::CanvasSize() / 2;
    const std::string what = Describe(lua, at);
    if (std::abs(goal.x) > half.x || std::abs(goal.y) > half.y)
        Fail(fmt::format("{} lies outside the screen", what));
    const Object* taker = Input::TakerAt(goal, way).Get();
    const Object* under = Input::ObjectAt(goal).Get();
    const std::string above = under ? "; " + under->Path() + " lies there" : "";
    if (!taker)
        Fail(fmt::format("nothing can be {} at {}{}", way == Input::Way::Tap ? "tapped" : "dragged", what, above));
    if (!lua_istable(lua, at)) {
        const Object& wanted = ObjectOf(One(lua, at));
        if (!IsBelow(taker, &wanted) && !IsBelow(&wanted, taker))
            Fail(fmt::format("{} is covered{}", what, above));
    }
    return goal;
}

static constexpr double press = 0.05; // Small fingers are quick.

static int Tap(lua_State* lua)
{
    const Vec2 at = CheckedGoal(lua, 1, Input::Way::Tap);
    Input::Finger(0, Input::Phase::Down, at);
    RunFor(press);
    Input::Finger(0, Input::Phase::Up, at);
    RunFrame();
    return 0;
}

static void MoveFinger(int finger, Vec2 from, Vec2 to, double seconds)
{
    const int steps = std::max(1, int(std::lround(seconds / frame)));
    for (int i = 1; i <= steps; ++i) {
        Input::Finger(finger, Input::Phase::Move, from + (to - from) * (float(i) / float(steps)));
        RunFrame();
    }
}

static int Drag(lua_State* lua) // drag(from, to, seconds)
{
    const Vec2 from = CheckedGoal(lua, 1, Input::Way::Drag), to = Goal(lua, 2);
    Input::Finger(0, Input::Phase::Down, from);
    RunFor(press);
    MoveFinger(0, from, to, lua_isnumber(lua, 3) ? lua_tonumber(lua, 3) : 0.3);
    Input::Finger(0, Input::Phase::Up, to);
    RunFrame();
    return 0;
}

// For several fingers, and for what looks at them by itself: press(at, finger), move(to, seconds, finger), lift(finger)
static int Press(lua_State* lua)
{
    Input::Finger(int(luaL_optinteger(lua, 2, 1)) - 1, Input::Phase::Down, Goal(lua, 1));
    RunFrame();
    return 0;
}

static Vec2 FingerAt(int finger)
{
    for (const Input::Held& held : Input::Fingers())
        if (held.finger == finger && !held.isLifted)
            return held.at;
    Fail(fmt::format("finger {} is not on the screen", finger + 1));
}

static int Move(lua_State* lua)
{
    const int finger = int(luaL_optinteger(lua, 3, 1)) - 1;
    MoveFinger(finger, FingerAt(finger), Goal(lua, 1), luaL_optnumber(lua, 2, 0.3));
    return 0;
}

static int Lift(lua_State* lua)
{
    const int finger = int(luaL_optinteger(lua, 1, 1)) - 1;
    Input::Finger(finger, Input::Phase::Up, FingerAt(finger));
    RunFrame();
    return 0;
}

static void PressKey(std::string name)
{
    Input::Key(name, true);
    RunFrame();
    Input::Key(name, false);
    RunFrame();
}

static const Driver::Word key { "key", PressKey };
static const Driver::Word back { "back", [] { PressKey("Escape"); } };
static const Driver::Word writeText { "write", [](std::string text) {
                                         Input::Text(text);
                                         RunFrame();
                                     } };
static const Driver::Word focus { "focus", [](bool isWon) {
                                     if (!isWon)
                                         Input::CancelFingers();
                                     Scene::onFocus(isWon);
                                     RunFrame();
                                 } };
static const Driver::Word pauseApp { "pause", [](bool isPaused) {
                                        Scene::onPause(isPaused);
                                        RunFrame();
                                    } };
static const Driver::Word tilt { "tilt", [](Vec3 g) { Input::Tilt(g); } };
static const Driver::Word microphone { "microphone", [](std::string file) {
                                          const Clip clip = Clip::Open(file);
                                          if (!clip)
                                              Fail("there is no sound in " + file);
                                          Microphone::Feed(clip);
                                      } };

// ---- Looking ----

static const Driver::Word now { "now", [] { return Clock::now; } };
static const Driver::Word sounds { "sounds", [] { return Mixer::Playing(); } };
static const Driver::Word tree { "tree", [] { return TreeDump(*Scene::Root()); } };
static const Driver::Word logLines { "log",
    [] {
        constexpr const char* kinds[] = { "error", "assert", "warning", "log", "exception" };
        std::vector<std::string> lines;
        for (size_t i = firstLine; i < LogLines().size(); ++i)
            lines.push_back(fmt::format("{}: {}", kinds[int(LogLines()[i].first)], LogLines()[i].second));
        return lines;
    } };

static void Save(const std::string& file, const Pixels& pixels)
{
    if (const auto folder = std::filesystem::path(file).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);
    std::ofstream out(file, std::ios::binary);
    out << WritePng(pixels);
    if (!out.flush())
        Fail("no picture can be written to " + file);
}

static int TakePicture(lua_State* lua) // picture("board.png"), picture("card.png", "Card")
{
    const std::string file = FromLua<std::string>(lua, 1);
    Save(file, lua_isnoneornil(lua, 2) ? Screen::Read() : Screen::Read(ObjectOf(One(lua, 2))));
    return 0;
}

// ---- Expecting ----

static bool IsSame(lua_State* lua, int a, int b)
{
    a = lua_absindex(lua, a), b = lua_absindex(lua, b);
    if (lua_type(lua, a) == LUA_TNUMBER && lua_type(lua, b) == LUA_TNUMBER) { // 0.1 in a field is no 0.1 in Lua.
        const double x = lua_tonumber(lua, a), y = lua_tonumber(lua, b);
        return std::abs(x - y) <= 1e-5 * std::max({ 1.0, std::abs(x), std::abs(y) });
    }
    return lua_rawequal(lua, a, b) || Describe(lua, a) == Describe(lua, b);
}

static int Expect(lua_State* lua)
{
    if (lua_gettop(lua) < 2 ? lua_toboolean(lua, 1) : IsSame(lua, 1, 2))
        return 0;
    Fail(lua_gettop(lua) < 2 ? fmt::format("expected something, but there was {}", Describe(lua, 1))
                             : fmt::format("expected {}, but there was {}", Describe(lua, 2), Describe(lua, 1)));
}

static int ExpectVisible(lua_State* lua)
{
    if (!IsVisible(lua, 1))
        Fail(fmt::format("expected to see {}, but the screen shows {}", Describe(lua, 1), Texts()));
    return 0;
}

static int Visible(lua_State* lua)
{
    lua_pushboolean(lua, IsVisible(lua, 1));
    return 1;
}

static int Count(lua_State* lua)
{
    const auto all = FindAll(luaL_checkstring(lua, 1), WhereFromLua(lua, 2));
    lua_pushinteger(lua, std::ranges::count_if(all, [](Thing* thing) { return IsSeen(ObjectOf(*thing)); }));
    return 1;
}

static int Print(lua_State* lua)
{
    std::string line;
    for (int i = 1; i <= lua_gettop(lua); ++i)
        line += (i > 1 ? "  " : "") + (lua_isstring(lua, i) ? std::string(lua_tostring(lua, i)) : Describe(lua, i));
    std::puts(line.c_str());
    return 0;
}

static constexpr std::pair<const char*, lua_CFunction> ownWords[] = {
    { "start", Start },
    { "find", Find },
    { "find_all", FindEach },
    { "count", Count },
    { "visible", Visible },
    { "wait", Wait },
    { "tap", Tap },
    { "drag", Drag },
    { "press", Press },
    { "move", Move },
    { "lift", Lift },
    { "picture", TakePicture },
    { "expect", Expect },
    { "expect_visible", ExpectVisible },
    { "print", Print },
};

static constexpr std::string_view moreWords = R"(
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
)";

static int CallOwn(lua_State* lua)
{
    return Guarded(lua, [&] { return lua_tocfunction(lua, lua_upvalueindex(1))(lua); });
}

static int CallAdded(lua_State* lua)
{
    return Guarded(lua, [&] {
        lua_pushnil(lua); // Arguments begin at place 2, as those of methods do.
        lua_insert(lua, 1);
        return (*static_cast<const WordCall*>(lua_touserdata(lua, lua_upvalueindex(1))))(lua);
    });
}

int Driver::Run(const std::string& file)
{
    std::ifstream in(file);
    std::stringstream text;
    text << in.rdbuf();
    if (!in) {
        std::fprintf(stderr, "There is no script %s.\n", file.c_str());
        return 2;
    }
    int code = 0;
    {
        Lua lua;
        for (const auto& [name, call] : ownWords) {
            lua_pushcfunction(lua.state, call);
            lua_pushcclosure(lua.state, CallOwn, 1);
            lua_setglobal(lua.state, name);
        }
        for (const auto& [name, call] : Added<WordCall>()) {
            lua_pushlightuserdata(lua.state, const_cast<WordCall*>(&call));
            lua_pushcclosure(lua.state, CallAdded, 1);
            lua_setglobal(lua.state, name.c_str());
        }
        lua.Run(moreWords, "driver");
        try {
            lua.Run(text.str(), file);
        } catch (const std::exception& error) {
            code = 1;
            const std::string seen = std::filesystem::path(file).stem().string() + "-failed.png";
            std::fprintf(stderr, "%s\n", error.what());
            try {
                Save(seen, Screen::Read());
                std::fprintf(stderr, "This is how it looked: %s\n", std::filesystem::absolute(seen).c_str());
            } catch (const std::exception& second) {
                std::fprintf(stderr, "%s\n", second.what());
            }
        }
        Scene::EndRun();
    }
    Screen::Close();
    return code;
}
