/*
 * Keeps the list of declared tables, checks rows against their columns and reads cells into the
 * fields of structs. Prove and IsSound go the same way: first the single cells, then the table's
 * own check, which may count on readable cells. Complete gives downloaded rows the column names by
 * which they are asked for. For columns made from a struct, the check and the later reading both
 * end in ReadCell, so they agree on what can be read.
 */
#include "content/Table.h"
#include "stage/Log.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <utility>

// Puts the new table at the head of the list. `newest` is null before any constructor runs, so
// tables in different files may be built in any order; they must stay where they are, as the list
// holds their addresses.
Table::Table(std::string name, std::vector<Column> columns, Check check)
    : name(std::move(name))
    , columns(std::move(columns))
    , check(check)
    , next(std::exchange(newest, this))
{
}

const Json& TableCheck::Beside(std::string_view table) const
{
    const std::string name(table);
    if (!known.contains(name)) {
        std::optional<Json> rows = read(name);
        Want(rows.has_value(), "there is no table " + name);
        // References into a map stay valid when more tables are added, so a caller may keep one
        // while asking for another. A missing table has thrown before this and isn't remembered.
        known.emplace(name, *std::move(rows));
    }
    return known.at(name);
}

const Json& TableCheck::Row(std::string_view table, const std::string& id) const
{
    const Json* const row = MiscUtils::MathJsonByIndex(Beside(table), id, 0);
    Want(row, fmt::format("{} has no {}", table, id));
    return *row;
}

// "Game7_2Config" is what "Game*_*Config" describes; capitals don't count.
static bool Describes(std::string_view pattern, std::string_view name)
{
    const size_t star = pattern.find('*');
    if (star == pattern.npos)
        return IsSameName(pattern, name);
    const std::string_view begin = pattern.substr(0, star), end = pattern.substr(star + 1);
    // The length comes first, so that the two ends can't overlap: "Game7_*Config" needs at least
    // 12 letters.
    return name.size() >= begin.size() + end.size() && IsSameName(begin, name.substr(0, begin.size()))
        && IsSameName(end, name.substr(name.size() - end.size()));
}

const Table* Table::Find(std::string_view name, std::string_view folder)
{
    // "UIResources/Page/MainPage" and "DrawConfig" first look for "MainPage/DrawConfig". A folder
    // without a slash is taken whole, because npos + 1 is 0.
    if (!folder.empty())
        if (const Table* own = Find(fmt::format("{}/{}", folder.substr(folder.rfind('/') + 1), name)))
            return own;
    // The search starts at the table built last, so that one wins when several names fit.
    const Table* table = newest;
    while (table && !Describes(table->name, name))
        table = table->next;
    return table;
}

const Table::Column* Table::FindColumn(std::string_view name) const
{
    const auto found = std::ranges::find_if(columns, [name](const Column& one) { return IsSameName(one.name, name); });
    return found == columns.end() ? nullptr : &*found;
}

std::string_view Table::Column::Refuses(const std::string& cell) const
{
    // A column with its own reader is judged by that alone, whatever `holds` says.
    if (reads)
        return reads(cell) ? "" : wants;
    if (holds == Number || holds == Repeated) {
        char* end = nullptr;
        // "7a" leaves a rest and is refused, as are "inf" and "nan". An empty cell leaves no rest
        // and passes.
        return !std::isfinite(std::strtod(cell.c_str(), &end)) || *end ? "a number" : "";
    }
    return holds == Colour && !IsColour(cell) && !cell.empty() ? "six hexadecimal digits" : "";
}

void Table::Prove(const TableCheck& asked) const
{
    if (!HasOddCells(asked))
        ProveWhole(asked);
}

bool Table::HasOddCells(const TableCheck& asked) const
{
    bool hasOnes = false;
    for (size_t row = 0; row < asked.rows.Count(); ++row)
        for (const auto& [name, value] : asked.rows[row].Properties()) {
            // Columns that the table doesn't declare are passed over.
            const Column* const column = FindColumn(name);
            const std::string cell = value.Text();
            if (const std::string_view wanted = column ? column->Refuses(cell) : ""; !wanted.empty()) {
                asked.complain(row, fmt::format("{} wants {}, not \"{}\"", name, wanted, cell));
                hasOnes = true;
            }
        }
    return hasOnes;
}

