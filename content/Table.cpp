#include "content/Table.h"
#include <algorithm>
#include <sstream>
#include <utility>

Table::Table(std::string name, std::vector<Column> columns, Check check)
    : name(std::move(name))
    , columns(std::move(columns))
    , check(check)
    , next(std::exchange(newest, this))
{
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
    for (size_t i = 0; std::getline(items, item, ','); ++i)
        if (!ReadCell(*type.item, type.at(to, i), item))
            return false;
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
