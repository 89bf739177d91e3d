#include "games/game19/Game19Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include <algorithm>
#include <set>
#include <utility>

using enum Game19Forward;

static void CheckMaps(const TableCheck& check)
{
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        Game19Controller controller;
        controller.LoadRound(check.rows[i]);
        if (!controller.IsSound())
            check.complain(i, "a train cannot get to each house, or ends in the grass");
    }
}
static const Table maps { "Game19MapDateConfig",
    { { "MapID" }, { "StartMap" }, { "TrackMap" }, { "SwitchMap" }, { "TargetMap" }, { "EnvMap" } }, CheckMaps };

// ---- The map ----

int Game19Controller::CellOf(const Json& entry) const // "2-5": row 2, column 5
{
    const std::string dim = entry["Dim"].Text();
    const int row = std::stoi(dim), column = std::stoi(dim.substr(dim.find('-') + 1));
    return row >= 0 && row < rows && column >= 0 && column < columns ? row * columns + column : none;
}

static Game19Forward ForwardOf(const Json& entry)
{
    const std::string text = entry.TryGetString("Forward", "");
    const int number = text.empty() ? 0 : std::stoi(text);
    WantBetween("Forward", number, int(NONE), int(RIGHT));
    return Game19Forward(number);
}

void Game19Controller::LoadRound(const Json& map)
{
    HOTFIX(map);
    const std::vector<Game19Grid> before = std::exchange(grids, std::vector<Game19Grid>(size_t(rows * columns)));
    constexpr std::pair<const char*, Game19Type> layers[] = { { "StartMap", Game19Type::STARTPOINT },
        { "TrackMap", Game19Type::TRACK }, { "SwitchMap", Game19Type::SWITCH }, { "TargetMap", Game19Type::TARGET },
        { "EnvMap", Game19Type::ENV } };
    for (const auto& [layer, type] : layers) {
        if (map[layer].IsNull()) // It stays as it was.
            for (size_t cell = 0; cell < std::min(before.size(), grids.size()); ++cell)
                if (before[cell].type == type)
                    grids[cell] = before[cell];
        for (const Json& entry : map[layer].Rows()) {
            const int cell = entry.IsNull() ? none : CellOf(entry);
            if (cell == none)
                continue;
            Game19Grid& grid = grids.at(cell);
            grid.type = type;
            if (type == Game19Type::SWITCH) {
                const Json& states = entry["ForwardDic"];
                std::vector<Game19Forward> rails(states.Count());
                for (const Json& state : states.Rows())
                    rails.at(std::stoi(state["ForwardID"].Text())) = ForwardOf(state);
                for (const Game19Forward rail : rails) // Places may be empty, and rails stand there twice.
                    if (rail != NONE && std::ranges::count(grid.SwitchStateArray, rail) == 0)
                        grid.SwitchStateArray.push_back(rail);
                RepSwitchState(cell);
            } else {
                const bool isAsDrawn = type == Game19Type::ENV && entry.TryGetString("Forward", "").empty();
                grid.forward = isAsDrawn ? UP : ForwardOf(entry);
                grid.TargetID = entry.TryGetString("TargetID", "");
            }
        }
    }
}

std::vector<int> Game19Controller::GetUse(Game19Type type) const
{
    HOTFIX(type);
    std::vector<int> cells;
    for (int cell = 0; cell < std::ssize(grids); ++cell)
        if (grids[cell].type == type)
            cells.push_back(cell);
    return cells;
}

void Game19Controller::RepSwitchState(int cell)
{
    HOTFIX(cell);
    Game19Grid& grid = grids.at(cell);
    const std::vector<Game19Forward>& rails = grid.SwitchStateArray;
    const auto now = std::ranges::find(rails, grid.forward);
    if (!rails.empty())
        grid.forward = now == rails.end() || now + 1 == rails.end() ? rails.front() : now[1];
}

int Game19Controller::Rails(int cell) const
{
    std::set<Game19Forward> rails(grids.at(cell).SwitchStateArray.begin(), grids[cell].SwitchStateArray.end());
    rails.erase(NONE);
    return int(rails.size());
}

// ---- Trains ----

static Game19Forward Opposite(Game19Forward way)
{
    return way == UP ? DOWN : way == DOWN ? UP : way == LEFT ? RIGHT : LEFT;
}

// How a train leaves a rail; NONE: It came from a side that the rail does not join.
static Game19Forward Through(Game19Forward rail, Game19Forward going)
{
    constexpr std::pair<Game19Forward, Game19Forward> ends[] = { {}, { LEFT, RIGHT }, { UP, DOWN }, { LEFT, UP },
        { LEFT, DOWN }, { RIGHT, UP }, { RIGHT, DOWN } };
    if (rail == NONE || rail >= UP || going < UP)
        return going;
    const auto [one, other] = ends[size_t(rail)];
    const Game19Forward from = Opposite(going);
    return from == one ? other : from == other ? one : NONE;
}

