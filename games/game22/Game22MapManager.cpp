/*
 * Runs the board on the screen. A map from the tables becomes one item for each cell, and touches
 * become a path in Controller, which ShowPath draws. ShowMap leaves the board at rest, and touches
 * change the path only after SetIsPlaying(true). When the path reaches the end, play stops before
 * onComplete is called. The path stays in Controller, where ShowRight and ShowWrong read it to
 * show how it came out.
 */
#include "games/game22/Game22MapManager.h"
#include "framework/AudioManager.h"
#include "framework/RuntimeTool.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "games/framework/GameMap.h"
#include "games/framework/MapFlip.h"
#include "games/framework/SingleGameManager.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "utils/Linq.h"

COMPONENT(Game22MapManager, Component)

static const Table sizes { "Game22MapSizeConfig", GameMap::Columns(), GameMap::Check };
// The code below relies on these rules: each cell has a code, StartItem finds a start, and a path
// has one end to reach. Numbers beyond the last cell are allowed.
static void CheckMap(const Game22Map& map, const TableCheck& check)
{
    const GameMapModel size = GameMap::SizeIn(check, map.mapConfigId);
    Want(std::ssize(map.mapData) >= size.mapRow * size.mapColumn, "MapData wants a number for each cell");
    for (const int end : { Game22Controller::Start, Game22Controller::End })
        Want(std::ranges::count(map.mapData, end) == 1, "MapData has one start and one end");
}
static const Table maps { "Game22MapDataConfig", ColumnsOf<Game22Map>(), CheckEach<Game22Map, CheckMap> };

void Game22MapManager::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&Game22MapManager::OnPress>(this);
    touch->onDrag.Add<&Game22MapManager::OnDrag>(this);
    touch->onRelease.Add<&Game22MapManager::OnRelease>(this);
}

// ---- The board ----

std::vector<std::vector<int>> Game22MapManager::Boards(const Json& table, int mapConfigId, int bombNum)
{
    std::vector<std::vector<int>> boards;
    for (const Game22Map& map : RowsOf<Game22Map>(table))
        if (map.mapConfigId == mapConfigId && map.bombsNum == bombNum)
            boards.push_back(map.mapData);
    return boards;
}

void Game22MapManager::RefreshMapData(int mapConfigId, int bombNum)
{
    HOTFIX(mapConfigId, bombNum);
    const Json table = *SingleGameManager::GetGameJsonDataByGameId("Game22MapDataConfig", "22");
    std::vector<std::vector<int>> boards = Boards(table, mapConfigId, bombNum);
    // The board just played is left out so that another one follows, but only where there is a
    // choice: a single fitting board comes again.
    if (boards.size() > 1)
        std::erase(boards, Controller.mapData);
    Want(!boards.empty(), "MapData Error!!");
    ShowMap(mapConfigId, Linq::Random(boards));
}

void Game22MapManager::ShowMap(int mapConfigId, std::vector<int> mapData)
{
    HOTFIX(mapConfigId, mapData);
    constexpr float width = 1080; // Tablets have room for the same board.
    const GameMap map(MapSizeTable(22), width);
    const GameMapModel& gmm = map.GetTargetMapData(mapConfigId);
    GameMap::SetGridLayoutGroupData(gmm, gridGroup);
    object->SetSize(gmm.mapSize);
    // The turns of the last board are taken back before the new cells are laid out.
    object->SetAngles({});
    for (const Ref<Game22Item>& item : nowItems)
        item->object->Destroy();
    nowItems.clear();
    for (int i = 0; i < gmm.mapRow * gmm.mapColumn; ++i) {
        const Ref<Object> made = game7ItemTemplate->object->Copy(gridGroup->object);
        made->SetActive(true);
        nowItems.push_back(made->Find<Game22Item>());
    }
    // The grid is laid out at once, because CellAt and ShowPath go by the positions of the items.
    Layout::Now(gridGroup->object);
    // SetMap also drops the old path, so ShowPath below finds it empty: all tiles become normal,
    // the dots go, and the head is hidden because isPlaying is false.
    Controller.SetMap(gmm.mapColumn, std::move(mapData));
    isPlaying = false;
    ShowPath();
}

void Game22MapManager::ShowBombs()
{
    HOTFIX();
    AudioManager::Instance()->PlayBeside("Flip");
    for (int cell = 0; cell < std::ssize(nowItems); ++cell)
        if (Controller.Is(cell, Game22Controller::Bomb))
            FlipItem(cell, true);
}

