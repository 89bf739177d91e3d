#include "games/game16/Game16Controller.h"
#include "games/framework/GameMap.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include "utils/MathUtils.h"
#include <fmt/format.h>

COMPONENT(Game16Controller, Component)

using enum Game16Direction;

void Game16Controller::LoadRoundScene()
{
    HOTFIX();
    Start(Generate());
}

void Game16Controller::RoundStart()
{
    HOTFIX();
    Start(Open());
}

Routine Game16Controller::Generate()
{
    GenerateOver = false;
    SetLayoutAndInitValues();
    GenerateTiles();
    WAIT(EndOfFrame()); // Now the tiles have their places.
    GeneratePorts();
    SetShootPoint();
    while (!TryGeneratePaths())
        WAIT(NextFrame());
    GenerateOver = true;
}

Routine Game16Controller::Open()
{
    WAIT(When([this] { return GenerateOver; }));
    for (const Ref<Game16Port>& port : Ports)
        port->Clickable = true;
}

// ---- Tiles and ports ----

void Game16Controller::SetLayoutAndInitValues()
{
    HOTFIX();
    const GameMap map(16);
    const GameMapModel& size = map.GetTargetMapData(MapConfigId);
    GameMap::SetGridLayoutGroupData(size, tileContainerGrid);
    tileContainerGrid->object->SetSize(size.mapSize);
    RowCount = size.mapRow;
    ColumnCount = size.mapColumn;
}

void Game16Controller::GenerateTiles()
{
    HOTFIX();
    for (const Ref<Game16Tile>& old : std::exchange(Tiles, {}))
        old->object->Destroy();
    for (int row = 0; row < RowCount; ++row)
        for (int column = 0; column < ColumnCount; ++column) {
            const Ref<Object> made = tileTemplate->Copy(tileContainerGrid->object);
            made->name = fmt::format("Tile {} {}", row, column);
            made->SetActive(true);
            const Ref<Game16Tile> tile = made->Find<Game16Tile>();
            tile->Controller = this;
            tile->RowIndex = row;
            tile->ColumnIndex = column;
            Tiles.push_back(tile);
        }
}

void Game16Controller::GeneratePorts()
{
    HOTFIX();
    for (const Ref<Game16Port>& old : std::exchange(Ports, {}))
        old->object->Destroy();
    const auto add = [this](int nameRow, int nameColumn, int row, int column, Game16Direction direction) {
        const Ref<Object> made = portTemplate->Copy(portContainer);
        made->name = fmt::format("Port {} {}", nameRow, nameColumn);
        made->SetActive(true);
        const Ref<Game16Port> port = made->Find<Game16Port>();
        port->Controller = this;
        port->RowIndex = row;
        port->ColumnIndex = column;
        port->AdjacentTile = Tiles[nameRow * ColumnCount + nameColumn];
        port->SetDirection(direction);
        Ports.push_back(port);
    };
    for (int i = 0; i < ColumnCount; ++i)
        add(0, i, -1, i, Down);
    for (int i = 0; i < RowCount; ++i)
        add(i, 0, i, -1, Right);
    for (int i = 0; i < ColumnCount; ++i)
        add(RowCount - 1, i, RowCount, i, Up);
    for (int i = 0; i < RowCount; ++i)
        add(i, ColumnCount - 1, i, ColumnCount, Left);
}

void Game16Controller::SetShootPoint()
{
    HOTFIX();
    if (ShootPoint)
        ShootPoint->IsShootPoint = false;
    ShootPoint = Linq::Random(Ports);
    ShootPoint->IsShootPoint = true;
}

// ---- The way of the ball ----

bool Game16Controller::TryGeneratePaths()
{
    HOTFIX();
    ResetTiles();
    Run leg = ValidString(ShootPoint, true);
    Game16Direction direction = ShootPoint->Direction;
    for (int left = EjectionTimes;; --left) {
        const Ref<Game16Tile> bar = Linq::Random(leg);
        const Way out = BounceOutDirection(bar, direction, true);
        if (out.count == 0)
            return false;
        direction = out.direction;
        leg = ValidString(bar, direction, true);
        if (left <= 1)
            break;
    }
    if (leg.back()->Type == Game16TileType::Ejector)
        return false;
    SetEndPoint(*leg.back());
    return TryPlaceJammingEjectors();
}

