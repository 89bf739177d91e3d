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
        std::string_view usual {}; // what the packer writes into a row that lacks it
        std::string missing {};    // what a row without it means: the value of a struct's new field

        std::string_view Refuses(const std::string& cell) const; // what is wanted in its place; "": it can be read
    };
    using Check = void (*)(const TableCheck& check);

    Table(std::string name, std::vector<Column> columns, Check check = nullptr);

    std::string name; // * stands for anything; "MainPage/DrawConfig" where others have a table of that name, too
    std::vector<Column> columns; // Rows have them in this order: some are found by their number.
    Check check;

    // None: nobody reads it. The folder tells two tables of one name apart: "UIResources/Page/MainPage".
    static const Table* Find(std::string_view name, std::string_view folder = {});
    const Column* FindColumn(std::string_view name) const;
    void Prove(const TableCheck& check) const; // What its own check throws is a complaint, too.

    // For tables that came by download: each row has the columns that are read without asking, under the names by which
    // they are asked for. What is missing there is "". The first column counts by its place.
    Json Complete(const Json& rows) const;
    // Whether it can be used; what is wrong stands in the log, with row and column. A game wants each cell as it should
    // be. Elsewhere one that can't be read counts as left out, and all others serve.
    enum class OddCell { Refused, LeftOut };
    bool IsSound(const Json& rows, std::string_view name,
        std::function<std::optional<Json>(std::string_view name)> read, OddCell odd = OddCell::Refused) const;

private:
    bool HasOddCells(const TableCheck& asked) const;
    void ProveWhole(const TableCheck& asked) const;

    static inline const Table* newest = nullptr; // from here one gets to all of them
    const Table* const next;
};

// ---- Rows as structs ----
//     struct Pass { FIELDS(id, tiles, rounds)  int id = 0, tiles = 0;  std::vector<int> rounds; };
//     static const Table passes { "Game7_*Config", ColumnsOf<Pass>(), CheckEachIsSolvable };
//     std::vector<Pass> all = RowsOf<Pass>(table);
// A column belongs to the field of its name, whatever the case of its letters; a row that lacks it leaves the field as
// it is, and that is 0, no or empty unless the game needs another value. Lists stand as "7,7,7" or [7, 7, 7]; 0 is no,
// any other number yes; a colour has six digits or an English name.

struct ExactlyOne { // a flag that only 1 sets; a bool is set by any number but 0
    ExactlyOne(bool isSet = false)
        : isSet(isSet)
    {
    }
    operator bool() const { return isSet; }
    bool isSet;
};
template <> struct Value<ExactlyOne> {
    static constexpr Type type {
        .kind = Type::Bool,
        .wants = "a whole number",
        .copy = CopyValue<ExactlyOne>,
        .parse =
            [](void* to, std::string_view cell) {
                int number = 0;
                const bool isNumber = Parse(Value<int>::type, &number, cell);
                *static_cast<ExactlyOne*>(to) = number == 1;
                return isNumber;
            },
    };
};

bool IsSameName(std::string_view one, std::string_view other); // "iconId" and "IconId"
bool IsColour(std::string_view cell);                          // six hexadecimal digits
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
    const Row usual {};
    for (const Field& field : FieldsOf<Row>())
        columns.push_back({ .name = std::string(field.name),
            .holds = columns.empty() ? Table::Anything : Table::Optional,
            .wants = field.type->wants,
            .reads =
                [&field](const std::string& cell) {
                    Row row;
                    return ReadCell(*field.type, field.In(&row), cell);
                },
            .missing = Print(*field.type, field.In(&usual)) });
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
