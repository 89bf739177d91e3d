#include "for-modules/LuaValue.h"
#include "stage/HotFix.h"
#include "utils/Json.h"
#include "utils/Linq.h"

// What games do with a row of things, for the lists of modules. Places are counted from 0, as everywhere in the app:
//     Enumerable.TakeRandom(cards, 3, function(card) return not card.isInUse end)

using List = std::vector<LuaValue>;
using Wanted = std::function<bool(LuaValue)>;
using Compared = std::function<bool(LuaValue, LuaValue)>;
template <class... A> using Made = std::function<LuaValue(A...)>;

static Wanted All(Wanted isWanted) // without one, every element
{
    return isWanted ? isWanted : [](const LuaValue&) { return true; };
}
static Compared Same(Compared isSame) { return isSame ? isSame : std::equal_to<LuaValue>(); }

static const HotModule::Word lists[] = {
    { "Enumerable.Most", [](List list, Compared isBetter) { return Linq::Most(list, isBetter); } },
    { "Enumerable.MostOrDefault", [](List list, Compared isBetter) { return Linq::MostOrDefault(list, isBetter); } },
    { "Enumerable.Random", [](List list, Wanted isWanted) { return Linq::Random(list, All(isWanted)); } },
    { "Enumerable.RandomOrDefault",
        [](List list, Wanted isWanted) { return Linq::RandomOrDefault(list, All(isWanted)); } },
    { "Enumerable.IndexOf", [](List list, LuaValue element) { return Linq::IndexOf(list, element); } },
    { "Enumerable.LastIndexOf", [](List list, LuaValue element) { return Linq::LastIndexOf(list, element); } },
    { "Enumerable.In",
        [](LuaValue element, List list, Compared isSame) { return Linq::In(element, list, Same(isSame)); } },
    { "Enumerable.TakeRandom",
        [](List list, int count, Wanted isWanted) { return Linq::TakeRandom(list, count, All(isWanted)); } },
    { "TestReportNode.TakeRandom", [](List list, int count) { return Linq::TakeRandom(list, count, All({})); } },
    { "Enumerable.Shuffle", [](List list) { return Linq::Shuffle(list); } },
    { "Game10Board.Shuffle", [](Ref<Thing>, List list) { return Linq::Shuffle(list); } },
    { "Enumerable.Odds", [](List list) { return Linq::Odds(list); } },
    { "Enumerable.Evens", [](List list) { return Linq::Evens(list); } },
    { "Enumerable.Except",
        [](List list, LuaValue element, Compared isSame) { return Linq::Except(list, element, Same(isSame)); } },
    { "Enumerable.SymmetricDifference",
        [](List first, List second, Compared isSame) {
            return Linq::SymmetricDifference(first, second, Same(isSame));
        } },
    { "Enumerable.Insert",
        [](List list, int index, LuaValue element) { return List(Linq::Insert(list, index, element)); } },
    { "Enumerable.InsertEach", [](List list, LuaValue element) { return Linq::InsertEach(list, element); } },
    { "Enumerable.Repeat", [](List list, int count) { return Linq::Repeat(list, count); } },
    { "Enumerable.Concat", [](std::vector<List> lists) { return Linq::Concat(lists); } },
    { "Enumerable.Multiply",
        [](List first, List second, Made<LuaValue, LuaValue> make) { return Linq::Multiply(first, second, make); } },
    { "Enumerable.Segment",
        [](List list, int count, Made<int, List> make) {
            return Linq::Segment(
                list, count, [&](int length, auto part) { return make(length, List(part.begin(), part.end())); });
        } },
    { "Enumerable.Each2", [](List list, Made<LuaValue, LuaValue> make) { return Linq::Each2(list, make); } },
    { "Enumerable.Each3", [](List list, Made<LuaValue, LuaValue, LuaValue> make) { return Linq::Each3(list, make); } },
    { "Enumerable.Zip",
        [](List first, List second, List third, Made<LuaValue, LuaValue, LuaValue> make) {
            return Linq::Zip(first, second, third, make);
        } },
};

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
    { "MiscUtils.MathJsonByIndex", // the first row with this value in that column, or a list of all of them
        [](Json table, std::string value, std::string column, bool isMultiple) {
            const std::vector<const Json*> found = MiscUtils::MathJsonsByIndex(table, value, column);
            if (found.empty() || !isMultiple)
                return found.empty() ? Json() : *found.front();
            Json all { Json::Array() };
            for (const Json* row : found)
                all.Add(*row);
            return all;
        } },
    { "MiscUtils.GetJsonDataByDictionary",
        [](Json dictionary) {
            Json texts { Json::Object() };
            for (const Json::Property& entry : dictionary.Properties())
                texts.Set(entry.name, entry.value.Text());
            return texts;
        } },
};
