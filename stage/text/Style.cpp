#include "stage/text/Style.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include <fmt/format.h>
#include <map>
#include <sstream>

using Styles = std::map<std::string, TextStyle, std::less<>>;

static Styles Read()
{
    Styles styles;
    std::istringstream lines(TextStyle::list());
    for (std::string line, name, word; std::getline(lines, line);) {
        std::istringstream words(line);
        words >> name;
        TextStyle& style = styles[name];
        while (words >> word) {
            const size_t equals = word.find('=');
            const Field* field = FindField(FieldsOf<TextStyle>(), std::string_view(word).substr(0, equals));
            if (!field || !Parse(*field->type, field->In(&style), std::string_view(word).substr(equals + 1)))
                WriteLog(LogKind::Error, fmt::format("text style {}: {} is not understood", name, word));
        }
    }
    return styles;
}

static PerRun<Styles> styles;

void TextStyle::Refresh() { styles->clear(); }

const TextStyle& TextStyle::Find(std::string_view name)
{
    if (styles->empty())
        *styles = Read();
    if (const auto style = styles->find(name); style != styles->end())
        return style->second;
    if (list)
        WriteLog(LogKind::Error, fmt::format("there is no text style {}", name));
    return (*styles)[std::string(name)] = {};
}
