#pragma once
#include "stage/Fields.h"
#include "utils/Json.h"
#include <functional>
#include <string>
#include <vector>

// What a table's own check may ask, and where it complains.
struct TableCheck {
    const Json& rows;
    std::function<void(size_t row, const std::string& text)> complain;
    std::function<bool(std::string_view bundle, std::string_view name)> hasPicture; // ("GameAbility", "l_10")
};

// Whoever reads a table says so beside the code that reads it; from that the packer knows which tables and columns are
// in use, and proves what the table promises:
//     static const Table passes { "Game7_*Config", { { "Id", Table::Number }, { "Tiles" } }, CheckEachIsSolvable };
struct Table {
    enum Holds {
        Anything,
        Number,
        TextId,
        Colour,
        Optional, // A row may lack it.
        Repeated, // A number that several rows may share, though it stands first.
        Games,    // The packer writes it: the numbers of all games that train what the row's first column says.
    };
    struct Column {
        std::string name;
        Holds holds = Anything;
        std::string_view wants {}; // for the message, when `reads` refuses a cell
        std::function<bool(const std::string& cell)> reads {};
        std::string_view usual {}; // what it holds in a row that lacks it
    };
    using Check = void (*)(const TableCheck& check);

    Table(std::string name, std::vector<Column> columns, Check check = nullptr);

    std::string name; // * stands for anything; "MainPage/DrawConfig" where others have a table of that name, too
    std::vector<Column> columns; // Rows have them in this order: some are found by their number.
    Check check;

    static inline const Table* newest = nullptr; // from here the packer goes through all of them
    const Table* const next;
};

// ---- Rows as structs ----
//     struct Pass { FIELDS(id, tiles, rounds)  int id = 0, tiles = 0;  std::vector<int> rounds; };
//     static const Table passes { "Game7_*Config", ColumnsOf<Pass>(), CheckEachIsSolvable };
//     std::vector<Pass> all = RowsOf<Pass>(table);
// A column belongs to the field of its name, whatever the case of its letters; a row that lacks it leaves the field as
// it is. Lists stand as "7,7,7", yes and no as 1 and 0.

bool IsSameName(std::string_view one, std::string_view other); // "iconId" and "IconId"
bool ReadCell(const Type& type, void* to, const std::string& cell);
void ReadRow(std::span<const Field> fields, void* to, const Json& row); // What cannot be read keeps its value.

template <class Row> std::vector<Row> RowsOf(const Json& table)
{
    std::vector<Row> rows(table.Count());
    for (size_t i = 0; i < rows.size(); ++i)
        ReadRow(FieldsOf<Row>(), &rows[i], table[i]);
    return rows;
}

template <class Row> std::vector<Table::Column> ColumnsOf()
{
    std::vector<Table::Column> columns;
    for (const Field& field : FieldsOf<Row>())
        columns.push_back({ std::string(field.name), columns.empty() ? Table::Anything : Table::Optional,
            field.type->wants, [&field](const std::string& cell) {
                Row row;
                return ReadCell(*field.type, field.In(&row), cell);
            } });
    return columns;
}
