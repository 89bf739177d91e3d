#pragma once
#include "stage/Fields.h"
#include <utility>
#include <vector>

// Stars on dots and the lines that join them. A star is known by its number; when one goes, those behind it move up.
struct Game23Figure {
    FIELDS(stars)
    STATE(joins)
    static constexpr int none = -1;
    using Stars = std::vector<int>;

    int StarOn(int place) const; // or none
    Stars JoinedTo(int star) const;
    Stars NotJoinedTo(int star) const;
    Stars WithLines(int count) const; // those that so many lines meet at

    void AddLine(int one, int two);
    void RemoveLine(int one, int two); // A star that is left without a line goes, too.
    int SplitLine(int one, int two);   // by a new star, which is nowhere yet
    void Dissolve(int star);           // of two lines makes one; any other star stays
    void RemoveStar(int star);         // and neighbours without a further line
    int Thin(int count);               // Takes so many stars away, at the ends first; gives how many it could not.
    int Thicken(int count);            // Adds so many lines; gives how many it could not.

    std::vector<int> stars;                 // the dot of each
    std::vector<std::pair<int, int>> joins; // of stars, the lower one first

private:
    void Erase(int star);
};
