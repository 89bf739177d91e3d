#include "stage/lua/Lua.h"
#include <fmt/format.h>
#include <stdexcept>

static std::shared_ptr<lua_State*>& LifeOf(lua_State* lua)
{
    return **static_cast<std::shared_ptr<lua_State*>**>(lua_getextraspace(lua));
}

Lua::Lua()
    : state(luaL_newstate())
    , life(std::make_shared<lua_State*>(state))
{
    *static_cast<std::shared_ptr<lua_State*>**>(lua_getextraspace(state)) = &life;
    lua_atpanic(state, [](lua_State* lua) -> int { throw std::runtime_error(lua_tostring(lua, -1)); });
    luaL_openlibs(state);
    OpenThings(state);
}

Lua::~Lua()
{
    *life = nullptr;
    lua_close(state);
}

void Lua::Run(std::string_view text, const std::string& name)
{
    LuaCall call(state);
    if (luaL_loadbufferx(state, text.data(), text.size(), ("=" + name).c_str(), "t") != LUA_OK)
        throw std::runtime_error(lua_tostring(state, -1));
    call.Run();
}

// ---- Calls from C++ ----

LuaFunction::LuaFunction(lua_State* lua, int at)
    : home(LifeOf(lua))
{
    if (!lua_isfunction(lua, at))
        throw std::runtime_error("wants a function, not " + Describe(lua, at));
    lua_pushvalue(lua, at);
    place = luaL_ref(lua, LUA_REGISTRYINDEX);
}

LuaFunction::~LuaFunction()
{
    if (*home)
        luaL_unref(*home, LUA_REGISTRYINDEX, place);
}

LuaCall::LuaCall(lua_State* lua)
    : lua(lua)
    , top(lua_gettop(lua))
{
    if (!lua_checkstack(lua, 40))
        throw std::runtime_error("calls go too deep");
}

static lua_State* Awake(lua_State* lua)
{
    if (!lua)
        throw std::runtime_error("a function is called whose script has ended");
    return lua;
}

LuaCall::LuaCall(const LuaFunction& function)
    : LuaCall(Awake(*function.home))
{
    lua_rawgeti(lua, LUA_REGISTRYINDEX, function.place);
}

LuaCall::~LuaCall() { lua_settop(lua, top); }

// Adds who called the line that the message names.
static int Trace(lua_State* lua)
{
    if (lua_type(lua, 1) != LUA_TSTRING)
        return 1;                   // Scripts may raise what they like.
    constexpr size_t longest = 500; // Endless recursion names each of its rounds.
    constexpr int mostCallers = 8;
    std::string text = std::string(lua_tostring(lua, 1)).substr(0, longest);
    bool isCaller = false;
    lua_Debug at;
    for (int level = 1, callers = 0; callers < mostCallers && lua_getstack(lua, level, &at); ++level) {
        lua_getinfo(lua, "Sl", &at);
        if (at.currentline < 0)
            continue;
        if (std::exchange(isCaller, true)) {
            text += fmt::format("\n  called from {}:{}", at.short_src, at.currentline);
            ++callers;
        }
    }
    lua_pushstring(lua, text.c_str());
    return 1;
}

void LuaCall::Run()
{
    lua_pushcfunction(lua, Trace);
    lua_insert(lua, top + 1);
    const int arguments = lua_gettop(lua) - top - 2;
    if (lua_pcall(lua, arguments, 1, top + 1) != LUA_OK)
        throw std::runtime_error(lua_isstring(lua, -1) ? lua_tostring(lua, -1) : Describe(lua, -1));
}
