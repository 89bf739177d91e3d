#pragma once
#include "content/Sounds.h"

namespace packer {
// A line of lines.txt:
//     GameVoice_05   mood=comfort chime=GameWrong   再想一想。
//     Tall           mood=tell                      我长大(zhang3 da4)了。
// Syllables in brackets tell how the characters before them are read. speed=N says it in N words a minute; at=N lets
// the voice come in N seconds after its chime.
struct SpokenLine {
    std::string name, mood = "tell", chime, speed, text; // speed: none is as the mood has it
    float at = 0.06f;
};
Result<SpokenLine> ReadSpokenLine(const std::string& line);

// "再看看哦。" → "zai4 kan4 kan5 o4." A character that is not known is an error.
Result<std::string> ToPinyin(const Path& project, std::string_view text);

// What each voice says of a text, in order: pinyin for the Chinese one, English words as they stand.
struct Phrase {
    std::string voice, words; // the voice's file in content/voice
};
Result<std::vector<Phrase>> ToPhrases(const Path& project, std::string_view text);

std::string PackLine(const Path& project, const Bundle& bundle, Mistakes& mistakes);
}
