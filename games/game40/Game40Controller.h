#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <set>
#include <string>
#include <vector>

struct Game40Word { // a row of Game40GroupConfig
    FIELDS(GroupID, Name, Chinese, PicName, SoundedLike)
    int GroupID = -1; // 1 animals, 2 foods, 3 numbers, 4 goods, 5 vehicles
    std::string Name, Chinese;
    int PicName = -1;        // of a number: itself
    std::string SoundedLike; // what else it may be understood as

    static constexpr int numbers = 3;
    bool WasSaid(const std::string& heard) const;
};

struct Game40Round {
    FIELDS(roundId, targetNum, pageNum, groupId1, groupId2, groupId3)
    int roundId = 0, targetNum = 0, pageNum = 0; // pictures without a partner, and pairs
    int groupId1 = 0, groupId2 = 0, groupId3 = 0;
    int Target() const { return 1; } // The third page ends it.
    std::vector<int> Groups() const { return { groupId1, groupId2, groupId3 }; }
};

// A page with two rows of six places. Each picture of the shorter row has a partner in the longer one.
class Game40Controller {
public:
    FIELDS(pictures, targets, words, found)
    METHODS(Deal, IsTarget, PartnerOf, Find, IsDone)
    STATE(isFound, said)
    static constexpr int places = 6, none = -1; // of a row

    Game40Controller() = default;
    explicit Game40Controller(std::vector<Game40Word> words)
        : words(std::move(words))
    {
    }
    void Deal(int group, int targets, int pairs, bool isUpperLonger);
    bool IsTarget(int place) const; // still to be found
    int PartnerOf(int place) const; // none: it has no partner
    void Find(int place);
    bool IsDone() const { return found == int(targets.size()); }

    std::vector<Game40Word> words;
    std::vector<int> pictures; // the word at each place, first those of the upper row
    std::vector<int> targets;  // the places of those without a partner

private:
    std::vector<bool> isFound; // by place
    int found = 0;
    std::set<int> said; // words that were found: next time others are wanted
};
