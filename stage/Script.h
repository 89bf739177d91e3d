#pragma once
#include "stage/Values.h"

// What modules and scripts may call. A class names it beside its fields; what has a default in C++ may be left out at
// the end, and so may what is to be called back.
//
//     FIELDS(text, size)
//     METHODS(SetText, onChange)                  label:SetText("4")   label:onChange(function() … end)
//                                                 label.onChange = function() … end           in place of all others
//     METHODS(closeAction)                        node:closeAction()   node.closeAction = function() … end
//     METHODS(Instance, OpenTip)                  TipManager.OpenTip("AlertTip", "…")
//     TipManager.Instance():CloseAllTip()
//
// So can a record, for what is done with it where it stands in a thing:   game.rules:IsWon()
//
// Of an overloaded method only a word can tell which one is meant (see HotModule::Word).
#define METHODS(...)                                                                                                   \
    struct MethodsHere;                                                                                                \
    template <class Self> static std::span<const Method> MethodTable()                                                 \
    {                                                                                                                  \
        static constexpr Method table[] = { ST_EACH(ST_METHOD, __VA_ARGS__) };                                         \
        return table;                                                                                                  \
    }
#define ST_METHOD(n)                                                                                                   \
    Method { #n,                                                                                                       \
        [](lua_State* lua, Thing* self) { return CallMember(lua, self, &Self::n, ST_NAMED(SelfAs<Self>(self)->n)); },  \
        !std::is_member_pointer_v<decltype(&Self::n)>, isValue<decltype(&Self::n)> },
#define ST_NAMED(...)                                                                                                  \
    [&](auto&&... a) -> decltype(auto) requires requires { __VA_ARGS__(std::forward<decltype(a)>(a)...); }             \
    {                                                                                                                  \
        return __VA_ARGS__(std::forward<decltype(a)>(a)...);                                                           \
    }

// The same for what is no component, in its .cpp:
//     CALLS(MiscUtils::GetMd5Hash, MiscUtils::RSAEncrypt)                         MiscUtils.GetMd5Hash("…")
#define CALLS(...) CALLS_HERE(__LINE__, __VA_ARGS__)
#define CALLS_HERE(...) CALLS_AT(__VA_ARGS__)
#define CALLS_AT(LINE, ...)                                                                                            \
    static constexpr Method calls##LINE[] = { ST_EACH(ST_CALLED, __VA_ARGS__) };                                       \
    static const Callable callable##LINE(calls##LINE);
#define ST_CALLED(n)                                                                                                   \
    Method { #n, [](lua_State* lua, Thing* self) { return CallMember(lua, self, &n, ST_NAMED(n)); },                   \
        !std::is_member_pointer_v<decltype(&n)>, isValue<decltype(&n)> },

// And for plain classes with objects:
//     CALLS_OF(UserInfoModel, Instance, Age, AddGoldNum)                          UserInfoModel.Instance():Age()
#define CALLS_OF(CLASS, ...)                                                                                           \
    template <class Self> static std::span<const Method> CallsOf##CLASS()                                              \
    {                                                                                                                  \
        static constexpr Method table[] = { ST_EACH(ST_METHOD, __VA_ARGS__) };                                         \
        return table;                                                                                                  \
    }                                                                                                                  \
    static const Callable callable##CLASS(#CLASS, CallsOf##CLASS<CLASS>(), StateOf<CLASS>());

template <class... A> class Event;
template <class Signature> class Hook;

struct Method {
    std::string_view name;
    // Its arguments begin at place 2; gives the number of results. A record comes by its bare address.
    int (*call)(lua_State* lua, Thing* self);
    bool isStatic;
    bool isValue; // It can be assigned: label.onChange = …
};
template <class T> constexpr bool isValue =
    !std::is_member_function_pointer_v<T> && !std::is_function_v<std::remove_pointer_t<T>>;

struct Callable {
    explicit Callable(std::span<const Method> methods); // with the names of their owners
    Callable(std::string_view owner, std::span<const Method> methods, std::span<const Field> state);
    static const ClassInfo* Find(std::string_view owner); // what they are to a component of that name; or none
    static std::vector<std::string> All();                // "TipManager.OpenTip", "Label:SetText": of components, too
};

// ---- Arguments that are left out ----
// At the end of a method's, C++ fills them in itself: it is called by its name then. Of what has no default, numbers
// and choices must be there; all else may be nil or left out, and is empty then. What is given beyond them is ignored.
//
// An owner (Ref<Thing> or Thing*, with a function behind it) may be left out wherever it stands: then it is the module.

