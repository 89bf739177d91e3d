/*
 * Edits the figure on a board for callers that name dots by text such as 1-0. A name becomes a
 * place, the place a star, and the change is made directly in the current figure of the board's
 * rules, of which the editor keeps no copy; Refresh then brings the picture up to date. Names are
 * looked up before anything changes, so an unknown one leaves the figure as it was. Only ModifyDim
 * adds a step that can be undone. Questions read the same figure, or the model, and answer with
 * names.
 */
#include "games/game23/Game23Editor.h"
#include "framework/TipManager.h"
#include "stage/HotFix.h"
#include "utils/LogUtils.h"
#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

COMPONENT(Game23Editor, Component)

int Game23Editor::Find(const Game23Figure& figure, const Dot& dot) const
{
    // A name without a dot must stop here: StarOn(none) would find a star that is nowhere yet.
    const int place = board->Rules().Find(dot);
    return place == Game23Controller::none ? Game23Figure::none : figure.StarOn(place);
}

int Game23Editor::StarOn(const Dot& dot) const
{
    const int star = Find(Figure(), dot);
    if (star == Game23Figure::none)
        throw std::runtime_error("there is no star on dot " + dot);
    return star;
}

Game23Editor::Dot Game23Editor::NameOf(int place) const
{
    if (place == Game23Figure::none)
        return "";
    const Game23Controller::Cell& cell = board->Rules().cells.at(size_t(place));
    return fmt::format("{}-{}", cell.row, cell.column);
}

Game23Editor::Dots Game23Editor::NamesOf(const Game23Figure& figure, const Game23Figure::Stars& stars) const
{
    Dots names;
    for (const int star : stars)
        names.push_back(NameOf(figure.stars.at(size_t(star))));
    return names;
}

// ---- Changes ----

void Game23Editor::GenCheckerGrid(int dim)
{
    HOTFIX(dim);
    constexpr float space = 15, slant = 0.8660254f; // a hexagon's width by its height
    // On a board 560 wide, 5 dots with 4 spaces of 15 between them are 100 wide and about 115.5
    // high. For 0 dots the 1 avoids a division by zero, and Lay makes an empty honeycomb.
    const float width = (board->object->Size().x - space * float(dim - 1)) / float(std::max(1, dim));
    Lay(dim, space, { width, width / slant });
}

void Game23Editor::Lay(int dim, float space, Vec2 cell)
{
    constexpr int most = 50; // More dots than that nobody could see.
    if (dim < 0 || dim > most)
        throw std::invalid_argument("dim");
    Game23Controller empty(dim);
    // Places are numbers among the cells, so those of the model mean the same dots only while dim
    // stays the same. With another dim the model is left out.
    if (dim == board->Rules().dim) // The model still stands above it.
        empty.model = board->Rules().model;
    // Assigned over the old rules, because the board keeps pointing at that object. The earlier
    // steps go with them.
    board->Rules() = std::move(empty);
    // Rows of hexagons interlock, so the next one begins three quarters of a height further on:
    // 100 by 115.5 gives steps of 115 and about 101.6.
    board->Load(Figure(), { cell.x + space, cell.y * 0.75f + space }, cell.y / 2);
}

void Game23Editor::AddPoint(const Dot& dot)
{
    HOTFIX(dot);
    const int place = board->Rules().PlaceOf(dot);
    if (Figure().StarOn(place) == Game23Figure::none)
        Figure().stars.push_back(place);
    board->Refresh();
}

void Game23Editor::AddLine(const Dot& one, const Dot& two)
{
    HOTFIX(one, two);
    Figure().AddLine(StarOn(one), StarOn(two));
    board->Refresh();
}

void Game23Editor::RemoveLine(const Dot& one, const Dot& two)
{
    HOTFIX(one, two);
    Figure().RemoveLine(StarOn(one), StarOn(two));
    board->Refresh();
}

