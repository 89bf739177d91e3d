#pragma once
#include "utils/Files.h"
#include <vector>

namespace packer {

// "再看看哦。" → "zai4 kan4 kan5 o4." A character that is not known is an error.
Result<std::string> ToPinyin(const Path& project, std::string_view text);

// What each voice says of a text, in order: pinyin for the Chinese one, English words as they stand.
struct Phrase {
    std::string voice, words; // the voice's file in content/voice
};
Result<std::vector<Phrase>> ToPhrases(const Path& project, std::string_view text);

std::vector<std::string> Split(std::string_view words); // at blanks
}
