#pragma once
#include "stage/Script.h"

// Any value of a module, as it is. C++ only hands it on and compares it.
struct LuaValue {
    std::shared_ptr<LuaKept> kept; // none: nil
    bool operator==(const LuaValue& other) const;
    template <class T> T As() const // throws when it is something else
    {
        if (!kept)
            throw std::invalid_argument("there is nothing");
        const LuaCall value(*kept);
        return FromLua<T>(value.lua, -1);
    }
    friend void ToLua(lua_State* lua, const LuaValue& value);
};
template <> struct LuaReader<LuaValue> {
    static LuaValue Read(lua_State* lua, int at);
};

// A function of a module, and itself, by which it can be taken away again
template <class F> struct LuaHandler {
    std::function<F> call;
    LuaValue same;
};
template <class F> struct LuaReader<LuaHandler<F>> {
    static LuaHandler<F> Read(lua_State* lua, int at)
    {
        return { FromLua<std::function<F>>(lua, at), FromLua<LuaValue>(lua, at) };
    }
};

// An object of C++ that a module holds. Calls refuse nil in its place.
template <class T> struct Held : std::shared_ptr<T> {
    explicit Held(T value)
        : std::shared_ptr<T>(std::make_shared<T>(std::move(value)))
    {
    }
};
