/*
 * Cuts UTF-8 text into characters, and into groups that a reader sees as one. Decoding gives a
 * code and a byte count, and grouping adds up these counts while the next code joins on. The count
 * is at least 1, even for a broken byte, so loops that step by it come to an end.
 */
#include "stage/text/Characters.h"

Character FirstCharacter(std::string_view text)
{
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0u; };
    // False beyond the end too, so a sequence that is cut short falls through to U+FFFD.
    const auto more = [&](size_t i) { return (byte(i) & 0xC0) == 0x80; };
    const uint32_t a = byte(0);
    if (a < 0x80)
        return { a, 1 };
    if (a >= 0xE0 && a < 0xF0 && more(1) && more(2))
        return { (a & 15) << 12 | (byte(1) & 63) << 6 | (byte(2) & 63), 3 };
    if (a >= 0xC2 && a < 0xE0 && more(1))
        return { (a & 31) << 6 | (byte(1) & 63), 2 };
    if (a >= 0xF0 && a < 0xF5 && more(1) && more(2) && more(3))
        return { (a & 7) << 18 | (byte(1) & 63) << 12 | (byte(2) & 63) << 6 | (byte(3) & 63), 4 };
    return { 0xFFFD, 1 };
}

// Marks above and below, and what chooses the look
bool JoinsBefore(char32_t c)
{
    return (c >= 0x300 && c < 0x370) || c == 0x200D || c == 0x20E3 || c == 0x3099 || c == 0x309A
        || (c >= 0xFE00 && c < 0xFE10);
}

uint32_t WholeCharacter(std::string_view text)
{
    char32_t last = 0;
    uint32_t length = 0;
    while (length < text.size()) {
        const Character next = FirstCharacter(text.substr(length));
        // A joiner, U+200D, sticks to both sides: it joins what came before, and takes the next
        // code with it.
        if (length > 0 && !JoinsBefore(next.code) && last != 0x200D)
            break;
        last = next.code;
        length += next.length;
    }
    return length;
}

std::vector<std::string> CharactersOf(std::string_view text)
{
    std::vector<std::string> all;
    for (; !text.empty(); text.remove_prefix(all.back().size()))
        all.emplace_back(text.substr(0, WholeCharacter(text)));
    return all;
}

size_t UnitsIn(std::string_view text)
{
    size_t units = 0;
    for (const char byte : text)
        units += (byte & 0xC0) != 0x80 ? 1 + (uint8_t(byte) >= 0xF0) : 0;
    return units;
}
