#pragma once
#include "server/Call.h"
#include <array>
#include <map>
#include <optional>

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

// Parents found it too hard or too easy: levels move by so many years, within one year, and ever less from then on, as
// they follow the child anyway. What the child can do, only its plays tell.
void WishHarder(const Call& call, double years);

int OwnLevel(const Call& call, const Facts::Game& game);   // the one that suits the child now
int OpenLevels(const Call& call, const Facts::Game& game); // so many have ever suited it

// The six abilities as reports write them, with one decimal: 20, and 5 for each year at which the child has played in
// the last two weeks. So there is room below the easiest levels (35) and above the hardest (70).
std::map<int, float> AbilitiesAt(const Call& call, int64_t time);
// Values from before that moment cannot be compared with those up to `time`: a child's first plays only find out where
// it stands, and those after another birthday do so again. None: they still do.
std::optional<int64_t> ComparableSince(const Call& call, int64_t time);
int64_t KnownFor(const Call& call); // so long up to the last play
}