void Game23Editor::AddDragPoint(const Dot& one, const Dot& two, const Dot& dot)
{
    HOTFIX(one, two, dot);
    const int from = StarOn(one), to = StarOn(two), place = board->Rules().PlaceOf(dot);
    // Asked before the line is split, so that a refusal leaves no star without a dot behind.
    if (Figure().StarOn(place) != Game23Figure::none)
        throw std::runtime_error("there is a star on dot " + dot);
    const int star = Figure().SplitLine(from, to);
    Figure().stars[size_t(star)] = place;
    board->Refresh();
}

void Game23Editor::RemoveDragPoint(const Dot& dot)
{
    HOTFIX(dot);
    if (const int star = Find(Figure(), dot); star != Game23Figure::none)
        Figure().Dissolve(star);
    board->Refresh();
}

void Game23Editor::RemoveLineSegment(const Dot& dot)
{
    HOTFIX(dot);
    Figure().RemoveStar(StarOn(dot));
    board->Refresh();
}

void Game23Editor::ModifyDim(const Dot& from, const Dot& to)
{
    HOTFIX(from, to);
    // When another star lies there, Move returns false and the figure stays as it is.
    board->Rules().Move(StarOn(from), board->Rules().PlaceOf(to));
    board->Refresh();
}

void Game23Editor::AutoSubPoint(int count)
{
    HOTFIX(count);
    if (const int missing = Figure().Thin(count); missing > 0)
        LogUtils::Log((Figure().stars.size() < 3 ? "只剩余两点，无法减除还差 " : "减点失败,还差 ")
            + std::to_string(missing) + " 个点没减");
    board->Refresh();
}

void Game23Editor::AutoAddExtraLine(int count)
{
    HOTFIX(count);
    if (const int missing = Figure().Thicken(count); missing > 0)
        TipManager::OpenTip(
            TipType::AlertTip, fmt::format("150500060{}", missing), 1, nullptr, nullptr, "确定", "取消");
    board->Refresh();
}

void Game23Editor::UpSetPoint()
{
    HOTFIX();
    // 0 means all stars. The current figure is overwritten, so Undo does not bring these places
    // back.
    board->Rules().Scatter(0);
    board->Refresh();
}

// ---- Questions ----

std::optional<Game23Editor::Dots> Game23Editor::JoinedTo(const Game23Figure& figure, const Dot& dot) const
{
    const int star = Find(figure, dot);
    return star == Game23Figure::none ? std::nullopt : std::optional(NamesOf(figure, figure.JoinedTo(star)));
}

std::optional<Game23Editor::Dots> Game23Editor::GetLineSegment(const Dot& dot) const
{
    HOTFIX(dot);
    return JoinedTo(Figure(), dot);
}

std::optional<Game23Editor::Dots> Game23Editor::SearchAnSwerLineSegment(const Dot& dot) const
{
    HOTFIX(dot);
    return JoinedTo(board->Rules().model, dot);
}

Game23Editor::Dots Game23Editor::SearchAllFulcrumPoint(int lines) const
{
    HOTFIX(lines);
    return NamesOf(Figure(), Figure().WithLines(lines));
}

Game23Editor::Dots Game23Editor::SearchUseContionPoint(const Dot& dot) const
{
    HOTFIX(dot);
    return NamesOf(Figure(), Figure().NotJoinedTo(StarOn(dot)));
}

std::vector<Game23Editor::Dots> Game23Editor::SearchUseContionLine() const
{
    HOTFIX();
    std::vector<Dots> pairs;
    // Each pair turns up from both of its stars; the comparison keeps one of the two.
    for (int star = 0; star < int(Figure().stars.size()); ++star)
        for (const int other : Figure().NotJoinedTo(star))
            if (star < other)
                pairs.push_back(NamesOf(Figure(), { star, other }));
    return pairs;
}

// True for opposite ways, too. The tolerance only absorbs rounding, since ways between dots that
// are not parallel give at least 0.5.
static bool IsAlong(Vec2 one, Vec2 two) { return std::abs(one.x * two.y - one.y * two.x) < 0.01f; }

