#pragma once
#include "server/Call.h"
#include <array>
#include <map>

namespace server {
// The age at which a child plays, in years, for each of the six abilities. Every play teaches it. The levels that the
// child gets follow from it, and what its parents read.
struct Skill {
    std::array<double, 6> ages {};
    int plays = 0; // that it was learnt from: the more, the surer it is

    double& In(int ability) { return ages.at(ability / 10 - 1); }
    double Mean() const;
};

Skill SkillOf(const Call& call);
void BeginSkill(const Call& call); // before a play: what it changes is seen from here
void LearnSkill(const Call& call, const Facts::Game& game, int level, int stars);
void FollowAge(const Call& call, const protocol::SimpleUserInfo& profileBefore); // The parents have corrected it.

// Parents found it too hard or too easy: levels move by so many years, within one year. What the child can do, only its
// plays tell.
void WishHarder(const Call& call, double years);

int OwnLevel(const Call& call, const Facts::Game& game);   // the one that suits the child now
int OpenLevels(const Call& call, const Facts::Game& game); // so many have ever suited it

// The six abilities as reports tell them: ten points for each year at which the child plays, so 30 for the easiest
// levels and 100 for the hardest.
std::map<int, float> AbilitiesAt(const Call& call, int64_t time);
int64_t SkillSince(const Call& call); // Values from before cannot be compared with those after. 0: from the beginning
}