std::pair<int, int> Game19Controller::Dim(int cell) const
{
    Want(columns > 0, "no columns");
    return { cell / columns, cell % columns };
}

int Game19Controller::Neighbor(int cell, Game19Forward to) const
{
    auto [row, column] = Dim(cell);
    row += (to == DOWN) - (to == UP), column += (to == RIGHT) - (to == LEFT);
    const bool isThere = row >= 0 && row < rows && column >= 0 && column < columns;
    return isThere ? row * columns + column : none;
}

Game19Forward Game19Controller::OutOf(int cell, Game19Forward going) const
{
    HOTFIX(cell, going);
    return Through(grids.at(cell).forward, going);
}

bool Game19Controller::Run(Game19Actor& actor, float cells) const
{
    constexpr float middle = 0.5f;
    while (actor.way < middle || actor.out != NONE) {
        const Game19Grid& grid = grids.at(actor.cell);
        const float goal = actor.way < middle ? middle : 1;
        if (actor.way < middle) // A switch may still be turned.
            actor.out = OutOf(actor.cell, actor.forward);
        if (actor.way + cells < goal) {
            actor.way += cells;
            return false;
        }
        cells -= goal - actor.way;
        actor.way = goal;
        if (goal == middle) {
            if (grid.type == Game19Type::TARGET)
                return true;
            continue;
        }
        const int next = Neighbor(actor.cell, actor.out);
        if (next == none || grids[next].type == Game19Type::NONE) // The rails end here.
            break;
        actor = { .home = actor.home, .cell = next, .forward = actor.out, .out = actor.out, .way = 0 };
    }
    return false;
}

// ---- Where they can get ----

int Game19Controller::HouseAhead(int gate) const
{
    HOTFIX(gate);
    const Game19Forward out = grids.at(gate).forward;
    Game19Actor actor { .cell = gate, .forward = out, .out = out };
    return Run(actor, rows * columns) ? actor.cell : none;
}

void Game19Controller::Explore(int cell, Game19Forward going, int distance, Way& way, const End& end) const
{
    const Game19Grid* grid = cell == none ? nullptr : &grids.at(cell);
    if (grid && grid->type == Game19Type::TARGET)
        return end(cell, way);
    if (!grid || going == NONE || grid->type == Game19Type::NONE || distance > rows * columns)
        return end(none, way);
    const auto goOn = [&](Game19Forward rail) {
        const Game19Forward out = Through(rail, going);
        Explore(out == NONE ? none : Neighbor(cell, out), out, distance + 1, way, end);
    };
    if (grid->type != Game19Type::SWITCH)
        return goOn(grid->forward);
    for (const Game19Forward state : grid->SwitchStateArray) {
        way.push_back({ cell, state, distance });
        goOn(state);
        way.pop_back();
    }
}

int Game19Controller::Taps(int cell, const std::vector<Game19Actor>& actors) const
{
    Fork nearest { none, NONE, rows * columns };
    for (const Game19Actor& actor : actors) {
        const bool isDecided = actor.way >= 0.5f;
        Way way;
        Explore(isDecided ? Neighbor(actor.cell, actor.out) : actor.cell, isDecided ? actor.out : actor.forward,
            isDecided, way, [&](int house, const Way& forks) {
                const auto fork = std::ranges::find(forks, cell, &Fork::cell);
                if (house == actor.home && fork != forks.end() && fork->distance < nearest.distance)
                    nearest = *fork;
            });
    }
    if (nearest.cell == none)
        return none;
    Game19Controller copy = *this;
    int taps = 0;
    for (; copy.grids[cell].forward != nearest.state; ++taps)
        copy.RepSwitchState(cell);
    return taps;
}

bool Game19Controller::IsSound() const
{
    HOTFIX();
    const std::vector<int> houses = GetUse(Game19Type::TARGET), gates = GetUse(Game19Type::STARTPOINT);
    bool isSound = !houses.empty() && !gates.empty();
    for (const int gate : gates) {
        std::vector<int> reached;
        Way way;
        Explore(gate, grids[gate].forward, 0, way, [&](int house, const Way&) { reached.push_back(house); });
        isSound = isSound && !std::ranges::count(reached, none)
            && std::ranges::all_of(houses, [&](int house) { return std::ranges::count(reached, house) > 0; });
    }
    return isSound;
}