enum class Wants : uint8_t { Value, MayBeEmpty, MayBeNothing, Owner, Handler, MayBeLeftOut };
template <class T>
concept IsFunction = requires
{
    typename T::result_type;
};
template <class T>
concept HasItems = requires(T& list)
{
    list.begin();
};
template <class T> constexpr Wants TakenAs()
{
    if constexpr (IsFunction<T>)
        return std::is_void_v<typename T::result_type> ? Wants::Handler : Wants::Value;
    else if constexpr (std::is_same_v<T, Ref<Thing>> || std::is_same_v<T, Thing*>)
        return Wants::Owner;
    else if constexpr (IsKnown<T>) {
        constexpr Type::Kind kind = Value<T>::type.kind;
        return kind == Type::Text || kind == Type::List                        ? Wants::MayBeEmpty
            : kind == Type::Bool || kind == Type::Named || kind == Type::Thing ? Wants::MayBeNothing
                                                                               : Wants::Value;
    } else
        return std::is_arithmetic_v<T> || std::is_enum_v<T> ? Wants::Value
            : HasItems<T>                                   ? Wants::MayBeEmpty
                                                            : Wants::MayBeNothing;
}
// How many of them there are, at least `fewest`. Throws when there are too many, or one is missing.
int CountArguments(lua_State* lua, std::span<const Wants> takes, int fewest);

template <class Named, class... A, size_t... i> constexpr bool IsCalledWith(std::index_sequence<i...>)
{
    return std::is_invocable_v<Named, std::tuple_element_t<i, std::tuple<A...>>...>;
}
template <class Named, size_t count, class... A> constexpr size_t Fewest()
{
    if constexpr (count == 0)
        return 0;
    else if constexpr (IsCalledWith<Named, A...>(std::make_index_sequence<count - 1>()))
        return Fewest<Named, count - 1, A...>();
    else
        return count;
}
template <class R, class... A, class Named, size_t... i>
int CallWithFirst(lua_State* lua, Named& named, std::index_sequence<i...>)
{
    return CallWithLua<R, std::tuple_element_t<i, std::tuple<A...>>...>(lua, named);
}

template <class R, class... A, class F, class Named> int CallWithGiven(lua_State* lua, F&& function, Named named)
{
    constexpr size_t all = sizeof...(A), fewest = Fewest<Named, all, A...>();
    static constexpr std::array<Wants, all> takes { TakenAs<Own<A>>()... };
    const size_t given = size_t(CountArguments(lua, takes, int(fewest)));
    if constexpr (fewest < all) {
        if (given < all)
            return [&]<size_t... more>(std::index_sequence<more...>)
            {
                int results = 0;
                const auto call = [&]<size_t count>(std::index_sequence<count>) {
                    if (given == count)
                        results = CallWithFirst<R, A...>(lua, named, std::make_index_sequence<count>());
                };
                (call(std::index_sequence<fewest + more>()), ...);
                return results;
            }
        (std::make_index_sequence<all - fewest>());
    }
    return CallWithLua<R, A...>(lua, function);
}
struct NoDefaults { };

// A function that Lua knows by its name. What may be left out of its arguments is a std::optional, or a function whose
// result it needs: it asks itself whether there is one.
using LuaWord = std::function<int(lua_State*)>;
template <class T> constexpr Wants takenByWord = IsFunction<T>&& TakenAs<T>() == Wants::Value ? Wants::MayBeLeftOut
                                                                                              : TakenAs<T>();
template <class T> constexpr Wants takenByWord<std::optional<T>> = Wants::MayBeLeftOut;
template <class R, class... A> LuaWord WordOf(R (*call)(A...))
{
    return [call](lua_State* lua) {
        static constexpr std::array<Wants, sizeof...(A)> takes { takenByWord<Own<A>>... };
        CountArguments(lua, takes, sizeof...(A));
        return CallWithLua<R, A...>(lua, call);
    };
}

template <class C> C* SelfAs(Thing* self)
{
    if constexpr (std::is_base_of_v<Thing, C>)
        return static_cast<C*>(self);
    else
        return static_cast<C*>(static_cast<void*>(self));
}

class Routine;
struct RoutineRef;
RoutineRef StartFromLua(Component* host, Routine routine);

