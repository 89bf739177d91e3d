#include "content/Table.h"
#include <algorithm>
#include <fmt/format.h>
#include <sstream>
#include <utility>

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
    return name.size() >= begin.size() + end.size() && IsSameName(begin, name.substr(0, begin.size()))
        && IsSameName(end, name.substr(name.size() - end.size()));
}

const Table* Table::Find(std::string_view name)
{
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

void Table::Prove(const TableCheck& asked) const
{
    if (!check || asked.rows.Count() == 0)
        return;
    try {
        check(asked);
    } catch (const std::exception& mistake) {
        asked.complain(0, mistake.what());
    }
}

// ---- Rows as structs ----

bool ReadCell(const Type& type, void* to, const std::string& cell)
{
    if (type.kind == Type::Bool && (cell == "0" || cell == "1")) {
        *static_cast<bool*>(to) = cell == "1";
        return true;
    }
    if (type.kind == Type::Color && !cell.starts_with('#'))
        return Parse(type, to, "#" + cell);
    if (type.kind != Type::List)
        return Parse(type, to, cell);

    type.resize(to, cell.empty() ? 0 : size_t(std::ranges::count(cell, ',')) + 1);
    std::istringstream items(cell);
    std::string item;
    for (size_t i = 0; std::getline(items, item, ','); ++i) {
        item.erase(0, item.find_first_not_of(' ')); // "2, 5"
        item.erase(item.find_last_not_of(' ') + 1);
        if (!ReadCell(*type.item, type.at(to, i), item))
            return false;
    }
    return true;
}

bool IsSameName(std::string_view one, std::string_view other)
{
    return std::ranges::equal(one, other, [](char a, char b) { return std::tolower(a) == std::tolower(b); });
}

void ReadRow(std::span<const Field> fields, void* to, const Json& row)
{
    for (const auto& [column, value] : row.Properties())
        for (const Field& field : fields)
            if (IsSameName(field.name, column))
                ReadCell(*field.type, field.In(to), value.Text());
}

// ---- Checks of single rows ----

void Want(bool isSo, const std::string& otherwise)
{
    if (!isSo)
        throw std::invalid_argument(otherwise);
}

void WantBetween(std::string_view column, double value, double least, double most)
{
    Want(value >= least && value <= most, fmt::format("{} wants {:g} to {:g}, not {:g}", column, least, most, value));
}
