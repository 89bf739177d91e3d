#pragma once
#include "stage/Script.h"

// Any value of a module, as it is. C++ only hands it on and compares it.
struct LuaValue {
    std::shared_ptr<LuaKept> kept; // none: nil
    bool operator==(const LuaValue& other) const;
    friend void ToLua(lua_State* lua, const LuaValue& value);
};
template <> struct LuaReader<LuaValue> {
    static LuaValue Read(lua_State* lua, int at);
};