int Game23Editor::GetDifferentDirCnt(const Dot& dot) const
{
    HOTFIX(dot);
    const int star = StarOn(dot);
    std::vector<Vec2> ways;
    for (const int other : Figure().JoinedTo(star)) {
        const Vec2 way =
            board->Rules().At(Figure().stars[size_t(other)]) - board->Rules().At(Figure().stars[size_t(star)]);
        // Opposite ways count as two: a star in the middle of a straight line has 2, while two
        // lines that overlap on one side of it count once.
        const auto isSame = [&](Vec2 known) { return IsAlong(known, way) && known.x * way.x + known.y * way.y > 0; };
        if (std::ranges::none_of(ways, isSame))
            ways.push_back(way);
    }
    return int(ways.size());
}

std::vector<Game23Editor::Dots> Game23Editor::RunsOf(const Game23Figure& figure) const
{
    const Game23Controller& rules = board->Rules();
    std::vector<std::pair<int, int>> runs; // of dots
    for (const auto& [one, two] : figure.joins) {
        std::pair<int, int> run { figure.stars[size_t(one)], figure.stars[size_t(two)] };
        const Vec2 begin = rules.At(run.first), way = rules.At(run.second) - begin;
        // Measures along the line from its own start, which is 0. While run grows, begin and way
        // stay fixed, so the values remain comparable.
        const auto along = [&](int place) {
            return way.x * (rules.At(place) - begin).x + way.y * (rules.At(place) - begin).y;
        };
        const auto isBefore = [&](int a, int b) { return along(a) < along(b); };
        // What it touches on its own line becomes a part of it, and may bring it to the next.
        for (size_t i = 0; i < runs.size();) {
            const auto [low, high] = std::minmax({ runs[i].first, runs[i].second }, isBefore);
            if (!IsAlong(way, rules.At(low) - begin) || !IsAlong(way, rules.At(high) - begin)
                || along(high) < along(run.first) - 0.01f || along(low) > along(run.second) + 0.01f) {
                ++i;
                continue;
            }
            run = { std::min(run.first, low, isBefore), std::max(run.second, high, isBefore) };
            runs.erase(runs.begin() + std::ptrdiff_t(i));
            i = 0;
        }
        runs.push_back(run);
    }
    std::vector<Dots> named;
    for (const auto& [from, to] : runs)
        named.push_back({ NameOf(from), NameOf(to) });
    return named;
}

// ---- What is on the board ----

Game23Editor::Dot Game23Editor::Adsorbent(Vec2 at) const
{
    HOTFIX(at);
    return NameOf(board->Adsorbent(board->object->ToOwn(at).Flat()));
}

Ref<Object> Game23Editor::GetCheckerGrid(const Dot& dot) const
{
    HOTFIX(dot);
    const int place = board->Rules().Find(dot);
    // The board's objects are found by number: cells by place, points by star, lines by their
    // index among the joins. Its lists must therefore keep the order of the rules.
    return place == Game23Controller::none ? nullptr : board->cells.at(size_t(place));
}

Ref<Object> Game23Editor::GetCheckerPoint(const Dot& dot) const
{
    HOTFIX(dot);
    const int star = Find(Figure(), dot);
    return star == Game23Figure::none ? nullptr : board->points.at(size_t(star));
}

Ref<Object> Game23Editor::GetLine(const Dot& one, const Dot& two) const
{
    HOTFIX(one, two);
    // Joins hold the lower star first, so the order of the two names does not matter. A dot
    // without a star gives -1, which no line contains.
    const std::pair<int, int> stars = std::minmax({ Find(Figure(), one), Find(Figure(), two) });
    const auto line = std::ranges::find(Figure().joins, stars);
    return line == Figure().joins.end() ? nullptr : board->lines.at(size_t(line - Figure().joins.begin()));
}