void Table::ProveWhole(const TableCheck& asked) const
{
    if (!check)
        return;
    // A throw ends the check and is reported at row 0. CheckEach catches for each row itself, so
    // there the later rows are still looked at.
    try {
        check(asked);
    } catch (const std::exception& mistake) {
        asked.complain(0, mistake.what());
    }
}

// ---- Tables that came by download ----

Json Table::Complete(const Json& rows) const
{
    Json whole { Json::Array() };
    for (const Json& row : rows.Rows()) {
        Json::Object cells = row.Properties();
        const auto find = [&](const Column& column) {
            return std::ranges::find_if(cells, [&](const auto& cell) { return IsSameName(cell.name, column.name); });
        };
        // With the columns Id and Tiles, a row that begins with "Key" has that cell renamed to Id.
        // If it begins with Tiles, the cell keeps its name and an empty Id is put in front.
        if (!cells.empty() && !FindColumn(cells.front().name) && find(columns.front()) == cells.end())
            cells.front().name = columns.front().name;
        // Each column is searched for afresh, since an insertion may invalidate earlier iterators.
        for (const Column& column : columns)
            if (const auto cell = find(column); column.reads)
                continue; // Structs are read whatever is there.
            else if (cell != cells.end())
                cell->name = column.name;
            else if (&column == &columns.front())
                cells.insert(cells.begin(), { column.name, "" });
            else if (column.holds != Optional)
                cells.push_back({ column.name, "" });
        whole.Add(std::move(cells));
    }
    return whole;
}

bool Table::IsSound(const Json& rows, std::string_view name,
    std::function<std::optional<Json>(std::string_view name)> read, OddCell odd) const
{
    bool isSound = true;
    const auto complain = [&](size_t row, const std::string& text) {
        WriteLog(LogKind::Error, fmt::format("{}, row {}: {}", name, row + 1, text));
        isSound = false;
    };
    // Pictures can't be judged here, so each question for one is answered with yes.
    const TableCheck asked { rows, complain, [](auto, auto) { return true; }, name, std::move(read) };
    // The complaints about cells stay in the log, but with LeftOut they no longer count against
    // the table. Those of its own check, which runs afterwards, still do.
    if (HasOddCells(asked) && odd == OddCell::LeftOut)
        isSound = true;
    if (isSound)
        ProveWhole(asked);
    return isSound;
}

// ---- Rows as structs ----

static std::string Trimmed(const std::string& text)
{
    const size_t first = text.find_first_not_of(' ');
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(' ') + 1 - first);
}

static bool ReadColor(Color& to, const std::string& cell)
{
    constexpr std::pair<std::string_view, std::string_view> names[] = { { "aqua", "#00FFFF" }, { "black", "#000000" },
        { "blue", "#0000FF" }, { "brown", "#A52A2A" }, { "cyan", "#00FFFF" }, { "darkblue", "#00008B" },
        { "fuchsia", "#FF00FF" }, { "gray", "#808080" }, { "green", "#008000" }, { "grey", "#808080" },
        { "lightblue", "#ADD8E6" }, { "lime", "#00FF00" }, { "magenta", "#FF00FF" }, { "maroon", "#800000" },
        { "navy", "#000080" }, { "olive", "#808000" }, { "orange", "#FFA500" }, { "pink", "#FFC0CB" },
        { "purple", "#800080" }, { "red", "#FF0000" }, { "silver", "#C0C0C0" }, { "teal", "#008080" },
        { "white", "#FFFFFF" }, { "yellow", "#FFFF00" } };
    // "FF0000" and "#FF0000" become the same text. A name gets its # too, but is then replaced as
    // a whole: "red" becomes "#FF0000".
    std::string digits = cell.starts_with('#') ? cell : "#" + cell;
    for (const auto& [name, color] : names)
        if (IsSameName(name, cell))
            digits = color;
    return Parse(Value<Color>::type, &to, digits);
}

