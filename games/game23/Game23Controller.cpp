/*
 * Builds a honeycomb of dots and a puzzle on it from a table row, then tells whether the child's
 * figure looks like the model. Names such as 2-0 become places, which are numbers among the cells,
 * and At turns those into points whose directions can be compared. The child's figures lie in
 * steps, the current one last: Move adds one, Undo drops it, Scatter overwrites it. IsSame shifts
 * the model over the dots and compares pieces of lines, not star numbers.
 */
#include "games/game23/Game23Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <fmt/format.h>
#include <numeric>
#include <stdexcept>

Game23Controller::Game23Controller(int dots)
    : dim(dots)
{
    // With 5 dots the rows hold 3, 4, 5, 4 and 3; with 4 dots they hold 3, 4 and 3.
    const int middle = (dim - 1) / 2; // The outer rows have no fewer than half.
    for (int row = 0; row <= 2 * middle; ++row)
        for (int column = 0; column < dim - std::abs(row - middle); ++column)
            cells.push_back({ row, column });
    free.resize(cells.size());
    std::iota(free.begin(), free.end(), 0);
}

static int DimOf(const Json& map)
{
    const int dim = map.TryGetInt("Dim", 0);
    WantBetween("Dim", dim, 2, 30);
    return dim;
}

Game23Controller::Game23Controller(const Json& row)
    : Game23Controller(DimOf(row["MapData"]))
{
    name = row.TryGetString("Name", "");
    const Json& dots = row["MapData"]["Checker"];
    model = Read(row["MapData"]["AnswerChecker"]);
    steps = { Read(dots) };
    Places named;
    for (const Json& dot : dots.Rows())
        named.push_back(PlaceOf(dot["Dim"].Text()));
    // Rows without a star mark further dots to scatter on: 8 rows with 3 stars limit them to those
    // 8. When all rows are stars, every dot stays free.
    if (named.size() > Stars().size())
        free = std::move(named);
    if (Stars().size() < 2 || Stars().size() > model.stars.size() || Stars().size() >= free.size())
        throw std::runtime_error("the stars are not those of the model, or too many");
}

Game23Figure Game23Controller::Read(const Json& records) const
{
    Game23Figure figure;
    const auto isTarget = [](const Json& star) { return star["IsTarget"].Text() == "1"; };
    for (const Json& star : records.Rows())
        if (isTarget(star))
            figure.stars.push_back(PlaceOf(star["Dim"].Text()));
    // A second pass, since a line may lead to a star further down the table. AddLine keeps a line
    // listed at both ends only once.
    for (const Json& star : records.Rows()) {
        if (!isTarget(star))
            continue;
        for (const Json& joined : star["Connection"].Rows()) {
            const int other = figure.StarOn(PlaceOf(joined.Text()));
            if (other == none)
                throw std::runtime_error("a line leads to a dot without a star");
            figure.AddLine(figure.StarOn(PlaceOf(star["Dim"].Text())), other);
        }
    }
    return figure;
}

int Game23Controller::Find(const std::string& cell) const
{
    HOTFIX(cell);
    Cell at { none, none };
    // What cannot be read stays none, and no cell has a negative row or column.
    std::sscanf(cell.c_str(), "%d-%d", &at.row, &at.column);
    const auto found = std::ranges::find(cells, at);
    return found == cells.end() ? none : int(found - cells.begin());
}

int Game23Controller::PlaceOf(const std::string& cell) const
{
    HOTFIX(cell);
    const int place = Find(cell);
    if (place == none)
        throw std::runtime_error("there is no dot " + cell);
    return place;
}

Vec2 Game23Controller::At(int place) const
{
    HOTFIX(place);
    const Cell cell = cells.at(place);
    // Neighbouring rows are shifted by half a step: with 5 dots, 0-0 lies at (-1, 2), 1-0 at
    // (-1.5, 1) and 2-0 at (-2, 0).
    const int off = cell.row - (dim - 1) / 2;
    return { float(cell.column) - float(dim - 1 - std::abs(off)) / 2, float(-off) };
}

