/*
 * Checks content bundles and joins each into the one text that is packed. TakeInventory first
 * collects the picture names and text ids that exist, since PackTable checks cells against them.
 * PackTable then merges the rows of a bundle's JSON files, looks up the Table that describes its
 * columns and adds whatever is wrong to a shared list of mistakes, with file and line. Tables
 * register themselves in a linked list when they are constructed, so they have to exist before
 * PackTable asks for them. Bundles of .txt files skip all these checks and are only joined.
 */
#include "content/Tables.h"
#include "content/Pictures.h"
#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <ft2build.h>
#include <sstream>
#include FT_FREETYPE_H

static constexpr std::string_view texts = "CommonResources/Config/LanguageConfig";

// ---- The tables that are read ----

static const Table* newest = nullptr;

// The list keeps the address of the table itself, so a table must stay in place for as long as
// Find may be called. The head of the list is set to null before any constructor runs, so tables
// in other files can register at start-up in whatever order they come.
Table::Table(std::string name, std::vector<Column> columns, Check check)
    : name(std::move(name))
    , columns(std::move(columns))
    , check(check)
    , next(newest)
{
    newest = this;
}

const Table* Table::Find(std::string_view name)
{
    // The walk goes from the table made last to the one made first, so where several names fit,
    // the latest wins. Null means that none fits.
    const Table* table = newest;
    while (table && !Fit(table->name, name))
        table = table->next;
    return table;
}

// ---- Places in a file ----

// The line in which a row of a JSON array begins, or that of one of its columns.
static int LineOf(std::string_view json, size_t row, std::string_view column = {})
{
    // Quotes are put around the column so that "id" does not match the start of "idle".
    const std::string wanted = column.empty() ? "" : fmt::format("\"{}\"", column);
    int line = 1, depth = 0, started = 0;
    size_t rows = 0;
    for (size_t at = 0; at < json.size(); ++at) {
        const char letter = json[at];
        if (letter == '\n')
            ++line;
        else if (letter == '"') {
            // While the wanted row is being read, rows is already one more than its index.
            if (rows == row + 1 && !wanted.empty() && json.substr(at).starts_with(wanted))
                return line;
            // Strings are skipped whole, so brackets inside them do not change the depth. A
            // backslash skips the letter after it too, or an escaped quote would end the string
            // early.
            for (++at; at < json.size() && json[at] != '"'; ++at)
                at += json[at] == '\\';
        } else if (letter == '[' || letter == '{') {
            if (++depth == 2 && rows++ == row) {
                started = line;
                if (wanted.empty())
                    return line;
            }
        } else if ((letter == ']' || letter == '}') && --depth == 1 && rows == row + 1)
            return started;
    }
    // Reached when the text ends before the row closes; the answer is 0 if the row never began.
    return started;
}

// ---- Letters ----

// All characters that both faces can write.
static const std::set<uint32_t>& Letters(const Path& project)
{
    // Built on the first call and kept, so the fonts are read once and the project given in later
    // calls has no effect.
    static const std::set<uint32_t> letters = [&] {
        std::map<uint32_t, int> faces;
        int count = 0;
        FT_Library library;
        FT_Init_FreeType(&library);
        for (const auto& entry : std::filesystem::directory_iterator(project + "/content/fonts")) {
            FT_Face face;
            // FT_New_Face gives 0 for success. A file that cannot be opened as a font is left out
            // of count as well, or no character could reach the full number.
            if (entry.path().extension() != ".ttf" || FT_New_Face(library, entry.path().c_str(), 0, &face))
                continue;
            ++count;
            FT_UInt glyph;
            // FreeType sets glyph to 0 after the last character, which ends the loop. Each face
            // adds one for a character, so a total equal to count means that every face has it.
            for (FT_ULong letter = FT_Get_First_Char(face, &glyph); glyph;
                 letter = FT_Get_Next_Char(face, letter, &glyph))
                ++faces[uint32_t(letter)];
            FT_Done_Face(face);
        }
        FT_Done_FreeType(library);
        // The line break is put in by hand because it is allowed in texts whether or not a font
        // has a glyph for it.
        std::set<uint32_t> common { '\n' };
        for (const auto& [letter, in] : faces)
            if (in == count)
                common.insert(letter);
        return common;
    }();
    return letters;
}

static std::string MissingLetters(const Path& project, std::string_view text)
{
    std::string missing;
    // Decodes UTF-8. The bytes C3 A9 have length 2: C3 & 1F is 3, then 3 << 6 | 29 gives E9, which
    // is é. The inner loop stops at the end of the text, so a sequence that is cut short reads
    // nothing beyond it.
    for (size_t at = 0, length; at < text.size(); at += length) {
        const auto first = uint8_t(text[at]);
        length = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
        uint32_t letter = length == 1 ? first : first & (0x7Fu >> length);
        for (size_t i = 1; i < length && at + i < text.size(); ++i)
            letter = letter << 6 | (uint8_t(text[at + i]) & 0x3F);
        if (!Letters(project).contains(letter))
            missing += text.substr(at, length);
    }
    return missing;
}

// ---- Packing ----

