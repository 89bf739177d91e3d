/*
 * Gives scripts the words that wait for something on the screen or insist on it. The waiting ones
 * look first, then run frame after frame until the condition holds or their time by Clock::real is
 * over. Failure goes through Fail, with a message built from what the screen holds, so a script
 * stops where its expectation broke.
 */
#include "stage/Clock.h"
#include "stage/Scene.h"
#include "stage/lua/Words.h"
#include <fmt/format.h>

static constexpr double longestWait = 60;

// What is not seen may be there all the same.
static std::string WhyUnseen(lua_State* lua)
{
    // Only a name can be searched for; for anything else the list stays empty and the answer is
    // the texts on the screen. Of several things found the first is explained.
    const auto all =
        lua_type(lua, 1) == LUA_TSTRING ? FindAll(lua_tostring(lua, 1), *Scene::Root()) : std::vector<Thing*>();
    if (all.empty())
        return "the screen shows " + Texts();
    const Object& object = ObjectOf(*all.front());
    const Vec2 size = object.Size();
    return fmt::format("it is there, but {}: {}",
        size.x <= 0 || size.y <= 0 ? "has no size" : "quite clear or outside the screen", object.Path());
}

// For seconds, or until there is such a thing, or until a function says so.
static int Wait(lua_State* lua)
{
    // lua_isnumber also accepts a string that reads as a number, so wait("5") waits 5 seconds and
    // does not look for a thing called 5. Without an argument one frame passes.
    if (lua_isnoneornil(lua, 1) || lua_isnumber(lua, 1)) {
        RunFor(lua_isnumber(lua, 1) ? lua_tonumber(lua, 1) : frameSeconds);
        return 0;
    }
    const double until = Clock::real + luaL_optnumber(lua, 2, longestWait);
    const auto isSo = [&] {
        if (!lua_isfunction(lua, 1))
            return IsVisible(lua, 1);
        lua_pushvalue(lua, 1);
        lua_call(lua, 0, 1);
        const bool result = lua_toboolean(lua, -1);
        // Keeps the stack level, as this may run once a frame for the whole wait.
        lua_pop(lua, 1);
        return result;
    };
    while (!isSo()) {
        // The deadline is checked after the condition, so even wait(what, 0) looks once.
        if (Clock::real >= until)
            Fail(lua_isfunction(lua, 1) ? "waited in vain; the screen shows " + Texts()
                                        : fmt::format("waited in vain for {}; {}", Describe(lua, 1), WhyUnseen(lua)));
        RunFrame();
    }
    return 0;
}

static int WaitGone(lua_State* lua)
{
    const double until = Clock::real + luaL_optnumber(lua, 2, longestWait);
    // Something that was not visible to begin with counts as gone at once.
    for (; IsVisible(lua, 1); RunFrame())
        if (Clock::real >= until)
            Fail(fmt::format("{} is still there", Describe(lua, 1)));
    return 0;
}

// Until nothing comes, goes or moves that can be tapped; what only decorates may go on for ever.
static void WaitStill(std::optional<double> longest)
{
    constexpr double quiet = 0.4;
    const double until = Clock::real + longest.value_or(20);
    size_t last = Arrangement();
    for (double since = Clock::real; Clock::real - since < quiet;) {
        if (Clock::real >= until)
            Fail("something goes on moving");
        RunFrame();
        // Compares with the arrangement of the frame before and stores the new one in the same
        // step. A change after 0.3 seconds of quiet starts the 0.4 anew.
        if (const size_t now = Arrangement(); now != std::exchange(last, now))
            since = Clock::real;
    }
    CheckScreen();
}

static bool IsSame(lua_State* lua, int a, int b)
{
    // Made absolute so that they still point to the same values if something is pushed.
    a = lua_absindex(lua, a), b = lua_absindex(lua, b);
    if (lua_type(lua, a) == LUA_TNUMBER && lua_type(lua, b) == LUA_TNUMBER) { // 0.1 in a field is no 0.1 in Lua.
        const double x = lua_tonumber(lua, a), y = lua_tonumber(lua, b);
        // The tolerance is 1e-5 up to 1 and grows with the numbers beyond: 1080 and 1080.01 are
        // the same, as 0.0108 is allowed, but 1080.02 is not.
        return std::abs(x - y) <= 1e-5 * std::max({ 1.0, std::abs(x), std::abs(y) });
    }
    return lua_rawequal(lua, a, b) || Describe(lua, a) == Describe(lua, b);
}

static int Expect(lua_State* lua)
{
    // Counts the arguments instead of testing for nil, so expect(x, nil) compares x with nil,
    // while expect(x) wants x to be true.
    if (lua_gettop(lua) < 2 ? lua_toboolean(lua, 1) : IsSame(lua, 1, 2))
        return 0;
    Fail(lua_gettop(lua) < 2 ? fmt::format("expected something, but there was {}", Describe(lua, 1))
                             : fmt::format("expected {}, but there was {}", Describe(lua, 2), Describe(lua, 1)));
}

static int ExpectVisible(lua_State* lua)
{
    if (!IsVisible(lua, 1))
        Fail(fmt::format("expected to see {}, but {}", Describe(lua, 1), WhyUnseen(lua)));
    return 0;
}

// WaitStill takes a C++ argument and so is a Driver::Word; the others read the Lua stack
// themselves.
static const Driver::Word still { "wait_still", WaitStill };
static const PlainWord words[] = {
    { "wait", Wait },
    { "wait_gone", WaitGone },
    { "expect", Expect },
    { "expect_visible", ExpectVisible },
};