static bool ReadFlag(bool& to, std::string cell)
{
    double number = 0;
    // Numbers are tried first: "2" is yes and "0" is no. Only what is no number is read as a word.
    if (ReadCell(Value<double>::type, &number, cell)) {
        to = number != 0;
        return true;
    }
    std::ranges::transform(cell, cell.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return Parse(Value<bool>::type, &to, cell); // JSON's own true is "True" as a text.
}

static bool ReadList(const Type& type, void* to, const std::string& cell)
{
    std::vector<std::string> items;
    // A text in brackets that isn't valid JSON falls through to the split at commas, where "[7"
    // then fails as a number.
    if (const Result<Json> list = cell.starts_with('[') ? Json::Parse(cell) : Error {}) {
        for (const Json& item : list->Rows())
            items.push_back(item.Text());
    } else if (!cell.empty())
        for (size_t from = 0, comma = 0; comma != cell.npos; from = comma + 1) {
            comma = cell.find(',', from);
            items.push_back(cell.substr(from, comma - from));
        }
    type.resize(to, items.size());
    for (size_t i = 0; i < std::min(items.size(), type.count(to)); ++i) // A list of fixed length takes what it needs.
        if (!ReadCell(*type.item, type.at(to, i), Trimmed(items[i])))
            return false;
    return true;
}

bool ReadCell(const Type& type, void* to, const std::string& cell)
{
    switch (type.kind) {
    case Type::List:
        return ReadList(type, to, Trimmed(cell));
    case Type::Bool:
        // A type with its own parser, such as ExactlyOne, isn't a bool in memory, so the cast is
        // only for those without one.
        return type.parse ? type.parse(to, Trimmed(cell)) : ReadFlag(*static_cast<bool*>(to), Trimmed(cell));
    case Type::Color:
        return ReadColor(*static_cast<Color*>(to), Trimmed(cell));
    // Texts keep their blanks at both ends; the other kinds are trimmed.
    case Type::Text:
        return Parse(type, to, cell);
    case Type::Float: // "nan" is none that anybody could play with.
        return Parse(type, to, Trimmed(cell)) && std::isfinite(*static_cast<float*>(to));
    case Type::Double:
        return Parse(type, to, Trimmed(cell)) && std::isfinite(*static_cast<double*>(to));
    default:
        return Parse(type, to, Trimmed(cell));
    }
}

bool IsSameName(std::string_view one, std::string_view other)
{
    return std::ranges::equal(one, other, [](char a, char b) { return std::tolower(a) == std::tolower(b); });
}

bool IsColour(std::string_view cell)
{
    // Stricter than ReadColor: "#ff8000" has seven characters and is refused, and so are names.
    return cell.size() == 6 && cell.find_first_not_of("0123456789ABCDEFabcdef") == cell.npos;
}

void ReadRow(std::span<const Field> fields, void* to, const Json& row)
{
    // Only cells that are there touch the struct, so a field whose column is missing keeps its
    // default.
    for (const auto& [column, value] : row.Properties())
        for (const Field& field : fields)
            if (IsSameName(field.name, column))
                ReadCell(*field.type, field.In(to), value.Text());
}

// ---- Checks of single rows ----

void Want(bool isSo, const std::string& otherwise)
{
    // Throwing lets a check stop anywhere; ProveWhole or CheckEach turns the text into a
    // complaint.
    if (!isSo)
        throw std::invalid_argument(otherwise);
}

void WantBetween(std::string_view column, double value, double least, double most)
{
    // Both limits are allowed. With 2 and 30, a value of 31 gives "Tiles wants 2 to 30, not 31";
    // NaN fails both comparisons and is refused.
    Want(value >= least && value <= most, fmt::format("{} wants {:g} to {:g}, not {:g}", column, least, most, value));
}
