#pragma once
#include "stage/Event.h"
#include "stage/PerRun.h"
#include <any>
#include <concepts>
#include <map>
#include <optional>

struct lua_State;

// A value that travels with a message, and knows as what it was given. Asked for as something else it gives 0, false or
// nothing, and logs that.
class TransArg {
public:
    TransArg() = default;
    TransArg(int value)
        : intVal(value)
    {
    }
    TransArg(float value)
        : floatVal(value)
    {
    }
    TransArg(double value)
        : doubleVal(value)
    {
    }
    TransArg(bool value)
        : boolVal(value)
    {
    }
    TransArg(std::string value)
        : stringVal(std::move(value))
    {
    }
    TransArg(const char* value)
        : stringVal(value)
    {
    }
    template <std::same_as<std::any> Any> // and nothing that could become one, such as another TransArg
    explicit TransArg(Any value)
        : objVal(std::move(value))
    {
    }

    int IntVal() const;
    float FloatValue() const;
    double DoubleVal() const;
    bool BoolVal() const { return boolVal.value_or(false); }
    std::string StringVal() const;
    std::any ObjVal() const;
    friend void ToLua(lua_State* lua, const TransArg& value); // as what it was given

private:
    std::optional<int> intVal;
    std::optional<float> floatVal;
    std::optional<double> doubleVal;
    std::optional<bool> boolVal;
    std::optional<std::string> stringVal;
    std::any objVal;
};

template <class T> struct LuaReader;
template <> struct LuaReader<TransArg> {
    static TransArg Read(lua_State* lua, int at);
};

struct KeyValuesUpdate {
    int Key;
    std::any Values;
};

// Screens that do not know each other tell each other things by name:
//
//     MessageDispatcher::AddListener<&MyPanl::OnUnread>(MessageGameName::Game::OnCustomerServiceRedDotRefresh, this);
//     MessageDispatcher::Broadcast(MessageGameName::Game::OnCustomerServiceRedDotRefresh, true);
//
// Only those hear it whose method takes the same number of arguments, all of them TransArg. Listeners end with their
// object.
class MessageDispatcher {
    template <class... Args> using Table = std::map<std::string, Event<Args...>, std::less<>>;
    template <class... Args> static inline PerRun<Table<Args...>> tables; // one for each number of arguments
    template <class T, class... Args> static auto& TableOf(void (T::*)(Args...))
    {
        return *tables<std::remove_cvref_t<Args>...>;
    }
    static void WithListeners(auto& table, std::string_view name, auto&& deed)
    {
        if (const auto entry = table.find(name); entry != table.end())
            deed(entry->second);
    }

public:
    template <auto method> static void AddListener(std::string_view msgName, auto* owner)
    {
        TableOf(method)[std::string(msgName)].template Add<method>(owner);
    }
    template <auto method> static void RemoveListener(std::string_view msgName, auto* owner)
    {
        WithListeners(TableOf(method), msgName, [&](auto& listeners) { listeners.template Remove<method>(owner); });
    }
    template <class... Args> static void Broadcast(std::string_view msgName, const Args&... args)
    {
        WithListeners(*tables<As<TransArg, Args>...>, msgName, [&](auto& listeners) { listeners(args...); });
    }

    // The same for a receiver with a name of its own, whose methods take a KeyValuesUpdate
    template <auto method> static void AddListenerWithChannel(std::string_view receiverName, auto* owner)
    {
        AddListener<method>(receiverName, owner);
    }
    template <auto method> static void RemoveChannelListener(std::string_view receiverName, auto* owner)
    {
        RemoveListener<method>(receiverName, owner);
    }
    static void RemoveChannelAllListener(std::string_view receiverName);
    static void RemoveAllMsgListener(); // of all receivers; the broadcasts stay
    static void SendWithChannel(std::string_view receiverName, const KeyValuesUpdate& kv);
    static void SendWithChannel(std::string_view receiverName, int msgName, std::any msgContent);

private:
    template <class T, class> using As = T;
};

namespace MessageGameName {
constexpr std::string_view GameName = "Game_";
namespace Game {
std::string AddPrefix(std::string_view name);
constexpr std::string_view OnCustomerServiceRedDotRefresh = "Game_100001"; // with a bool: something is unread
constexpr std::string_view OnExceedUserRateRefresh = "Game_100002";
}
}
