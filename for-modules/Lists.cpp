#include "for-modules/LuaValue.h"
#include "stage/HotFix.h"
#include "stage/lua/Lua.h"
#include "utils/Json.h"
#include "utils/Linq.h"

// What games do with a row of things, for the lists of modules. Places are counted from 0, as everywhere in the app:
//     Enumerable.TakeRandom(cards, 3, function(card) return not card.isInUse end)

using List = std::vector<LuaValue>;
using Wanted = std::function<bool(LuaValue)>;
using Compared = std::function<bool(LuaValue, LuaValue)>;
template <class... A> using Made = std::function<LuaValue(A...)>;

// What must be there is missed by its name.
static const List& Need(const std::optional<List>& list, const char* name = "source")
{
    return list ? *list : throw std::invalid_argument(name);
}
static std::vector<List> NeedAll(const std::optional<std::vector<List>>& sources)
{
    return sources ? *sources : throw std::invalid_argument("sources");
}
template <class F> static const F& Need(const F& function, const char* name = "resultSelector")
{
    return function ? function : throw std::invalid_argument(name);
}

static Wanted All(Wanted isWanted) // without one, every element
{
    return isWanted ? isWanted : [](const LuaValue&) { return true; };
}
static Compared Same(Compared isSame) { return isSame ? isSame : std::equal_to<LuaValue>(); }

using Source = std::optional<List>;
static const HotModule::Word lists[] = {
    { "Enumerable.Most",
        [](Source list, Compared isBetter) { return Linq::Most(Need(list), Need(isBetter, "predicate")); } },
    { "Enumerable.MostOrDefault",
        [](Source list, Compared isBetter) { return Linq::MostOrDefault(Need(list), Need(isBetter, "predicate")); } },
    { "Enumerable.Random", [](Source list, Wanted isWanted) { return Linq::Random(Need(list), All(isWanted)); } },
    { "Enumerable.RandomOrDefault",
        [](Source list, Wanted isWanted) { return Linq::RandomOrDefault(Need(list), All(isWanted)); } },
    { "Enumerable.IndexOf", [](Source list, LuaValue element) { return Linq::IndexOf(Need(list), element); } },
    { "Enumerable.LastIndexOf", [](Source list, LuaValue element) { return Linq::LastIndexOf(Need(list), element); } },
    { "Enumerable.TakeRandom",
        [](Source list, int count, Wanted isWanted) { return Linq::TakeRandom(Need(list), count, All(isWanted)); } },
    { "TestReportNode.TakeRandom",
        [](Source list, int count) { return Linq::TakeRandom(Need(list), count, All({})); } },
    { "Enumerable.Shuffle", [](Source list) { return Linq::Shuffle(Need(list)); } },
    { "Game10Board.Shuffle",
        [](Ref<Thing>, std::optional<List> list) { return list ? std::optional(Linq::Shuffle(*list)) : list; } },
    { "Enumerable.Odds", [](Source list) { return Linq::Odds(Need(list)); } },
    { "Enumerable.Evens", [](Source list) { return Linq::Evens(Need(list)); } },
    { "Enumerable.Except",
        [](Source list, LuaValue element, Compared isSame) {
            return Linq::Except(Need(list), element, Same(isSame));
        } },
    { "Enumerable.SymmetricDifference",
        [](Source first, Source second, Compared isSame) {
            return Linq::SymmetricDifference(Need(first, "first"), Need(second, "second"), Same(isSame));
        } },
    { "Enumerable.Insert", // into this very list, also into one of the app's own
        [](LuaValue list, int index, LuaValue element) {
            if (!list.kept)
                throw std::invalid_argument("source");
            if (index < 0 || index > std::ssize(list.As<List>()))
                throw std::out_of_range("index");
            LuaCall insert(list.kept->Home());
            lua_getglobal(insert.lua, "table");
            lua_getfield(insert.lua, -1, "insert");
            lua_remove(insert.lua, -2);
            ToLua(insert.lua, list), ToLua(insert.lua, index + 1), ToLua(insert.lua, element);
            insert.Run();
            return list;
        } },
    { "Enumerable.InsertIterator", // into a new one
        [](Source list, int index, LuaValue element) { return Linq::InsertIterator(Need(list), index, element); } },
    { "Enumerable.InsertEach", [](Source list, LuaValue element) { return Linq::InsertEach(Need(list), element); } },
    { "Enumerable.Repeat", [](Source list, int count) { return Linq::Repeat(Need(list), count); } },
    { "Enumerable.Multiply",
        [](Source first, Source second, Made<LuaValue, LuaValue> make) {
            return Linq::Multiply(Need(first, "first"), Need(second, "second"), Need(make));
        } },
    { "Enumerable.Segment",
        [](Source list, int count, Made<int, List> make) {
            return Linq::Segment(Need(list), count,
                [&make = Need(make)](int length, auto part) { return make(length, List(part.begin(), part.end())); });
        } },
    { "Enumerable.Each2",
        [](Source list, Made<LuaValue, LuaValue> make) { return Linq::Each2(Need(list), Need(make)); } },
    { "Enumerable.Each3",
        [](Source list, Made<LuaValue, LuaValue, LuaValue> make) { return Linq::Each3(Need(list), Need(make)); } },
    { "Enumerable.Zip", // of one list of lists: a row for each place
        [](std::optional<std::vector<List>> sources) { return Linq::Zip(NeedAll(sources)); } },
    { "Enumerable.Zip",
        [](Source first, Source second, Source third, Made<LuaValue, LuaValue, LuaValue> make) {
            return Linq::Zip(Need(first, "first"), Need(second, "second"), Need(third, "third"), Need(make));
        } },
    { "Enumerable.Zip",
        [](Source first, Source second, Source third, Source fourth,
            Made<LuaValue, LuaValue, LuaValue, LuaValue> make) {
            return Linq::Zip(
                Need(first, "first"), Need(second, "second"), Need(third, "third"), Need(fourth, "fourth"), Need(make));
        } },
};

