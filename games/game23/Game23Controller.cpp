#include "games/game23/Game23Controller.h"
#include "content/Table.h"
#include "stage/Random.h"
#include <algorithm>
#include <fmt/format.h>
#include <numeric>
#include <stdexcept>

Game23Controller::Game23Controller(const Json& row)
    : name(row.TryGetString("Name", ""))
    , dim(row["MapData"].TryGetInt("Dim", 0))
{
    const int middle = dim / 2;
    for (int i = 0; i < dim; ++i)
        for (int column = 0; column < dim - std::abs(i - middle); ++column)
            cells.push_back({ i, column });

    const auto isTarget = [](const Json& star) { return star["IsTarget"].Text() == "1"; };
    for (const Json& star : row["MapData"]["AnswerChecker"].Rows())
        if (isTarget(star))
            model.push_back(PlaceOf(star["Dim"].Text()));
    Places begin;
    for (const Json& star : row["MapData"]["Checker"].Rows())
        if (isTarget(star))
            begin.push_back(PlaceOf(star["Dim"].Text()));
    for (const Json& star : row["MapData"]["Checker"].Rows()) {
        for (const Json& other : star["Connection"].Rows()) {
            const auto one = std::ranges::find(begin, PlaceOf(star["Dim"].Text())),
                       two = std::ranges::find(begin, PlaceOf(other.Text()));
            if (one == begin.end() || two == begin.end())
                throw std::runtime_error("a line leads to a dot without a star");
            if (one < two)
                joins.emplace_back(one - begin.begin(), two - begin.begin());
        }
    }
    if (model.size() < 2 || begin.size() != model.size() || begin.size() >= cells.size())
        throw std::runtime_error("the stars are not those of the model, or too many");
    steps = { begin };
}

int Game23Controller::PlaceOf(const std::string& cell) const
{
    Cell at { none, none };
    std::sscanf(cell.c_str(), "%d-%d", &at.row, &at.column);
    const auto found = std::ranges::find(cells, at);
    if (found == cells.end())
        throw std::runtime_error("there is no dot " + cell);
    return int(found - cells.begin());
}

Vec2 Game23Controller::At(int place) const
{
    const Cell cell = cells.at(place);
    const int off = cell.row - dim / 2;
    return { float(cell.column) - float(dim - 1 - std::abs(off)) / 2, float(-off) };
}

int Game23Controller::StarOn(int place) const
{
    const auto star = std::ranges::find(Stars(), place);
    return star == Stars().end() ? none : int(star - Stars().begin());
}

// ---- Moves ----

void Game23Controller::Scatter(int slipped)
{
    const Places begin = steps.front();
    std::vector<int> stars(begin.size());
    std::iota(stars.begin(), stars.end(), 0);
    do {
        steps = { begin };
        std::ranges::shuffle(stars, Random());
        for (size_t i = 0; i < (slipped > 0 ? std::min(size_t(slipped), stars.size()) : stars.size()); ++i) {
            int place = Random::Below(int(cells.size()));
            while (StarOn(place) != none)
                place = Random::Below(int(cells.size()));
            steps.back()[stars[i]] = place;
        }
    } while (IsSame());
}

bool Game23Controller::Move(int star, int place)
{
    if (StarOn(place) != none)
        return false;
    steps.push_back(steps.back());
    steps.back().at(star) = place;
    return true;
}

bool Game23Controller::Undo()
{
    if (steps.size() < 2)
        return false;
    steps.pop_back();
    return true;
}

// ---- What is drawn ----

// From dot to dot of the model, each piece once: so it does not matter which stars lie along a line.
Game23Controller::Lines Game23Controller::LinesOf(const Places& stars, const Places& dots) const
{
    Lines lines;
    for (const auto& [one, two] : joins) {
        const int from = stars.at(one), to = stars.at(two);
        const Vec2 way = Way(from, to);
        Places along;
        for (const int place : dots) {
            const Vec2 part = Way(from, place);
            const float off = way.x * part.y - way.y * part.x, far = way.x * part.x + way.y * part.y;
            if (std::abs(off) < 0.01f && far >= 0 && part.Length() <= way.Length())
                along.push_back(place);
        }
        std::ranges::sort(along, {}, [&](int place) { return Way(from, place).Length(); });
        for (size_t i = 1; i < along.size(); ++i)
            lines.push_back(std::minmax(along[i - 1], along[i]));
    }
    std::ranges::sort(lines);
    lines.erase(std::unique(lines.begin(), lines.end()), lines.end());
    return lines;
}

bool Game23Controller::IsSame() const
{
    for (int first = 0; first < std::ssize(cells); ++first) { // Here lies the model's first star, if all was moved.
        const Vec2 way = At(first) - At(model.front());
        Places moved;
        for (const int place : model)
            for (int cell = 0; cell < std::ssize(cells); ++cell)
                if ((At(cell) - At(place) - way).Length() < 0.01f)
                    moved.push_back(cell);
        const auto isThere = [&](int place) { return std::ranges::find(moved, place) != moved.end(); };
        if (moved.size() == model.size() && std::ranges::all_of(Stars(), isThere)
            && LinesOf(Stars(), moved) == LinesOf(moved, moved))
            return true;
    }
    return false;
}

int Game23Controller::Astray() const
{
    for (int star = 0; star < std::ssize(model); ++star)
        if (Stars()[star] != model[star] && StarOn(model[star]) == none)
            return star;
    return none;
}

int Game23Controller::DirectionCount() const
{
    std::vector<Vec2> found;
    for (const auto& [one, two] : joins) {
        const Vec2 way = Way(model[one], model[two]);
        if (std::ranges::none_of(
                found, [&](Vec2 other) { return std::abs(way.x * other.y - way.y * other.x) < 0.01f; }))
            found.push_back(way);
    }
    return 2 * int(found.size());
}
