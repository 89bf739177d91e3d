#include "tools/packer/Levels.h"
#include "tools/packer/Tables.h"
#include "utils/Json.h"
#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <sstream>
#include <utility>

namespace packer {
using Values = std::map<std::string, std::string>; // by their names in lower case

// What follows from the rest. The stars are a first guess, until the game is played for them.
static Values WithWhatFollows(Values level, const std::string& number)
{
    const auto value = [&](const char* name, int otherwise) {
        const auto found = level.find(name);
        return found == level.end() ? otherwise : std::atoi(found->second.c_str());
    };
    const int rounds = std::max(value("rounds", 1), 1), target = std::max(value("targetscore", 0), 0);
    std::string ids = number;
    for (int i = 1; i < rounds; ++i)
        ids += "," + number;
    level.emplace("passround", ids);
    const std::pair<const char*, int> stars[] = { { "star1score", target }, { "star2score", target * 14 / 10 },
        { "star3score", target * 18 / 10 }, { "star1time", 30 * rounds }, { "star2time", 60 * rounds },
        { "star2error", 1 }, { "star1error", 4 } };
    for (const auto& [name, guess] : stars)
        level.emplace(name, std::to_string(guess));
    return level;
}

static bool IsCount(const std::string& text)
{
    constexpr size_t digits = 3;
    return !text.empty() && text.size() <= digits && text.find_first_not_of("0123456789") == text.npos
        && std::atoi(text.c_str()) > 0;
}

std::string RowsOfLevels(const std::string& levels, const std::string& table, const Complain& complain)
{
    const std::string game = table.substr(0, table.find_first_of("_S")); // "Game7"
    const Table* const wanted = Table::Find(table);
    const Table* const all[] = { Table::Find(game + "_1Config"), Table::Find(game + "_1PassConfig"),
        Table::Find(game + "ScoreToStar") };
    if (!wanted)
        return "[]"; // The packer tells that nobody reads it.
    std::istringstream lines(levels);
    std::string line, rows = "[", comma;
    Values level;
    int lastRound = 0;
    for (int number = 1, last = 0; std::getline(lines, line); ++number, rows += '\n') {
        std::istringstream words(line);
        std::string id, word;
        if (!(words >> id) || id.starts_with('#'))
            continue;
        if (id != std::to_string(++last))
            complain(number, fmt::format("level {} is wanted here, not {}", last, id));
        while (words >> word) {
            const size_t sign = std::min(word.find('='), word.size());
            const std::string name = Lower(word.substr(0, sign));
            if (sign == word.size())
                complain(number, "name=value is wanted, not " + word);
            else if (name != "rounds" && name != "ownrounds"
                && std::ranges::none_of(all, [&](auto one) { return one && one->FindColumn(name); }))
                complain(number, "nobody reads the column " + word.substr(0, sign));
            else if (name.ends_with("rounds") && !IsCount(word.substr(sign + 1)))
                complain(number, "a number of rounds is wanted, not " + word.substr(sign + 1));
            else {
                if (name == "rounds") // in place of others that were named above
                    std::erase_if(
                        level, [](const auto& one) { return one.first == "passround" || one.first == "ownrounds"; });
                level[name] = word.substr(sign + 1);
            }
        }

        std::vector<std::string> rounds { id };
        if (const auto own = level.find("ownrounds"); own != level.end()) {
            rounds.clear();
            for (int i = std::atoi(own->second.c_str()); i > 0; --i)
                rounds.push_back(std::to_string(++lastRound));
            level["passround"] = fmt::format("{}", fmt::join(rounds, ","));
        }
        const Values values = WithWhatFollows(level, id);
        for (const std::string& first : wanted == all[1] ? rounds : std::vector { id }) {
            Json row { Json::Object() };
            for (const Table::Column& column : wanted->columns)
                if (const auto value = values.find(Lower(column.name)); &column == &wanted->columns.front())
                    row.Set(column.name, first);
                else if (value != values.end())
                    row.Set(column.name, value->second);
            rows += std::exchange(comma, ",") + row.Write();
        }
    }
    return rows + "]";
}
}
