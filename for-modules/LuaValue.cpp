#include "for-modules/LuaValue.h"
#include <lua.hpp>

void ToLua(lua_State* lua, const LuaValue& value)
{
    if (!value.kept)
        return NothingToLua(lua);
    value.kept->Put();
    if (lua_State* home = value.kept->Home(); home != lua) // A coroutine asks.
        lua_xmove(home, lua, 1);
}

LuaValue LuaReader<LuaValue>::Read(lua_State* lua, int at)
{
    return { IsNothing(lua, at) ? nullptr : std::make_shared<LuaKept>(lua, at) };
}

bool LuaValue::operator==(const LuaValue& other) const
{
    if (!kept || !other.kept)
        return kept == other.kept;
    lua_State* lua = kept->Home();
    kept->Put();
    other.kept->Put();
    const bool isEqual = lua_compare(lua, -2, -1, LUA_OPEQ);
    lua_pop(lua, 2);
    return isEqual;
}