void Game22MapManager::HideBombs()
{
    HOTFIX();
    AudioManager::Instance()->PlayBeside("Game_Back");
    // More cells turn here than in ShowBombs: the start and the end turn too, and FlipItem sets
    // their marks.
    for (int cell = 0; cell < std::ssize(nowItems); ++cell)
        if (!Controller.Is(cell, Game22Controller::Empty))
            FlipItem(cell, false);
}

void Game22MapManager::FlipItem(int cell, bool toBomb)
{
    HOTFIX(cell, toBomb);
    FlipCard(nowItems.at(cell), [this, cell, toBomb, item = nowItems[cell]] {
        // Towards the bombs the marks stay as they are. On the way back the bomb is hidden and
        // both marks are set anew from the cell's code.
        item->SetBomb(toBomb && Controller.Is(cell, Game22Controller::Bomb));
        if (toBomb)
            return;
        item->target->SetActive(Controller.Is(cell, Game22Controller::Start));
        item->End->SetActive(Controller.Is(cell, Game22Controller::End));
    });
}

void Game22MapManager::SetIsPlaying(bool value)
{
    HOTFIX(value);
    if (isPlaying == value)
        return; // What is seen stays, such as a woken bomb.
    isPlaying = value;
    // A finger that is still down loses its hold here, so it has to press the start again before
    // it can draw.
    finger = none;
    ShowPath();
}

// ---- The path ----

void Game22MapManager::Draw(std::vector<int> path)
{
    HOTFIX(path);
    // The whole path is checked before it is stored, so a bad one changes nothing. Whether its
    // cells are neighbours is left to the caller.
    if (std::ranges::any_of(path, [this](int cell) { return cell < 0 || cell >= std::ssize(nowItems); }))
        throw std::invalid_argument("the path leaves the board");
    Controller.selectItems = std::move(path);
    ShowPath();
}

// Draws tiles, dots and head afresh from Controller.selectItems, so it has to be called after each
// change to the path. Nothing of the earlier drawing is kept.
void Game22MapManager::ShowPath()
{
    const std::vector<int>& path = Controller.selectItems;
    for (int cell = 0; cell < std::ssize(nowItems); ++cell)
        if (std::ranges::find(path, cell) != path.end())
            nowItems[cell]->SetSelectStatu();
        else
            nowItems[cell]->SetNormalStatu();

    UIUtils::DestroyChildren(dots);
    const auto at = [this](int cell) { return nowItems[cell]->object->LocalAt().Flat(); };
    constexpr int parts = 4; // from the middle of a cell to that of the next one
    for (size_t i = 1; i < path.size(); ++i) {
        const Vec2 from = at(path[i - 1]), way = at(path[i]) - from;
        // With cells 100 apart, a step has dots at 25, 50, 75 and 100. The first step begins at 50
        // and the one into the end stops at 50, so a path from the start straight into the end has
        // a single dot.
        const int first = i == 1 ? 2 : 1, last = Controller.Is(path[i], Game22Controller::End) ? 2 : parts;
        for (int part = first; part <= last; ++part) // not over the marks
            AddDot(from + way * (float(part) / parts));
    }

    head->SetActive(isPlaying);
    // With no path yet, the head waits on the start.
    if (isPlaying)
        head->SetLocalAt(path.empty() ? StartItem()->LocalAt() : nowItems[path.back()]->object->LocalAt());
}

Ref<Object> Game22MapManager::StartItem() const
{
    HOTFIX();
    const auto start = std::ranges::find(Controller.mapData, int(Game22Controller::Start));
    return nowItems.at(start - Controller.mapData.begin())->object;
}

void Game22MapManager::AddDot(Vec2 at)
{
    constexpr float drawnFor = 200;
    const Ref<Object> dot = dotTemplate->Copy(dots);
    // The dot shrinks with the cells: where they are 150 wide, its scale is 0.75.
    dot->SetScale(gridGroup->cell.x / drawnFor);
    dot->SetLocalAt({ at.x, at.y, 0 });
    dot->SetActive(true);
}

// ---- The finger ----

int Game22MapManager::CellAt(Vec2 canvas, float reach) const
{
    // The touch is brought onto the plane of the grid, so a turned board needs no case of its own.
    // Reach is a part of the step from cell to cell: with a step of 200, 0.5 takes in 100 to each
    // side. Only step.x is used, so cells count as square.
    const Vec2 at = gridGroup->object->OnPlane(canvas), step = gridGroup->cell + gridGroup->spacing;
    for (int cell = 0; cell < std::ssize(nowItems); ++cell) {
        const Vec2 away = nowItems[cell]->object->LocalAt().Flat() - at;
        if (std::max(std::abs(away.x), std::abs(away.y)) < reach * step.x)
            return cell;
    }
    return none;
}

