/*
 * Keeps stars as a list of dots, and lines as pairs of indices into it, the lower one first and
 * each pair once. AddLine keeps that form, and Erase renumbers the pairs when a star leaves, so
 * star numbers fetched earlier may be stale after it. The removing methods therefore collect what
 * they need first. Thin and Thicken pick at random among the stars or pairs that these rules
 * allow.
 */
#include "games/game23/Game23Figure.h"
#include "stage/Random.h"
#include "utils/LogUtils.h"
#include <algorithm>
#include <fmt/format.h>

int Game23Figure::StarOn(int place) const
{
    const auto star = std::ranges::find(stars, place);
    return star == stars.end() ? none : int(star - stars.begin());
}

Game23Figure::Stars Game23Figure::JoinedTo(int star) const
{
    Stars found;
    for (const auto& [one, two] : joins)
        if (one == star || two == star)
            found.push_back(one == star ? two : one);
    return found;
}

Game23Figure::Stars Game23Figure::NotJoinedTo(int star) const
{
    const Stars joined = JoinedTo(star);
    Stars found;
    for (int other = 0; other < std::ssize(stars); ++other)
        if (other != star && std::ranges::find(joined, other) == joined.end())
            found.push_back(other);
    return found;
}

Game23Figure::Stars Game23Figure::WithLines(int count) const
{
    Stars found;
    for (int star = 0; star < std::ssize(stars); ++star)
        if (std::ssize(JoinedTo(star)) == count)
            found.push_back(star);
    return found;
}

void Game23Figure::AddLine(int one, int two)
{
    const std::pair<int, int> line = std::minmax(one, two);
    if (one != two && std::ranges::find(joins, line) == joins.end())
        joins.push_back(line);
}

void Game23Figure::Erase(int star)
{
    // The lines of the star go first: otherwise, when star 1 leaves, 1-2 would turn into 1-1. Of
    // the rest, 2-3 becomes 1-2 and 0-3 becomes 0-2.
    std::erase_if(joins, [&](const auto& line) { return line.first == star || line.second == star; });
    for (auto& [one, two] : joins)
        one -= one > star, two -= two > star;
    stars.erase(stars.begin() + star);
}

void Game23Figure::RemoveLine(int one, int two)
{
    std::erase(joins, std::pair<int, int>(std::minmax(one, two)));
    for (const int star : { std::max(one, two), std::min(one, two) }) // The first to go must not move the second.
        if (JoinedTo(star).empty())
            Erase(star);
}

int Game23Figure::SplitLine(int one, int two)
{
    const int star = int(stars.size());
    // Put at the end, so that no other number moves. It has no dot until the caller gives it one.
    stars.push_back(none);
    std::erase(joins, std::pair<int, int>(std::minmax(one, two)));
    AddLine(one, star);
    AddLine(two, star);
    return star;
}

void Game23Figure::Dissolve(int star)
{
    const Stars joined = JoinedTo(star);
    if (joined.size() != 2)
        return;
    AddLine(joined[0], joined[1]);
    Erase(star);
}

void Game23Figure::RemoveStar(int star)
{
    Stars gone { star };
    for (const int other : JoinedTo(star))
        if (JoinedTo(other).size() == 1)
            gone.push_back(other);
    // From the highest down, since an erasure moves only the numbers above it. In the chain 0-1-2,
    // taking star 1 leaves both ends without a line, so 2, 1 and 0 go in that order.
    std::ranges::sort(gone, std::greater());
    for (const int one : gone)
        Erase(one);
}

int Game23Figure::Thin(int count)
{
    for (int lines = 1; count > 0 && lines <= 2 && stars.size() > 2;) {
        Stars possible = WithLines(lines);
        if (possible.empty()) {
            LogUtils::Log(fmt::format("未找到{}支点", lines++));
            continue;
        }
        // Each turn must take exactly one star. An end is passed over if its neighbour has no
        // other line, as both would go, or if that neighbour is joined to all others. A star with
        // two lines is passed over if its neighbours are already joined.
        std::erase_if(possible, [&](int star) {
            const Stars joined = JoinedTo(star);
            const Stars others = NotJoinedTo(joined[0]);
            return lines == 1 ? JoinedTo(joined[0]).size() == 1 || others.empty()
                              : std::ranges::find(others, joined[1]) == others.end();
        });
        if (possible.empty()) {
            LogUtils::Log(lines++ == 1 ? "未找到单支点，无法减除" : "未找到双支点，无法减除");
            continue;
        }
        const int star = possible[size_t(Random::Below(int(possible.size())))];
        if (lines == 1) { // Its neighbour is joined to another one instead.
            const int neighbour = JoinedTo(star)[0];
            const Stars others = NotJoinedTo(neighbour);
            AddLine(neighbour, others[size_t(Random::Below(int(others.size())))]);
            RemoveStar(star);
        } else {
            // Both neighbours lose one line and gain one, so no new ends arise and the search need
            // not return to them.
            Dissolve(star);
        }
        --count;
    }
    return count;
}

int Game23Figure::Thicken(int count)
{
    for (; count > 0; --count) {
        // Built anew each turn, as the pair just joined is no longer possible. Four stars make 6
        // pairs: with 4 lines there, asking for 3 adds 2 and returns 1.
        std::vector<std::pair<int, int>> possible;
        for (int star = 0; star < std::ssize(stars); ++star)
            for (const int other : NotJoinedTo(star))
                if (star < other)
                    possible.emplace_back(star, other);
        if (possible.empty())
            break;
        joins.push_back(possible[size_t(Random::Below(int(possible.size())))]);
    }
    return count;
}
