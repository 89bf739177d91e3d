#pragma once
#include "tools/packer/Sounds.h"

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

std::string PackLine(const Path& project, const Bundle& bundle, Mistakes& mistakes);
}