void Game22MapManager::OnPress(const TouchEvent& touch)
{
    HOTFIX(touch);
    const int cell = CellAt(touch.at, 0.5f);
    // The order matters. Press looks the cell up in the map, so none has to be ruled out before
    // it. It also begins the path anew, so it must not run while another finger is drawing.
    if (!isPlaying || finger != none || cell == none || !Controller.Press(cell))
        return;
    finger = touch.finger;
    AudioManager::PlayCommon("GameClick");
    ShowPath();
    onChanged();
}

void Game22MapManager::OnDrag(const TouchEvent& touch)
{
    if (touch.finger != finger)
        return;
    // With a step of 200 a drag has to come within 84 of the middle, where a press may be up to
    // 100 away.
    if (const int cell = CellAt(touch.at, 0.42f); cell != none) // not one whose corner is only brushed
        Enter(cell);
}

void Game22MapManager::Enter(int cell)
{
    HOTFIX(cell);
    // Controller.Enter answers false for the cell the path is already on and for one that is no
    // neighbour, so a resting finger causes no redraw.
    if (!isPlaying || !Controller.Enter(cell))
        return;
    ShowPath();
    onChanged();
    if (!Controller.IsComplete())
        return;
    // Play stops first, so onComplete finds the board at rest and may start something new. This
    // hides the head but keeps the path.
    SetIsPlaying(false);
    onComplete();
}

void Game22MapManager::OnRelease(const TouchEvent& touch)
{
    HOTFIX(touch);
    // After a finished path isPlaying is false, so lifting the finger does not wipe what ShowRight
    // and ShowWrong need. Lifted earlier, the path is lost.
    if (!isPlaying || touch.finger != finger)
        return;
    finger = none;
    Draw({});
    onChanged();
}

// ---- How it came out ----

// Cell by cell it lights up, past the bombs that sleep on, and the flower opens.
float Game22MapManager::ShowRight()
{
    HOTFIX();
    constexpr float apart = 0.08f, rest = 0.6f;
    const std::vector<int>& path = Controller.selectItems;
    // Without a path there is no last cell to open, and back() on an empty list is undefined.
    if (path.empty())
        return 0;
    for (int cell = 0; cell < std::ssize(nowItems); ++cell)
        nowItems[cell]->SetBomb(Controller.Is(cell, Game22Controller::Bomb));
    // Each call takes its cell by value, because it runs later, when the loop is over and the path
    // may have changed.
    for (size_t i = 0; i < path.size(); ++i)
        After(apart * float(i), [this, cell = path[i]] {
            nowItems[cell]->OnShank();
            for (int other = 0; other < std::ssize(nowItems); ++other) // Phew! They stir in their sleep.
                if (Controller.Is(other, Game22Controller::Bomb) && Controller.IsNeighbour(cell, other))
                    nowItems[other]->Stir();
        });
    // Five cells light up at 0 to 0.32, the flower opens at 0.4, and the answer is 1.0, the time
    // until all of it has been seen.
    const float arrives = apart * float(path.size());
    After(arrives, [this, flower = nowItems[path.back()]] {
        flower->SetResultWrong();
        ShowSign(Answer::Right, flower->object);
        AudioManager::Instance()->PlayBeside("Shining");
        RuntimeTool::ShakeScreen(false, true, false);
    });
    return arrives + rest;
}

float Game22MapManager::ShowWrong()
{
    HOTFIX();
    for (int cell = 0; cell < std::ssize(nowItems); ++cell) {
        const Ref<Game22Item> item = nowItems[cell];
        item->SetBomb(Controller.Is(cell, Game22Controller::Bomb));
        // All bombs are uncovered, but only those on the path wake and get a sign; there may be
        // several.
        if (!Controller.Is(cell, Game22Controller::Bomb)
            || std::ranges::find(Controller.selectItems, cell) == Controller.selectItems.end())
            continue;
        item->SetWrongStatu();
        // A dot is only ever switched off here. Asking IsActive first keeps those hidden that an
        // earlier bomb on the path has already put away.
        for (const Ref<Object>& dot : dots->Children()) // They would cover its face.
            dot->SetActive(dot->IsActive() && CellAt(dot->WorldAt().Flat(), 0.45f) != cell);
        ShowSign(Answer::Wrong, item->object);
    }
    // The time does not depend on the path, since everything is shown at once.
    return 1.6f;
}
