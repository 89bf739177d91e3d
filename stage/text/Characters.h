#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8. This is the character at the start of one that is not empty, and its bytes; a broken one counts as
// U+FFFD.
struct Character {
    char32_t code;
    uint32_t length;
};
Character FirstCharacter(std::string_view text);

bool JoinsBefore(char32_t c);                   // It belongs to the character before it, as an accent does.
uint32_t WholeCharacter(std::string_view text); // the bytes of the first one with all that belongs to it
std::vector<std::string> CharactersOf(std::string_view text); // whole ones

size_t UnitsIn(std::string_view text); // in UTF-16, as limits are told: a character of four bytes counts two