static bool Holds(const std::string& cell, Column::Holds holds, const Inventory& inventory, std::string& wanted)
{
    // Each kind that can fail sets wanted first, since PackTable puts it into its message.
    switch (holds) {
    case Column::Anything:
    case Column::Optional:
        return true;
    case Column::Number: {
        wanted = "a number";
        char* end = nullptr;
        std::strtod(cell.c_str(), &end);
        // The number must reach the end of the cell: "12px" stops at p and fails. An empty cell
        // needs its own test, because there the end is reached without any number.
        return !cell.empty() && *end == '\0';
    }
    case Column::Colour:
        wanted = "six hexadecimal digits";
        return cell.size() == 6 && cell.find_first_not_of("0123456789ABCDEFabcdef") == cell.npos;
    case Column::TextId:
        wanted = "the id of a text in LanguageConfig";
        return inventory.texts.contains(cell);
    }
    return false;
}

static std::string JoinWords(const Path& project, const Bundle& bundle)
{
    // Blank lines are dropped and files run on into each other, so "cat", a blank line and "dog"
    // become "cat|dog".
    std::string joined, line;
    for (const Path& source : bundle.sources) {
        std::istringstream lines(*ReadFile(project + "/" + source));
        while (std::getline(lines, line))
            if (!line.empty())
                joined += (joined.empty() ? "" : "|") + line;
    }
    return joined;
}

std::string PackTable(const Path& project, const Bundle& bundle, const Inventory& inventory, Mistakes& mistakes)
{
    if (bundle.sources.front().ends_with(".txt"))
        return JoinWords(project, bundle);

    struct Origin {
        const Path& file;
        const std::string& text;
        size_t row;
    };
    // Given its full size at once, because each Origin refers to a text in it and growing the
    // vector would move them.
    std::vector<std::string> files(bundle.sources.size());
    std::vector<Origin> origins;
    Json all { Json::Array() };
    for (size_t i = 0; i < files.size(); ++i) {
        files[i] = *ReadFile(project + "/" + bundle.sources[i]);
        const Result<Json> table = Json::Parse(files[i]);
        if (!table || !table->IsArray()) {
            mistakes.push_back({ bundle.sources[i], 0,
                table ? "an array of rows is wanted" : "this is no JSON: " + table.error().text });
            continue;
        }
        for (size_t row = 0; row < table->Count(); ++row) {
            // One origin goes in for each row of all, so the same index serves both. With files of
            // 3 and 2 rows, row 4 of all is row 1 of the second file.
            origins.push_back({ bundle.sources[i], files[i], row });
            all.Add((*table)[row]);
        }
    }
    const auto complain = [&](size_t row, std::string_view column, const std::string& text) {
        const Origin& origin = origins.at(row);
        mistakes.push_back({ origin.file, LineOf(origin.text, origin.row, column), text });
    };

    // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole name is kept.
    const std::string name = bundle.name.substr(bundle.name.rfind('/') + 1);
    const Table* table = Table::Find(name);
    if (!table) {
        mistakes.push_back({ bundle.sources.front(), 0, "nobody reads the table " + name });
        return all.Write();
    }
    std::set<std::string> ids;
    // Remembers where this table's cell mistakes begin. The table's own check runs only if none
    // were added, so it can count on the columns being there and holding the right kind of value.
    const size_t before = mistakes.size();
    for (size_t row = 0; row < all.Count(); ++row) {
        for (const auto& [column, value] : all[row].Properties()) {
            const auto known = std::ranges::find(table->columns, column, &Column::name);
            std::string wanted;
            if (known == table->columns.end())
                complain(row, column, "nobody reads the column " + column);
            else if (!Holds(value.Text(), known->holds, inventory, wanted))
                complain(row, column, fmt::format("{} wants {}, not \"{}\"", column, wanted, value.Text()));
            if (const std::string missing = MissingLetters(project, value.Text()); !missing.empty())
                complain(row, column, "the fonts cannot write " + missing);
        }
        for (const Column& column : table->columns)
            if (column.holds != Column::Optional && !all[row].Find(column.name))
                complain(row, {}, "this row lacks the column " + column.name);
        // The first column serves as the row's id. For CommonResources it must be unique across
        // all files of the bundle, not just within one.
        const std::string first = all[row].Count() ? all[row][size_t(0)].Text() : "";
        if (bundle.name.starts_with("CommonResources/") && !ids.insert(first).second)
            complain(row, {}, "a second row " + first);
    }
    if (table->check && mistakes.size() == before) {
        const auto hasPicture = [&](std::string_view sheet, std::string_view picture) {
            // Lower is applied here as in TakeInventory, so case makes no difference to the
            // lookup.
            return inventory.pictures.contains(Lower(fmt::format("CommonResources/Sprite/{}/{}", sheet, picture)));
        };
        table->check({ all, [&](size_t row, const std::string& text) { complain(row, {}, text); }, hasPicture });
    }
    return all.Write();
}

Inventory TakeInventory(const Path& project, const std::vector<Bundle>& bundles)
{
    Inventory inventory;
    for (const Bundle& bundle : bundles) {
        if (bundle.kind == Kind::Picture)
            for (const std::string& picture : PictureNames(project, bundle.sources))
                inventory.pictures.insert(Lower(bundle.name + "/" + picture));
        if (bundle.name != texts)
            continue;
        // A file that does not parse is passed over here; PackTable is what reports it.
        for (const Path& source : bundle.sources)
            if (const Result<Json> table = Json::Parse(*ReadFile(project + "/" + source)))
                for (const Json& row : table->Rows())
                    inventory.texts.emplace(row.TryGetString("Index", ""), row.TryGetString("ChineseSimplified", ""));
    }
    return inventory;
}
