#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <string>
#include <vector>

struct Game36Word { // a row of Game36WordConfig
    FIELDS(GroupID, Name, Chinese)
    int GroupID = -1; // from 1 on, longer and longer ones
    std::string Name, Chinese;
};

// A word that is spelled letter by letter.
class Game36Controller {
public:
    FIELDS(allchars)
    METHODS(Draw, IsDone, IsNext, Spell)
    STATE(charsIndex)
    // For a round: of the groups up to this one, at least half from it, none twice, in any order
    static std::vector<Game36Word> Draw(const std::vector<Game36Word>& all, int group, int count);

    bool IsDone() const;
    bool IsNext(std::string_view letter) const;
    void Spell(); // the next letter

    std::string allchars;  // The child spells no blanks.
    size_t charsIndex = 0; // of the character that comes next
};
