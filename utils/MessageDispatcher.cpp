#include "utils/MessageDispatcher.h"
#include "stage/lua/Lua.h"

namespace {
template <class T> T Read(const std::optional<T>& value, std::string_view complaint)
{
    if (!value)
        WriteLog(LogKind::Error, complaint);
    return value.value_or(T());
}
}

int TransArg::IntVal() const { return Read(intVal, "TransValue is not a Int"); }
float TransArg::FloatValue() const { return Read(floatVal, "TransVal is not a Float"); }
double TransArg::DoubleVal() const { return Read(doubleVal, "TransVal is not a Double"); }
std::string TransArg::StringVal() const { return Read(stringVal, "TransVal is not a String"); }
std::any TransArg::ObjVal() const
{
    if (!objVal.has_value())
        WriteLog(LogKind::Error, "TransVal is not a object");
    return objVal;
}

void MessageDispatcher::RemoveChannelAllListener(std::string_view receiverName)
{
    WithListeners(*tables<KeyValuesUpdate>, receiverName, [](auto& listeners) { listeners.Clear(); });
}

void MessageDispatcher::RemoveAllMsgListener()
{
    for (auto& [name, listeners] : *tables<KeyValuesUpdate>)
        listeners.Clear();
}

void MessageDispatcher::SendWithChannel(std::string_view receiverName, const KeyValuesUpdate& kv)
{
    WithListeners(*tables<KeyValuesUpdate>, receiverName, [&](auto& listeners) { listeners(kv); });
}

void MessageDispatcher::SendWithChannel(std::string_view receiverName, int msgName, std::any msgContent)
{
    SendWithChannel(receiverName, { msgName, std::move(msgContent) });
}

std::string MessageGameName::Game::AddPrefix(std::string_view name)
{
    return std::string(GameName) + std::string(name);
}

// ---- For modules ----

void ToLua(lua_State* lua, const TransArg& value)
{
    if (value.intVal)
        ToLua(lua, *value.intVal);
    else if (value.floatVal)
        ToLua(lua, *value.floatVal);
    else if (value.doubleVal)
        ToLua(lua, *value.doubleVal);
    else if (value.boolVal)
        ToLua(lua, *value.boolVal);
    else if (value.stringVal)
        ToLua(lua, *value.stringVal);
    else if (const auto* thing = std::any_cast<Ref<Thing>>(&value.objVal))
        ToLua(lua, *thing);
    else if (const auto* own = std::any_cast<std::shared_ptr<LuaKept>>(&value.objVal))
        (*own)->Put(lua);
    else if (!value.objVal.has_value())
        NothingToLua(lua);
    else
        BoxToLua(lua, { value.objVal });
}

TransArg LuaReader<TransArg>::Read(lua_State* lua, int at)
{
    switch (lua_type(lua, at)) {
    case LUA_TBOOLEAN:
        return FromLua<bool>(lua, at);
    case LUA_TNUMBER:
        if (const lua_Integer whole = lua_tointeger(lua, at); lua_isinteger(lua, at) && whole == int(whole))
            return int(whole);
        return FromLua<double>(lua, at); // also a time in milliseconds
    case LUA_TSTRING:
        return FromLua<std::string>(lua, at);
    default:
        break;
    }
    if (Thing* thing = ThingFromLua(lua, at))
        return TransArg(std::any(Ref<Thing>(thing)));
    const std::any* box = FindInBox(lua, at);
    return TransArg(box ? *box : std::any(std::make_shared<LuaKept>(lua, at))); // a table: only modules know it
}

CALLS(MessageDispatcher::RemoveChannelAllListener, MessageDispatcher::RemoveAllMsgListener,
    MessageGameName::Game::AddPrefix, MessageGameName::Game::OnCustomerServiceRedDotRefresh,
    MessageGameName::Game::OnExceedUserRateRefresh)
