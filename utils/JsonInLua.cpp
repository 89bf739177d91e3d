#include "stage/HotFix.h"
#include "stage/lua/Lua.h"
#include "utils/Json.h"
#include <fmt/format.h>

// An empty table is an object, unless it says that it is a list. What is null is not there.

// Some tables are read by column number, but Lua knows no order: an object's metatable has its columns. Rows with the
// same ones share it.
static constexpr char ordersName[] = "columns of JSON objects";

static void KeepOrder(lua_State* lua, const Json::Object& columns)
{
    std::string names;
    for (const Json::Property& column : columns)
        names.append(column.name).push_back('\n');
    luaL_getsubtable(lua, LUA_REGISTRYINDEX, ordersName);
    if (lua_getfield(lua, -1, names.c_str()) == LUA_TNIL) {
        lua_pop(lua, 1);
        lua_newtable(lua);
        lua_pushlstring(lua, names.data(), names.size());
        lua_setfield(lua, -2, ordersName);
        lua_pushvalue(lua, -1);
        lua_setfield(lua, -3, names.c_str());
    }
    lua_setmetatable(lua, -3);
    lua_pop(lua, 1);
}

// "id\nname\n"; what it is for a table that the module has made itself: as it was before
static void FindOrder(lua_State* lua, int at, std::string& order)
{
    const int kind = luaL_getmetafield(lua, at, ordersName);
    if (kind == LUA_TSTRING)
        order = lua_tostring(lua, -1);
    lua_pop(lua, kind == LUA_TNIL ? 0 : 1);
}

void ToLua(lua_State* lua, const Json& value)
{
    luaL_checkstack(lua, 10, nullptr);
    if (value.IsArray()) {
        lua_createtable(lua, int(value.Count()), 0);
        MarkList(lua);
        lua_Integer place = 0;
        for (const Json& row : value.Rows()) {
            ToLua(lua, row);
            lua_rawseti(lua, -2, ++place);
        }
    } else if (value.IsObject()) {
        lua_createtable(lua, 0, int(value.Count()));
        for (const Json::Property& property : value.Properties()) {
            lua_pushlstring(lua, property.name.data(), property.name.size());
            ToLua(lua, property.value);
            lua_rawset(lua, -3);
        }
        KeepOrder(lua, value.Properties());
    } else {
        std::visit(
            [&]<class T>(const T& plain) {
                if constexpr (std::is_same_v<T, bool> || std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
                    ToLua(lua, plain);
                else
                    lua_pushnil(lua);
            },
            value.Content());
    }
}

static Json ReadTable(lua_State* lua, int at, int depth, std::string& order);

static Json ReadValue(lua_State* lua, int at, int depth, std::string& order)
{
    switch (lua_type(lua, at)) {
    case LUA_TNONE:
    case LUA_TNIL:
        return {};
    case LUA_TBOOLEAN:
        return bool(lua_toboolean(lua, at));
    case LUA_TNUMBER:
        return lua_isinteger(lua, at) ? Json(int64_t(lua_tointeger(lua, at))) : Json(double(lua_tonumber(lua, at)));
    case LUA_TSTRING:
        return FromLua<std::string>(lua, at);
    case LUA_TTABLE:
        return ReadTable(lua, lua_absindex(lua, at), depth, order);
    default:
        break;
    }
    if (!CopyBelow(lua, at))
        throw std::runtime_error("wants what JSON can hold, not " + Describe(lua, at));
    Json copy = ReadValue(lua, -1, depth, order);
    lua_pop(lua, 1);
    return copy;
}

static Json ReadTable(lua_State* lua, int at, int depth, std::string& order)
{
    constexpr int deepest = 100;
    if (depth == deepest)
        throw std::runtime_error("lies too deep for JSON, or in itself");
    luaL_checkstack(lua, 10, nullptr);
    const auto count = lua_Integer(lua_rawlen(lua, at));
    bool isList = count > 0;
    if (!isList && lua_getmetatable(lua, at)) {
        luaL_getmetatable(lua, listName);
        isList = lua_rawequal(lua, -1, -2);
        lua_pop(lua, 2);
    }
    if (isList) {
        Json list { Json::Array() };
        std::string columns; // A row that the module adds is like the one before.
        for (lua_Integer i = 1; i <= count; ++i) {
            lua_rawgeti(lua, at, i);
            list.Add(ReadValue(lua, -1, depth + 1, columns));
            lua_pop(lua, 1);
        }
        return list;
    }
    std::map<std::string, Json> sorted; // Lua's own order changes from run to run.
    for (lua_pushnil(lua); lua_next(lua, at); lua_pop(lua, 1)) {
        std::string columns;
        sorted.emplace(FromLua<std::string>(lua, -2), ReadValue(lua, -1, depth + 1, columns));
    }
    Json object { Json::Object() };
    FindOrder(lua, at, order);
    for (size_t end, at = 0; (end = order.find('\n', at)) != order.npos; at = end + 1)
        if (auto column = sorted.extract(order.substr(at, end - at)))
            object.Set(column.key(), std::move(column.mapped()));
    for (auto& [name, value] : sorted)
        object.Set(name, std::move(value));
    return object;
}

Json LuaReader<Json>::Read(lua_State* lua, int at)
{
    std::string order;
    return ReadValue(lua, at, 0, order);
}

static Json ParseForLua(const std::string& text)
{
    Result<Json> json = Json::Parse(text);
    if (!json)
        throw std::invalid_argument(json.error().text);
    return std::move(*json);
}
static const HotModule::Word words[] = {
    { "Json.Parse", ParseForLua },
    { "Json.Write", [](Json value) { return value.Write(); } },
};
