#include "tools/packer/Tables.h"
#include "tools/packer/Levels.h"
#include "tools/packer/Pictures.h"
#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <ft2build.h>
#include <sstream>
#include FT_FREETYPE_H

namespace packer {
static constexpr std::string_view texts = "CommonResources/Config/LanguageConfig",
                                  gameTable = "CommonResources/Config/GameConfig";

// ---- Places in a file ----

// The line in which a row of a JSON array begins, or that of one of its columns.
static int LineOf(std::string_view json, size_t row, std::string_view column = {})
{
    const std::string wanted = column.empty() ? "" : fmt::format("\"{}\"", column);
    int line = 1, depth = 0, started = 0;
    size_t rows = 0;
    for (size_t at = 0; at < json.size(); ++at) {
        const char letter = json[at];
        if (letter == '\n')
            ++line;
        else if (letter == '"') {
            if (rows == row + 1 && !wanted.empty() && json.substr(at).starts_with(wanted))
                return line;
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
    return started;
}

// ---- Letters ----

// All characters that both faces can write.
static const std::set<uint32_t>& Letters(const Path& project)
{
    static const std::set<uint32_t> letters = [&] {
        std::map<uint32_t, int> faces;
        int count = 0;
        FT_Library library;
        FT_Init_FreeType(&library);
        for (const auto& entry : std::filesystem::directory_iterator(project + "/content/fonts")) {
            FT_Face face;
            if (entry.path().extension() != ".ttf" || FT_New_Face(library, entry.path().c_str(), 0, &face))
                continue;
            ++count;
            FT_UInt glyph;
            for (FT_ULong letter = FT_Get_First_Char(face, &glyph); glyph;
                 letter = FT_Get_Next_Char(face, letter, &glyph))
                ++faces[uint32_t(letter)];
            FT_Done_Face(face);
        }
        FT_Done_FreeType(library);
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

// What is wanted in place of this cell; "": it is right.
static std::string_view Refuses(const Table::Column& column, const std::string& cell, const Inventory& inventory)
{
    if (column.holds == Table::TextId)
        return inventory.texts.contains(cell) ? "" : "the id of a text in LanguageConfig";
    const bool isLeftOut = cell.empty() && !column.reads; // The app takes it for 0; here it may have been forgotten.
    const bool isNumber = column.holds == Table::Number || column.holds == Table::Repeated;
    return isLeftOut && isNumber                     ? "a number"
        : isLeftOut && column.holds == Table::Colour ? "six hexadecimal digits"
                                                     : column.Refuses(cell);
}

static std::string JoinWords(const Path& project, const Bundle& bundle)
{
    std::string joined, line;
    for (const Path& source : bundle.sources) {
        std::istringstream lines(*ReadFile(project + "/" + source));
        while (std::getline(lines, line))
            if (!line.empty())
                joined += (joined.empty() ? "" : "|") + line;
    }
    return joined;
}

static std::string NameOf(const Bundle& bundle) { return bundle.name.substr(bundle.name.rfind('/') + 1); }
static std::string FolderOf(const Bundle& bundle) { return bundle.name.substr(0, bundle.name.rfind('/') + 1); }

// The rows of all files that make a table, and where each stands.
struct JoinedRows {
    struct Origin {
        const Path* file;
        std::string_view text;
        size_t row;
    };
    const std::vector<Path>& files;
    std::vector<std::string> texts;
    std::vector<Origin> origins;
    Json rows { Json::Array() };
    Mistakes& mistakes;

    JoinedRows(const Path& project, const Bundle& bundle, Mistakes& mistakes)
        : files(bundle.sources)
        , texts(bundle.sources.size())
        , mistakes(mistakes)
    {
        for (size_t i = 0; i < files.size(); ++i) {
            texts[i] = *ReadFile(project + "/" + files[i]);
            if (files[i].ends_with("/levels.txt"))
                texts[i] = RowsOfLevels(texts[i], NameOf(bundle), [&](int line, const std::string& text) {
                    mistakes.push_back({ files[i], line, text });
                });
            const Result<Json> table = Json::Parse(texts[i]);
            if (!table || !table->IsArray())
                mistakes.push_back({ files[i], 0, table ? "an array of rows is wanted" : table.error().text });
            else
                for (size_t row = 0; row < table->Count(); ++row) {
                    origins.push_back({ &files[i], texts[i], row });
                    rows.Add((*table)[row]);
                }
        }
    }

    void Complain(size_t row, std::string_view column, const std::string& text) const
    {
        if (origins.empty())
            return mistakes.push_back({ files.front(), 0, text });
        const Origin& origin = origins.at(row);
        mistakes.push_back({ *origin.file, LineOf(origin.text, origin.row, column), text });
    }
};

static void CheckRow(
    const Path& project, const JoinedRows& all, size_t row, const Table& table, const Inventory& inventory)
{
    const auto complain = [&](std::string_view column, const std::string& text) { all.Complain(row, column, text); };
    auto last = table.columns.begin();
    for (const auto& [column, value] : all.rows[row].Properties()) {
        const auto known =
            std::ranges::find_if(table.columns, [&](const Table::Column& one) { return IsSameName(one.name, column); });
        const std::string_view wanted = known == table.columns.end() ? "" : Refuses(*known, value.Text(), inventory);
        if (known == table.columns.end())
            complain(column, "nobody reads the column " + column);
        else if (!wanted.empty())
            complain(column, fmt::format("{} wants {}, not \"{}\"", column, wanted, value.Text()));
        else if (known < last)
            complain(column,
                fmt::format("{} must stand before {}: some columns are found by their number", column, last->name));
        else
            last = known;
        if (const std::string missing = MissingLetters(project, value.Text()); !missing.empty())
            complain(column, "the fonts cannot write " + missing);
    }
    for (const Table::Column& column : table.columns)
        if (column.holds != Table::Optional && column.holds != Table::Games && column.usual.empty()
            && std::ranges::none_of(all.rows[row].Properties(),
                [&](const Json::Property& property) { return IsSameName(property.name, column.name); }))
            complain({}, "this row lacks the column " + column.name);
}

// The rows with what they leave to their columns: what is usual there, and the games
static Json Complete(const Json& rows, const Table& table, const Inventory& inventory)
{
    if (std::ranges::none_of(table.columns,
            [](const Table::Column& column) { return column.holds == Table::Games || !column.usual.empty(); }))
        return rows;
    Json filled { Json::Array() };
    for (const Json& row : rows.Rows()) {
        Json copy { Json::Object() };
        for (const Table::Column& column : table.columns) {
            const auto given = std::ranges::find_if(
                row.Properties(), [&](const Json::Property& one) { return IsSameName(one.name, column.name); });
            if (column.holds == Table::Games) {
                const auto games = inventory.games.find(row[0].Text());
                copy.Set(column.name, games == inventory.games.end() ? "" : games->second);
            } else if (given != row.Properties().end())
                copy.Set(given->name, given->value);
            else if (!column.usual.empty())
                copy.Set(column.name, column.usual);
        }
        filled.Add(copy);
    }
    return filled;
}

// Another table of the same folder. What is wrong with it is told when it is packed itself.
static std::optional<Json> RowsBeside(
    const Path& project, const Bundle& bundle, std::string_view name, const Inventory& inventory)
{
    const auto found = inventory.tables.find(Lower(FolderOf(bundle) + std::string(name)));
    if (found == inventory.tables.end())
        return {};
    Mistakes told;
    return JoinedRows(project, found->second, told).rows;
}

std::string PackTable(const Path& project, const Bundle& bundle, const Inventory& inventory, Mistakes& mistakes)
{
    if (bundle.sources.front().ends_with(".txt") && !bundle.sources.front().ends_with("/levels.txt"))
        return JoinWords(project, bundle);

    const JoinedRows all(project, bundle, mistakes);
    const std::string name = NameOf(bundle);
    const std::string owner = bundle.name.substr(0, bundle.name.find("/Config/")); // "UIResources/Page/MainPage"
    const Table* const table = Table::Find(name, owner);
    if (!table) {
        mistakes.push_back({ bundle.sources.front(), 0, "nobody reads the table " + name });
        return {};
    }
    std::set<std::string> ids;
    for (size_t row = 0; row < all.rows.Count(); ++row) {
        CheckRow(project, all, row, *table, inventory);
        const std::string id = all.rows[row].Count() ? all.rows[row][0].Text() : "";
        if (bundle.name.starts_with("CommonResources/") && table->columns.front().holds != Table::Repeated
            && !ids.insert(id).second)
            all.Complain(row, {}, "a second row " + id);
    }
    const Json rows = Complete(all.rows, *table, inventory);
    if (mistakes.empty()) {
        const auto hasPicture = [&](std::string_view sheet, std::string_view picture) {
            return inventory.pictures.contains(Lower(fmt::format("CommonResources/Sprite/{}/{}", sheet, picture)));
        };
        table->Prove({ rows, [&](size_t row, const std::string& text) { all.Complain(row, {}, text); }, hasPicture,
            name, [&](std::string_view other) { return RowsBeside(project, bundle, other, inventory); } });
    }
    return rows.Write();
}

static std::map<std::string, std::string> GamesOf(const Path& project, const Bundle& bundle)
{
    std::map<std::string, std::map<int, std::string>> numbers; // in order, whatever the order of the folders
    for (const Path& source : bundle.sources)
        if (const Result<Json> table = Json::Parse(*ReadFile(project + "/" + source)))
            for (const Json& row : table->Rows())
                numbers[row.TryGetString("GameAbilityMainType", "")][row.TryGetInt("GameID", 0)] =
                    row.TryGetString("GameID", "");
    std::map<std::string, std::string> games;
    for (const auto& [ability, ids] : numbers)
        for (const auto& [id, text] : ids)
            games[ability] += (games[ability].empty() ? "" : ",") + text;
    return games;
}

Inventory TakeInventory(const Path& project, const std::vector<Bundle>& bundles)
{
    Inventory inventory;
    for (const Bundle& bundle : bundles) {
        if (bundle.kind == Kind::Picture)
            for (const std::string& picture : PictureNames(project, bundle.sources))
                inventory.pictures.insert(Lower(bundle.name + "/" + picture));
        if (bundle.kind == Kind::Table)
            inventory.tables.emplace(Lower(bundle.name), bundle);
        if (bundle.name == gameTable)
            inventory.games = GamesOf(project, bundle);
        if (bundle.name != texts)
            continue;
        for (const Path& source : bundle.sources)
            if (const Result<Json> table = Json::Parse(*ReadFile(project + "/" + source)))
                for (const Json& row : table->Rows())
                    inventory.texts.emplace(row.TryGetString("Index", ""), row.TryGetString("ChineseSimplified", ""));
    }
    return inventory;
}
}
