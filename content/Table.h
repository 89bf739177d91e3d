#pragma once
#include "utils/Json.h"
#include <functional>
#include <string>
#include <vector>

// A column of a table, and what its cells hold.
struct Column {
    enum Holds { Anything, Number, TextId, Colour, Optional }; // Optional: a row may lack it

    std::string name;
    Holds holds = Anything;
};

// What a table's own check may ask, and where it complains.
struct TableCheck {
    const Json& rows;
    std::function<void(size_t row, const std::string& text)> complain;
    std::function<bool(std::string_view bundle, std::string_view name)> hasPicture; // ("GameAbility", "l_10")
};

// Whoever reads a table says so beside the code that reads it; from that the packer knows which tables and columns are
// in use, and proves what the table promises:
//     static const Table passes { "Game7_*Config", { { "Id", Column::Number }, { "Tiles" } }, CheckEachIsSolvable };
struct Table {
    using Check = void (*)(const TableCheck& check);

    Table(std::string name, std::vector<Column> columns, Check check = nullptr);
    static const Table* Find(std::string_view name);

    std::string name; // * stands for anything
    std::vector<Column> columns;
    Check check;

private:
    const Table* next;
};