void Game16Controller::ResetTiles()
{
    HOTFIX();
    for (const Ref<Game16Tile>& tile : Tiles) {
        tile->Type = Game16TileType::Normal;
        tile->Direction = Up;
        tile->SetEjectorDirection(Game16EjectorDirection::UpperLeft);
    }
}

void Game16Controller::SetEndPoint(const Game16Tile& end)
{
    int count = 0;
    for (const Ref<Game16Port>& port : Ports) {
        port->IsEndPoint =
            &*port->AdjacentTile == &end && port->Direction == Game16DirectionExtension::Reversed(end.Direction);
        count += port->IsEndPoint;
    }
    if (count != 1)
        throw std::logic_error("有且只能有1个答案！");
}

bool Game16Controller::TryPlaceJammingEjectors()
{
    constexpr unsigned most = 1001;
    Run free = Tiles;
    std::erase_if(free, [](const Ref<Game16Tile>& tile) { return tile->Type != Game16TileType::Normal; });
    if (std::ssize(free) < JammingEjection) {
        if (RetryTimesByOutOfJammingCount >= most)
            throw std::logic_error("超过重试次数！请检查逻辑！");
        ++RetryTimesByOutOfJammingCount;
        return false;
    }
    std::ranges::shuffle(free, Random());
    for (int i = 0; i < JammingEjection; ++i)
        free[i]->Type = Game16TileType::JammingEjector;
    return true;
}

Ref<Game16Tile> Game16Controller::Next(const Game16Tile& tile, Game16Direction towards) const
{
    const int row = tile.RowIndex + (towards == Down) - (towards == Up);
    const int column = tile.ColumnIndex + (towards == Right) - (towards == Left);
    const bool isInside = row >= 0 && row < RowCount && column >= 0 && column < ColumnCount;
    return isInside ? Tiles[row * ColumnCount + column] : nullptr;
}

Game16Controller::Run Game16Controller::ValidString(Ref<Game16Port> port, bool setMetToPath) const
{
    Run run;
    for (Ref<Game16Tile> tile = port->AdjacentTile; tile; tile = Next(*tile, port->Direction)) {
        run.push_back(tile);
        if (setMetToPath) {
            tile->Type = Game16TileType::Path;
            tile->Direction = port->Direction;
        }
    }
    return run;
}

Game16Controller::Run Game16Controller::ValidString(
    Ref<Game16Tile> tile, Game16Direction towards, bool setMetToPath) const
{
    Run run;
    while ((tile = Next(*tile, towards))) {
        run.push_back(tile);
        if (tile->Type == Game16TileType::Ejector)
            break;
        if (setMetToPath) {
            tile->Type = Game16TileType::Path;
            tile->Direction = towards;
        }
    }
    return run;
}

// A new bar sends the ball to where there is more room.
Game16Controller::Way Game16Controller::BounceOutDirection(
    Ref<Game16Tile> tile, Game16Direction bounceIn, bool setTileToEjector) const
{
    HOTFIX(tile, bounceIn, setTileToEjector);
    if (tile->Type == Game16TileType::Ejector)
        return BounceOutFromEjector(tile, bounceIn);
    if (setTileToEjector)
        tile->Type = Game16TileType::Ejector;
    const bool isAcross = bounceIn == Left || bounceIn == Right;
    const Game16Direction one = isAcross ? Up : Left, other = isAcross ? Down : Right;
    const int ones = int(ValidString(tile, one, false).size()), others = int(ValidString(tile, other, false).size());
    return ones > others || (ones == others && Util::MathUtils::FiftyFifty()) ? Way { one, ones }
                                                                              : Way { other, others };
}

Game16Controller::Way Game16Controller::BounceOutFromEjector(Ref<Game16Tile> ejector, Game16Direction bounceIn) const
{
    HOTFIX(ejector, bounceIn);
    if (ejector->Type != Game16TileType::Ejector)
        throw std::invalid_argument("传入的参数 ejector 不是弹板");
    const Game16Direction out = Game16DirectionExtension::BounceOut(ejector->GetEjectorDirection(), bounceIn);
    return { out, int(ValidString(ejector, out, false).size()) };
}
