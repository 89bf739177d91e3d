#pragma once
#include "stage/Fields.h"
#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <tuple>
#include <utility>

// What Lua may call. A class names it beside its fields; arguments left out at the end are false, 0 or none.
//
//     FIELDS(text, size)
//     METHODS(SetText, onChange)                  label:SetText("4")   label:onChange(function() … end)
#define METHODS(...)                                                                                                   \
    struct MethodsHere;                                                                                                \
    template <class Self> static std::span<const Method> MethodTable()                                                 \
    {                                                                                                                  \
        static constexpr Method table[] = { ST_EACH(ST_METHOD, __VA_ARGS__) };                                         \
        return table;                                                                                                  \
    }
#define ST_METHOD(n) Method { #n, [](lua_State* lua, Thing* self) { return CallMember(lua, self, &Self::n); } },

struct lua_State;
template <class... A> class Event;

struct Method {
    std::string_view name;
    int (*call)(lua_State* lua, Thing* self); // Its arguments begin at place 2; gives the number of results.
};

// ---- How values go into Lua and come back ----
// Things, and what has a description (see Fields.h), arrive as what they are, functions as functions; everything else
// as a closed box that Lua can only hand on.

void ToLua(lua_State* lua, const Type& type, const void* from);
void ThingToLua(lua_State* lua, const Thing* thing);
void NothingToLua(lua_State* lua);

// Throws "wants a number, not yes" when it is something else.
void FromLua(lua_State* lua, int at, const Type& type, const ClassInfo* of, void* to);
bool IsNothing(lua_State* lua, int at);

struct LuaBox {
    std::any value;
    int (*call)(lua_State* lua, const std::any& value) = nullptr; // Its arguments begin at place 2.
};
void BoxToLua(lua_State* lua, LuaBox box);
const std::any& BoxFromLua(lua_State* lua, int at);

// Something of Lua that C++ keeps.
class LuaKept {
public:
    LuaKept(lua_State* lua, int at);
    LuaKept(const LuaKept&) = delete;
    ~LuaKept();
    lua_State* Home() const; // throws when its script has ended
    void Put() const;        // onto the stack there

private:
    std::shared_ptr<lua_State*> home; // shared: it may outlive its script
    int place;
};
struct LuaFunction : LuaKept {
    LuaFunction(lua_State* lua, int at); // throws when there is none
};

// One call from C++: first the function, then its arguments through ToLua. Throws what Lua raised.
class LuaCall {
public:
    explicit LuaCall(const LuaKept& function);
    explicit LuaCall(lua_State* lua); // The function is put there by others.
    LuaCall(const LuaCall&) = delete;
    ~LuaCall();
    void Run(); // The result lies at place −1 until this goes.
    lua_State* const lua;

private:
    const int top;
};

template <class T> constexpr bool isThingPointer = false;
template <class T> constexpr bool isThingPointer<T*> = std::is_convertible_v<T*, const Thing*>;
// What is kept of an argument while it is on its way
template <class T, class V = std::remove_cvref_t<T>> using Own =
    std::conditional_t<std::is_same_v<V, std::string_view>, std::string, V>;

template <class R, class... A> void ToLua(lua_State* lua, const std::function<R(A...)>& function);
template <class T> void ToLua(lua_State* lua, const std::optional<T>& value);

template <class T> void ToLua(lua_State* lua, const T& value)
{
    if constexpr (std::is_base_of_v<RefBase, T>)
        ThingToLua(lua, value.Raw());
    else if constexpr (std::is_base_of_v<Thing, T>)
        ThingToLua(lua, &value);
    else if constexpr (isThingPointer<T>)
        ThingToLua(lua, value);
    else if constexpr (IsKnown<T>)
        ToLua(lua, Value<T>::type, &value);
    else if constexpr (std::is_floating_point_v<T>)
        ToLua(lua, double(value));
    else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
        ToLua(lua, int64_t(value));
    else if constexpr (std::is_convertible_v<const T&, std::string_view>)
        ToLua(lua, std::string(value));
    else if constexpr (std::is_copy_constructible_v<T>)
        BoxToLua(lua, { value });
    else
        NothingToLua(lua);
}

template <class T> void ToLua(lua_State* lua, const std::optional<T>& value)
{
    value ? ToLua(lua, *value) : NothingToLua(lua);
}