// ---- Moves ----

void Game23Controller::Scatter(int slipped)
{
    HOTFIX(slipped);
    if (Stars().size() >= free.size())
        return; // They have no room to move.
    const Game23Figure begin = Now();
    std::vector<int> stars(begin.stars.size());
    std::iota(stars.begin(), stars.end(), 0);
    int tries = 100; // With few dots every way may look like the model.
    do {
        Now() = begin;
        std::ranges::shuffle(stars, Random());
        for (size_t i = 0; i < (slipped > 0 ? std::min(size_t(slipped), stars.size()) : stars.size()); ++i) {
            const auto any = [&] { return free[size_t(Random::Below(int(free.size())))]; };
            int place = any();
            // Its own dot still counts as taken, so a chosen star really leaves it. The loop can
            // end because there are fewer stars than free dots.
            while (StarOn(place) != none)
                place = any();
            Now().stars[stars[i]] = place;
        }
    } while (IsSame() && --tries);
}

bool Game23Controller::Move(int star, int place)
{
    HOTFIX(star, place);
    // A star put back on its own dot finds itself there, so that adds no step.
    if (StarOn(place) != none)
        return false;
    if (Stars().at(star) != none)
        Step();
    Now().stars[star] = place;
    return true;
}

bool Game23Controller::Undo()
{
    HOTFIX();
    if (steps.size() < 2)
        return false;
    steps.pop_back();
    return true;
}

// ---- What is drawn ----

// From dot to dot of the model, each piece once: so it does not matter which stars lie along a line.
Game23Controller::Lines Game23Controller::LinesOf(const Game23Figure& figure, const Places& dots) const
{
    Lines lines;
    for (const auto& [one, two] : figure.joins) {
        const int from = figure.stars.at(one), to = figure.stars.at(two);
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
    HOTFIX();
    for (int first = 0; !model.stars.empty() && first < std::ssize(cells); ++first) {
        // The shift is measured in points because column numbers would mislead: from column 0 to
        // column 0 of the row below is half a step left above the middle, but half a step right
        // beneath it.
        const Vec2 way = At(first) - At(model.stars.front()); // Here lies the model's first star, if all was moved.
        Game23Figure moved { {}, model.joins };
        for (const int place : model.stars)
            for (int cell = 0; cell < std::ssize(cells); ++cell)
                if ((At(cell) - At(place) - way).Length() < 0.01f)
                    moved.stars.push_back(cell);
        const auto isThere = [&](int place) { return moved.StarOn(place) != none; };
        // The count is too small when a shifted star falls off the honeycomb. The child may have
        // fewer stars than the model, if each lies on one of its dots.
        if (moved.stars.size() == model.stars.size() && std::ranges::all_of(Stars(), isThere)
            && LinesOf(steps.back(), moved.stars) == LinesOf(moved, moved.stars))
            return true;
    }
    return false;
}

int Game23Controller::Astray() const
{
    HOTFIX();
    // Compares with the model where it stands, not shifted, and passes over a star whose dot is
    // taken, since Move would refuse it.
    for (int star = 0; star < std::min(std::ssize(model.stars), std::ssize(Stars())); ++star)
        if (Stars()[star] != model.stars[star] && StarOn(model.stars[star]) == none)
            return star;
    return none;
}

void Game23Controller::Step()
{
    HOTFIX();
    // The vector may grow here, so references from Now() and Stars() must be fetched again
    // afterwards.
    steps.push_back(steps.back());
}

int Game23Controller::DirectionCount() const
{
    HOTFIX();
    std::vector<Vec2> found;
    for (const auto& [one, two] : model.joins) {
        const Vec2 way = Way(model.stars[one], model.stars[two]);
        if (std::ranges::none_of(
                found, [&](Vec2 other) { return std::abs(way.x * other.y - way.y * other.x) < 0.01f; }))
            found.push_back(way);
    }
    return 2 * int(found.size());
}
