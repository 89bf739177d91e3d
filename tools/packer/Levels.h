#pragma once
#include <functional>
#include <string>

namespace packer {
// A game's levels.txt has a short line a level:
//     1   rounds=3 tiles=4
//     2   tiles=6
//     11  rounds=1 failSwitch=1 gameTime=90 targetScore=200
// What a line does not name stays as in the line above it. Each name is a column of the level, of its round or of its
// stars; rounds=3 draws the round of the level's own number three times. With ownRounds=3 a level has three rounds of
// its own: their numbers run on from level to level.
//
// Gives the rows of one of the three tables as JSON, each in the line of its level.
using Complain = std::function<void(int line, const std::string& text)>;
std::string RowsOfLevels(const std::string& levels, const std::string& table, const Complain& complain);
}