template <class T> struct LuaReader { // of what has no description
    static T Read(lua_State* lua, int at)
    {
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            std::conditional_t<std::is_floating_point_v<T>, double, int64_t> number;
            FromLua(lua, at, Value<decltype(number)>::type, nullptr, &number);
            return T(number);
        } else if constexpr (isThingPointer<T>) {
            Ref<std::remove_pointer_t<T>> ref;
            FromLua(lua, at, Value<RefBase>::type, &infoOf<std::remove_cv_t<std::remove_pointer_t<T>>>, &ref);
            return ref.Get();
        } else {
            return std::any_cast<const T&>(BoxFromLua(lua, at));
        }
    }
};

template <class T> T FromLua(lua_State* lua, int at)
{
    if constexpr (IsKnown<T>) {
        T value {};
        FromLua(lua, at, Value<T>::type, PointsTo<T>::info, &value);
        return value;
    } else {
        return LuaReader<T>::Read(lua, at);
    }
}

template <class T> struct LuaReader<std::optional<T>> {
    static std::optional<T> Read(lua_State* lua, int at)
    {
        return IsNothing(lua, at) ? std::nullopt : std::optional<T>(FromLua<T>(lua, at));
    }
};

template <class R, class... A> struct LuaReader<std::function<R(A...)>> {
    static std::function<R(A...)> Read(lua_State* lua, int at)
    {
        if (IsNothing(lua, at))
            return {};
        return [function = std::make_shared<LuaFunction>(lua, at)](A... arguments) -> R {
            LuaCall call(*function);
            (ToLua(call.lua, arguments), ...);
            call.Run();
            if constexpr (!std::is_void_v<R>)
                return FromLua<R>(call.lua, -1);
        };
    }
};

template <class T> T ArgumentFromLua(lua_State* lua, int at)
{
    if constexpr (std::is_default_constructible_v<T>)
        if (IsNothing(lua, at))
            return T {};
    return FromLua<T>(lua, at);
}

// Calls something of C++ with the arguments that stand from place 2 on.
template <class R, class... A, class F> int CallWithLua(lua_State* lua, F&& function)
{
    return [&]<size_t... i>(std::index_sequence<i...>)
    {
        std::tuple<Own<A>...> own { ArgumentFromLua<Own<A>>(lua, int(i) + 2)... };
        if constexpr (std::is_void_v<R>) {
            function(static_cast<A&&>(std::get<i>(own))...);
            return 0;
        } else {
            ToLua(lua, function(static_cast<A&&>(std::get<i>(own))...));
            return 1;
        }
    }
    (std::index_sequence_for<A...>());
}

// A function that Lua knows by its name
using LuaWord = std::function<int(lua_State*)>;
template <class R, class... A> LuaWord WordOf(R (*call)(A...))
{
    return [call](lua_State* lua) { return CallWithLua<R, A...>(lua, call); };
}

template <class R, class... A> void ToLua(lua_State* lua, const std::function<R(A...)>& function)
{
    if (!function)
        return NothingToLua(lua);
    BoxToLua(lua, { function, [](lua_State* lua, const std::any& box) {
                       return CallWithLua<R, A...>(lua, std::any_cast<const std::function<R(A...)>&>(box));
                   } });
}

class Routine;
template <class C, class R, class... A, class M> int CallMethod(lua_State* lua, Thing* self, M method)
{
    C* object = static_cast<C*>(self);
    if constexpr (std::is_same_v<R, Routine>)
        return CallWithLua<void, A...>(lua, [&](A... a) { object->Start((object->*method)(std::forward<A>(a)...)); });
    else
        return CallWithLua<R, A...>(lua, [&](A... a) -> R { return (object->*method)(std::forward<A>(a)...); });
}
template <class C, class R, class... A> int CallMember(lua_State* lua, Thing* self, R (C::*method)(A...))
{
    return CallMethod<C, R, A...>(lua, self, method);
}
template <class C, class R, class... A> int CallMember(lua_State* lua, Thing* self, R (C::*method)(A...) const)
{
    return CallMethod<C, R, A...>(lua, self, method);
}
template <class R, class... A> int CallMember(lua_State* lua, Thing*, R (*function)(A...))
{
    return CallWithLua<R, A...>(lua, function);
}
template <class C, class... A> int CallMember(lua_State* lua, Thing* self, Event<A...> C::*event)
{
    C* object = static_cast<C*>(self);
    return CallWithLua<void, std::function<void(A...)>>(
        lua, [&](std::function<void(A...)> handler) { (object->*event).Add(object, std::move(handler)); });
}
