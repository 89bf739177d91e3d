#include "utils/StringUtils.h"
#include "stage/Script.h"
#include <fmt/format.h>
#include <sstream>

namespace Util::StringUtils {
std::string SpaceFree(std::string text)
{
    std::erase_if(text, [](char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\f' || c == '\r'; });
    return text;
}

std::vector<std::string> Split(const std::string& text, char separator)
{
    std::vector<std::string> parts;
    std::istringstream rest(text);
    for (std::string part; std::getline(rest, part, separator);)
        parts.push_back(part);
    return parts;
}

std::string Escaped(std::string_view text)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    escaped.reserve(text.size() + text.size() / 16);
    for (const char letter : text) {
        const bool isPlain = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z')
            || (letter >= '0' && letter <= '9') || letter == '-' || letter == '_' || letter == '.';
        if (isPlain)
            escaped += letter;
        else
            escaped += { '%', digits[uint8_t(letter) / 16], digits[uint8_t(letter) % 16] };
    }
    return escaped;
}

std::string ColoredString(std::string_view text, Color color)
{
    const auto byte = [](float part) { return int(std::lround(std::clamp(part, 0.f, 1.f) * 255)); };
    return fmt::format("<color=#{:02X}{:02X}{:02X}{:02X}>{}</color>", byte(color.r), byte(color.g), byte(color.b),
        byte(color.a), text);
}
}

CALLS(Util::StringUtils::SpaceFree, Util::StringUtils::Split, Util::StringUtils::Escaped,
    Util::StringUtils::ColoredString)
