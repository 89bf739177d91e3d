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

// An object of C++ that a module holds. Calls refuse nil in its place.
template <class T> struct Held : std::shared_ptr<T> {
    explicit Held(T value)
        : std::shared_ptr<T>(std::make_shared<T>(std::move(value)))
    {
    }
};
