#pragma once
#include "stage/Fields.h"
#include "utils/Json.h"
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

// What a table's own check may ask, and where it complains.
struct TableCheck {
    const Json& rows;
    std::function<void(size_t row, const std::string& text)> complain;
    std::function<bool(std::string_view bundle, std::string_view name)> hasPicture; // ("GameAbility", "l_10")
    std::string_view name;                                                          // "Game7_1PassConfig"
    std::function<std::optional<Json>(std::string_view name)> read;                 // another one of its folder

    // Both throw when there is none.
    const Json& Beside(std::string_view table) const;
    const Json& Row(std::string_view table, const std::string& id) const; // the one that begins with this
    const Json& Row(std::string_view table, int id) const { return Row(table, std::to_string(id)); }
    mutable std::map<std::string, Json> known {}; // Many rows ask for the same.
};

// Whoever reads a table says so beside the code that reads it; from that the packer knows which tables and columns are
// in use, and proves what the table promises. Of a game's tables that came by download the app asks the same:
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

    static const Table* Find(std::string_view name); // none: nobody reads it
    const Column* FindColumn(std::string_view name) const;
    void Prove(const TableCheck& check) const; // What its own check throws is a complaint, too.

private:
    static inline const Table* newest = nullptr; // from here one gets to all of them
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

// ---- Checks of single rows ----
//     static void CheckRound(const Game7Round& round, const TableCheck&) { WantBetween("Tiles", round.tiles, 2, 30); }
//     static const Table rounds { "Game7_*PassConfig", ColumnsOf<Game7Round>(), CheckEach<Game7Round, CheckRound> };
// Whatever `look` throws is what is wrong with the row: so it can simply make a board of it.

void Want(bool isSo, const std::string& otherwise);
void WantBetween(std::string_view column, double value, double least, double most);

template <class Row, void (*look)(const Row& row, const TableCheck& check)> void CheckEach(const TableCheck& check)
{
    const std::vector<Row> rows = RowsOf<Row>(check.rows);
    for (size_t i = 0; i < rows.size(); ++i) {
        try {
            look(rows[i], check);
        } catch (const std::exception& mistake) {
            check.complain(i, mistake.what());
        }
    }
}