// What a method gives, where the object must be known with it
template <class T> struct RecordOf {
    const Thing* owner;
    T* record;
};
template <class T> void ToLua(lua_State* lua, const RecordOf<T>& one)
{
    if (!one.record || !PlaceToLua(lua, one.owner, Value<T>::type, one.record))
        ToLua(lua, one.record);
}
template <class T> constexpr bool isOwnRecord = false;
template <HasFields T> constexpr bool isOwnRecord<T*> = !std::is_const_v<T> && !isThingPointer<T*>;
template <class C, class R> auto Given(C* object, R result)
{
    if constexpr (std::is_same_v<R, Routine>)
        return StartFromLua(object, std::move(result));
    else
        return RecordOf<std::remove_pointer_t<R>> { object, result };
}

template <class C, class R, class... A, class M, class N> int CallMethod(lua_State* lua, Thing* self, M method, N named)
{
    C* object = SelfAs<C>(self);
    if constexpr (std::is_same_v<R, Routine> || (std::is_base_of_v<Thing, C> && isOwnRecord<R>)) {
        using Other = decltype(Given(object, std::declval<R>()));
        return CallWithGiven<Other, A...>(
            lua, [&](A... a) { return Given(object, (object->*method)(std::forward<A>(a)...)); },
            [&](auto&&... a) -> Other requires std::is_invocable_v<N, decltype(a)...> {
                return Given(object, named(std::forward<decltype(a)>(a)...));
            });
    } else {
        return CallWithGiven<R, A...>(
            lua, [&](A... a) -> R { return (object->*method)(std::forward<A>(a)...); }, named);
    }
}
template <class C, class R, class... A, class N>
int CallMember(lua_State* lua, Thing* self, R (C::*method)(A...), N named)
{
    return CallMethod<C, R, A...>(lua, self, method, named);
}
template <class C, class R, class... A, class N>
int CallMember(lua_State* lua, Thing* self, R (C::*method)(A...) const, N named)
{
    return CallMethod<C, R, A...>(lua, self, method, named);
}
template <class R, class... A, class N> int CallMember(lua_State* lua, Thing*, R (*function)(A...), N named)
{
    return CallWithGiven<R, A...>(lua, function, named);
}
// ---- Values are called, too: PageManager.Instance() reads one, node:closeAction(function() … end) sets one ----
template <class T> int CallValue(lua_State* lua, T& value)
{
    if constexpr (std::is_copy_assignable_v<T> && std::is_default_constructible_v<T>) {
        static constexpr std::array takes { TakenAs<T>() };
        if (CountArguments(lua, takes, 0))
            value = ArgumentFromLua<T>(lua, 2);
    } else
        CountArguments(lua, {}, 0);
    ToLua(lua, value);
    return 1;
}
template <class C, class T, class N>
requires(!std::is_function_v<T>) int CallMember(lua_State* lua, Thing* self, T C::*value, N)
{
    return CallValue(lua, SelfAs<C>(self)->*value);
}
template <class T, class N>
requires(!std::is_function_v<T>) int CallMember(lua_State* lua, Thing*, T* value, N) { return CallValue(lua, *value); }
template <class T, class N> int CallMember(lua_State* lua, Thing*, PerRun<T>* value, N)
{
    return CallValue(lua, **value);
}
template <class R, class... A, class N> int CallMember(lua_State* lua, Thing*, Hook<R(A...)>* hook, N)
{
    return CallWithGiven<R, A...>(lua, *hook, NoDefaults());
}
Thing* LifeOf(lua_State* lua);   // What it has ordered ends with it.
bool IsAssigned(lua_State* lua); // button.onClick = …, not button:onClick(…)
template <class... A, class N> int CallMember(lua_State* lua, Thing*, Event<A...>* event, N)
{
    return CallWithLua<void, std::function<void(A...)>>(
        lua, [&](std::function<void(A...)> handler) { event->Add(LifeOf(lua), std::move(handler)); });
}

template <class C, class... A, class N> int CallMember(lua_State* lua, Thing* self, Event<A...> C::*event, N)
{
    C* object = SelfAs<C>(self);
    return CallWithLua<void, std::function<void(A...)>>(lua, [&](std::function<void(A...)> handler) {
        if (IsAssigned(lua))
            (object->*event).Clear();
        if constexpr (std::is_base_of_v<Thing, C>)
            (object->*event).Add(object, std::move(handler));
        else
            (object->*event).Add(LifeOf(lua), std::move(handler));
    });
}
