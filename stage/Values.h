#pragma once
#include "stage/Fields.h"
#include "stage/PerRun.h"
#include <algorithm>
#include <any>
#include <concepts>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <stdexcept>
#include <tuple>
#include <typeinfo>
#include <utility>

struct lua_State;

// How values go into Lua and come back.
//
// Things, and what has a description (see Fields.h), arrive as what they are, functions as functions; everything else
// as a closed box that Lua can only hand on.

void ToLua(lua_State* lua, const Type& type, const void* from);
void ThingToLua(lua_State* lua, const Thing* thing);
void NothingToLua(lua_State* lua);

// Throws "wants a number, not yes" when it is something else.
void FromLua(lua_State* lua, int at, const Type& type, const ClassInfo* of, void* to);
bool IsNothing(lua_State* lua, int at);

// The items of a table: `next` puts a key and a value, or tells that there are no more.
void TableToLua(lua_State* lua, const std::function<bool()>& next);
void MarkList(lua_State* lua); // the table at place −1: also an empty one is a list
// `take` finds each item at place −1; in a map its key at −2.
void ListFromLua(lua_State* lua, int at, const std::function<void()>& take);
void MapFromLua(lua_State* lua, int at, const std::function<void()>& take);
// The record that stands there, if it belongs to a thing and is of this type
void* RecordFromLua(lua_State* lua, int at, const Type& type);
// A record of that thing, as what can be changed there. False: the thing has none at this address.
bool PlaceToLua(lua_State* lua, const Thing* owner, const Type& type, const void* record);

struct LuaBox {
    std::any value;
    int (*call)(lua_State* lua, const std::any& value) = nullptr; // Its arguments begin at place 2.
};
void BoxToLua(lua_State* lua, LuaBox box);
const std::any& BoxFromLua(lua_State* lua, int at);
const std::any* FindInBox(lua_State* lua, int at); // nullptr: no box lies there

// Something of Lua that C++ keeps.
class LuaKept {
public:
    LuaKept(lua_State* lua, int at);
    LuaKept(const LuaKept&) = delete;
    ~LuaKept();
    lua_State* Home() const;        // throws when its script has ended
    void Put() const;               // onto the stack there
    void Put(lua_State* lua) const; // onto that one, which may be a coroutine's

private:
    std::shared_ptr<lua_State*> home; // shared: it may outlive its script
    int place;
};
struct LuaFunction : LuaKept {
    LuaFunction(lua_State* lua, int at); // throws when there is none
    mutable bool isEndless = false;      // It had to be stopped once, and is not called again.
};
struct LuaError : std::runtime_error { // What Lua raised
    using std::runtime_error::runtime_error;
};

// One call from C++: first the function, then its arguments through ToLua. Throws what Lua raised.
class LuaCall {
public:
    explicit LuaCall(const LuaKept& function);
    explicit LuaCall(lua_State* lua); // The function is put there by others.
    LuaCall(const LuaCall&) = delete;
    ~LuaCall();
    bool Run(); // The result lies at place −1 until this goes, or nil. False: it gave none at all.
    void RunHandler(const LuaFunction& function); // What a module's handler throws is logged, and ends there.
    lua_State* const lua;

private:
    const int top;
};

// Messages of the network are tables, and their enumerations names. The stage knows none of them; who does fills this
// in.
namespace google::protobuf {
class Message;
}
struct MessageForm {
    void (*toLua)(lua_State* lua, const google::protobuf::Message& message);
    void (*fromLua)(lua_State* lua, int at, google::protobuf::Message& message);
    std::string (*name)(const std::type_info& enumeration, int64_t value); // empty: it is another enumeration
    std::optional<int> (*value)(const std::type_info& enumeration, const std::string& name);
};
inline constinit MessageForm messageForm {};
template <class T>
concept IsMessage = requires(const T& value)
{
    value.GetDescriptor();
    value.GetReflection();
};

