#include "stage/Clock.h"
#include "stage/lua/Words.h"
#include <fmt/format.h>

static constexpr double longestWait = 60;

// For seconds, or until there is such a thing, or until a function says so.
static int Wait(lua_State* lua)
{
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

static int WaitGone(lua_State* lua)
{
    const double until = Clock::real + luaL_optnumber(lua, 2, longestWait);
    for (; IsVisible(lua, 1); RunFrame())
        if (Clock::real >= until)
            Fail(fmt::format("{} is still there", Describe(lua, 1)));
    return 0;
}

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

static const PlainWord words[] = {
    { "wait", Wait },
    { "wait_gone", WaitGone },
    { "expect", Expect },
    { "expect_visible", ExpectVisible },
};