// Those that take any number of arguments, which begin at place 2:
//     In(card, hand)      In(card, hand, isSame)      In(suit, "hearts", "spades")      In(card, isSame, first, second)
static int In(lua_State* lua)
{
    const int last = lua_gettop(lua);
    const auto element = FromLua<LuaValue>(lua, 2);
    const bool isList = (last == 3 || (last == 4 && (lua_isfunction(lua, 4) || lua_isnil(lua, 4))))
        && (lua_isnil(lua, 3) || lua_istable(lua, 3) || PlaceFromLua(lua, 3).type);
    const int comparer = isList ? 4 : lua_isfunction(lua, 3) ? 3 : 0;
    List target;
    if (isList)
        target = Need(FromLua<Source>(lua, 3), "target");
    for (int i = comparer == 3 ? 4 : 3; i <= last && !isList; ++i)
        target.push_back(FromLua<LuaValue>(lua, i));
    ToLua(lua, Linq::In(element, target, Same(comparer ? FromLua<Compared>(lua, comparer) : Compared())));
    return 1;
}

static int Concat(lua_State* lua) // Concat({ first, second })      Concat(first, second)
{
    std::vector<List> sources;
    if (lua_gettop(lua) == 2)
        sources = NeedAll(FromLua<std::optional<std::vector<List>>>(lua, 2));
    for (int i = 2; i <= lua_gettop(lua) && lua_gettop(lua) > 2; ++i)
        sources.push_back(FromLua<List>(lua, i));
    ToLua(lua, Linq::Concat(sources));
    return 1;
}

static const bool areKnown = [] {
    ModuleWords()["Enumerable.In"] = In;
    ModuleWords()["Enumerable.Concat"] = Concat;
    return true;
}();

// The first row that was found, or a list of all of them
static Json Found(const std::vector<const Json*>& rows, bool isMultiple)
{
    if (rows.empty() || !isMultiple)
        return rows.empty() ? Json() : *rows.front();
    Json all { Json::Array() };
    for (const Json* row : rows)
        all.Add(*row);
    return all;
}

// Rows of tables, whose numbers and flags may be written as texts
static const HotModule::Word rows[] = {
    { "JsonDataExtension.TryGetString",
        [](Json row, std::string column, std::optional<std::string> otherwise) {
            const std::optional<std::string> text = row.TryGetString(column);
            return text ? text : otherwise;
        } },
    { "JsonDataExtension.TryGetStringIgnoreCase",
        [](Json row, std::string column) { return row.TryGetStringIgnoreCase(column); } },
    { "JsonDataExtension.TryGetBool",
        [](Json row, std::string column, bool otherwise) { return row.TryGetBool(column, otherwise); } },
    { "JsonDataExtension.TryGetBoolBy_1_0",
        [](Json row, std::string column, bool otherwise) { return row.TryGetBoolBy_1_0(column, otherwise); } },
    { "JsonDataExtension.TryGetInt",
        [](Json row, std::string column, int otherwise) { return row.TryGetInt(column, otherwise); } },
    { "JsonDataExtension.TryGetFloat",
        [](Json row, std::string column, float otherwise) { return row.TryGetFloat(column, otherwise); } },
    { "MiscUtils.MathJsonByIndex", // by the column's number or name
        [](Json table, std::string value, int column, bool isMultiple) {
            return Found(MiscUtils::MathJsonsByIndex(table, value, column), isMultiple);
        } },
    { "MiscUtils.MathJsonByIndex",
        [](Json table, std::string value, std::string column, bool isMultiple) {
            return Found(MiscUtils::MathJsonsByIndex(table, value, column), isMultiple);
        } },
    { "MiscUtils.GetJsonDataByDictionary",
        [](Json dictionary) {
            Json texts { Json::Object() };
            for (const Json::Property& entry : dictionary.Properties())
                texts.Set(entry.name, entry.value.Text());
            return texts;
        } },
};