// Other enumerations go by their names, too, without CHOICES: the compiler tells them for small values and single bits.
struct EnumName {
    int64_t value;
    std::string_view name;
};
template <auto value> constexpr std::string_view NameOfValue()
{
    std::string_view text = __PRETTY_FUNCTION__; // "… [with auto value = Side::Left; …]"
    text.remove_prefix(text.find("value = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    return text[0] == '(' ? std::string_view() : text.substr(text.rfind(':') + 1); // "(Side)9": there is none.
}
template <class E> std::span<const EnumName> NamesOf()
{
    if constexpr (std::is_convertible_v<E, int>) // of messages
        return {};
    else
        return []<int... i, int... bit>(std::integer_sequence<int, i...>, std::integer_sequence<int, bit...>)
        {
            static constexpr EnumName names[] = { { i - 8, NameOfValue<E(i - 8)>() }...,
                { 64 << bit, NameOfValue<E(64 << bit)>() }... };
            return std::span(names);
        }
    (std::make_integer_sequence<int, 72>(), std::make_integer_sequence<int, 4>());
}

void EnumToLua(lua_State* lua, const std::type_info& enumeration, std::span<const EnumName> names, int64_t value);
int64_t EnumFromLua(lua_State* lua, int at, const std::type_info& enumeration, std::span<const EnumName> names);

template <class T> constexpr bool isThingPointer = false;
template <class T> constexpr bool isThingPointer<T*> = std::is_convertible_v<T*, const Thing*>;

// What is kept of an argument while it is on its way
template <class T> struct MeantThing {
    T* thing;
    operator T&() const { return *thing; }
};
template <class T> struct MeantValue {
    std::optional<T> value;
    operator const T*() const { return value ? &*value : nullptr; }
};
template <class V> struct Keeping {
    using type = V;
};
template <class V>
requires std::is_base_of_v<Thing, V>
struct Keeping<V> {
    using type = MeantThing<V>;
};
template <class V> struct Keeping<const V*> {
    using type = std::conditional_t<isThingPointer<const V*>, const V*, MeantValue<V>>;
};
template <> struct Keeping<std::string_view> {
    using type = std::string;
};
template <class V> struct Keeping<std::span<const V>> {
    using type = std::vector<V>;
};
template <class V> struct MeantRecord { // that is changed where it stands, or a copy of none
    V* record = nullptr;
    std::optional<V> copy;
    operator V&() { return record ? *record : *copy; }
};
template <class T> struct KeepingOf : Keeping<std::remove_cvref_t<T>> {
};
template <HasFields V>
requires(!std::is_const_v<V> && !std::is_base_of_v<Thing, V>) struct KeepingOf<V&> {
    using type = MeantRecord<V>;
};
template <class T> using Own = typename KeepingOf<T>::type;

template <class R, class... A> void ToLua(lua_State* lua, const std::function<R(A...)>& function);
template <class T> void ToLua(lua_State* lua, const std::optional<T>& value);
template <class T>
requires(!IsKnown<std::vector<T>>) void ToLua(lua_State* lua, const std::vector<T>& list);
template <class K, class V> void ToLua(lua_State* lua, const std::map<K, V>& map);

template <class T> constexpr bool isValuePointer = false;
template <class T> constexpr bool isValuePointer<T*> = !std::is_void_v<T> && !std::is_function_v<T>;
template <class T>
concept MayFail = requires(const T& result)
{
    *result;
    result.error();
};

template <class T> constexpr bool mayBeEmpty =
    std::is_constructible_v<bool, const T&>&& std::is_default_constructible_v<T>;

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
    else if constexpr (std::is_same_v<T, char>)
        ToLua(lua, std::string(1, value));
    else if constexpr (std::is_floating_point_v<T>)
        ToLua(lua, double(value));
    else if constexpr (std::is_arithmetic_v<T>)
        ToLua(lua, int64_t(value));
    else if constexpr (std::is_enum_v<T>)
        EnumToLua(lua, typeid(T), NamesOf<T>(), int64_t(value));
    else if constexpr (std::is_convertible_v<const T&, std::string_view>)
        ToLua(lua, std::string(value));
    else if constexpr (IsMessage<T>)
        messageForm.toLua(lua, value);
    else if constexpr (isValuePointer<T> || MayFail<T>)
        value ? ToLua(lua, *value) : NothingToLua(lua);
    else if constexpr (std::is_copy_constructible_v<T>) {
        if constexpr (mayBeEmpty<T>)
            if (!value) // A box with nothing in it would be true.
                return NothingToLua(lua);
        BoxToLua(lua, { value });
    } else
        NothingToLua(lua);
}

template <class T> void ToLua(lua_State* lua, const std::optional<T>& value)
{
    value ? ToLua(lua, *value) : NothingToLua(lua);
}

template <class T>
requires(!IsKnown<std::vector<T>>) void ToLua(lua_State* lua, const std::vector<T>& list)
{
    TableToLua(lua, [&, i = size_t(0)]() mutable {
        if (i == list.size())
            return false;
        ToLua(lua, int64_t(i) + 1);
        ToLua(lua, list[i++]);
        return true;
    });
    MarkList(lua);
}

template <class K, class V> void ToLua(lua_State* lua, const std::map<K, V>& map)
{
    TableToLua(lua, [&, at = map.begin()]() mutable {
        if (at == map.end())
            return false;
        ToLua(lua, at->first);
        ToLua(lua, (at++)->second);
        return true;
    });
}

template <class A, class B> void ToLua(lua_State* lua, const std::pair<A, B>& both)
{
    TableToLua(lua, [&, i = 0]() mutable {
        if (++i > 2)
            return false;
        ToLua(lua, int64_t(i));
        i == 1 ? ToLua(lua, both.first) : ToLua(lua, both.second);
        return true;
    });
}

template <class T> struct LuaReader { // of what has no description
    static T Read(lua_State* lua, int at)
    {
        if constexpr (std::is_enum_v<T>) {
            return T(EnumFromLua(lua, at, typeid(T), NamesOf<T>()));
        } else if constexpr (std::is_same_v<T, char>) {
            std::string text;
            FromLua(lua, at, Value<std::string>::type, nullptr, &text);
            if (text.size() != 1)
                throw std::invalid_argument("wants one character, not " + text);
            return text[0];
        } else if constexpr (std::is_arithmetic_v<T>) {
            std::conditional_t<std::is_floating_point_v<T>, double, int64_t> number;
            FromLua(lua, at, Value<decltype(number)>::type, nullptr, &number);
            return T(number);
        } else if constexpr (isThingPointer<T>) {
            Ref<std::remove_pointer_t<T>> ref;
            FromLua(lua, at, Value<RefBase>::type, &infoOf<std::remove_cv_t<std::remove_pointer_t<T>>>, &ref);
            return ref.Get();
        } else if constexpr (IsMessage<T>) {
            T message;
            messageForm.fromLua(lua, at, message);
            return message;
        } else if constexpr (isValuePointer<T>) {
            using Record = std::remove_cv_t<std::remove_pointer_t<T>>;
            if (IsNothing(lua, at))
                return nullptr;
            if constexpr (IsKnown<Record>)
                if (void* record = RecordFromLua(lua, at, Value<Record>::type))
                    return static_cast<T>(record);
            if constexpr (std::is_const_v<std::remove_pointer_t<T>>) { // The app may look at it for as long as it runs.
                static PerRun<std::list<Record>> made;
                Record value = FromLua<Record>(lua, at);
                if constexpr (std::equality_comparable<Record>)
                    if (const auto same = std::find(made->begin(), made->end(), value); same != made->end())
                        return &*same;
                return &made->emplace_back(std::move(value));
            } else {
                throw std::invalid_argument("wants one of the app's own records, not a copy");
            }
        } else if constexpr (std::is_copy_constructible_v<T>) {
            if constexpr (mayBeEmpty<T>)
                if (IsNothing(lua, at))
                    return T {};
            return std::any_cast<const T&>(BoxFromLua(lua, at));
        } else {
            throw std::logic_error("only the app itself can give this");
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

template <class T>
requires(!IsKnown<std::vector<T>>) struct LuaReader<std::vector<T>> {
    static std::vector<T> Read(lua_State* lua, int at)
    {
        std::vector<T> list;
        ListFromLua(lua, at, [&] { list.push_back(FromLua<T>(lua, -1)); });
        return list;
    }
};

template <class K, class V> struct LuaReader<std::map<K, V>> {
    static std::map<K, V> Read(lua_State* lua, int at)
    {
        std::map<K, V> map;
        MapFromLua(lua, at, [&] { map.insert_or_assign(FromLua<K>(lua, -2), FromLua<V>(lua, -1)); });
        return map;
    }
};

template <class A, class B> struct LuaReader<std::pair<A, B>> {
    static std::pair<A, B> Read(lua_State* lua, int at)
    {
        std::pair<A, B> both;
        int i = 0;
        ListFromLua(lua, at, [&] {
            if (++i == 1)
                both.first = FromLua<A>(lua, -1);
            else if (i == 2)
                both.second = FromLua<B>(lua, -1);
        });
        return both;
    }
};

template <class T> struct LuaReader<MeantThing<T>> {
    static MeantThing<T> Read(lua_State* lua, int at)
    {
        if (T* thing = LuaReader<T*>::Read(lua, at))
            return { thing };
        throw std::invalid_argument("wants an object, not nothing");
    }
};

template <class T> struct LuaReader<MeantValue<T>> {
    static MeantValue<T> Read(lua_State* lua, int at) { return { FromLua<T>(lua, at) }; }
};

template <class T> struct LuaReader<MeantRecord<T>> {
    static MeantRecord<T> Read(lua_State* lua, int at)
    {
        if (void* record = RecordFromLua(lua, at, Value<T>::type))
            return { static_cast<T*>(record), {} };
        return { nullptr, FromLua<T>(lua, at) };
    }
};

template <class R, class... A> struct LuaReader<std::function<R(A...)>> {
    static std::function<R(A...)> Read(lua_State* lua, int at)
    {
        if (IsNothing(lua, at))
            return {};
        if (const std::any* own = FindInBox(lua, at)) // It goes back to where it came from.
            if (const auto* same = std::any_cast<std::function<R(A...)>>(own))
                return *same;
        return [function = std::make_shared<LuaFunction>(lua, at)](A... arguments) -> R {
            LuaCall call(*function);
            (ToLua(call.lua, arguments), ...);
            if constexpr (std::is_void_v<R>)
                return call.RunHandler(*function);
            else
                return call.Run(), FromLua<R>(call.lua, -1);
        };
    }
};

template <class T> constexpr bool isMeantThing = false; // It must be there.
template <class T> constexpr bool isMeantThing<MeantThing<T>> = true;
template <class T> constexpr bool isMeantThing<MeantRecord<T>> = true;

template <class T> T ArgumentFromLua(lua_State* lua, int at)
{
    if constexpr (std::is_default_constructible_v<T> && !isMeantThing<T>)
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

template <class R, class... A> void ToLua(lua_State* lua, const std::function<R(A...)>& function)
{
    if (!function)
        return NothingToLua(lua);
    BoxToLua(lua, { function, [](lua_State* lua, const std::any& box) {
                       return CallWithLua<R, A...>(lua, std::any_cast<const std::function<R(A...)>&>(box));
                   } });
}

// ---- Behind STATE: what has no description ----

template <class T> constexpr bool isOwnPointer = false; // What it points to stands for it, or nothing.
template <class T> constexpr bool isOwnPointer<std::unique_ptr<T>> = true;

template <class T> void ToLua(lua_State* lua, const std::set<T>& set)
{
    ToLua(lua, std::vector<T>(set.begin(), set.end()));
}
template <class T> struct LuaReader<std::set<T>> {
    static std::set<T> Read(lua_State* lua, int at)
    {
        const std::vector<T> items = FromLua<std::vector<T>>(lua, at);
        return { items.begin(), items.end() };
    }
};

template <class T> struct StateValue {
    static void Give(lua_State* lua, const void* from)
    {
        const T& value = *static_cast<const T*>(from);
        if constexpr (isOwnPointer<T>)
            value ? ToLua(lua, *value) : NothingToLua(lua);
        else
            ToLua(lua, value);
    }
    static void Take(lua_State* lua, int at, void* to)
    {
        T& value = *static_cast<T*>(to);
        if constexpr (isOwnPointer<T>) {
            using Own = typename T::element_type;
            value = IsNothing(lua, at) ? nullptr : std::make_unique<Own>(FromLua<Own>(lua, at));
        } else {
            value = FromLua<T>(lua, at);
        }
    }
    static constexpr Type type { .kind = Type::Other, .toLua = Give, .fromLua = Take };
};
template <class T> constexpr const Type* StateType()
{
    if constexpr (IsKnown<T>)
        return &Value<T>::type;
    else
        return &StateValue<T>::type;
}
