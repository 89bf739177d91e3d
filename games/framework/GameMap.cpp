/*
 * Reads the sizes of a game's board from its table and scales them so that the board and its
 * margins fill the canvas width. ReadModel does this both for a running game and for the table
 * checks, so a row that a game could not read fails its check as well. A game picks a size by its
 * place and hands it to its grid.
 */
#include "games/framework/GameMap.h"
#include "framework/EternalAppObject.h"
#include "games/framework/SingleGameManager.h"
#include "stage/Log.h"
#include <algorithm>
#include <fmt/format.h>

Json MapSizeTable(int gameId)
{
    const std::string name = fmt::format("Game{}MapSizeConfig", gameId);
    if (std::optional<Json> table = SingleGameManager::GetGameJsonDataByGameId(name, std::to_string(gameId)))
        return *std::move(table);
    throw std::runtime_error("There is no table " + name);
}

float MapNumber(const Json& row, std::string_view column)
{
    // NAN as the fallback tells a cell without a number from one that holds 0.
    const float number = row.TryGetFloat(column, NAN);
    if (std::isnan(number))
        throw std::runtime_error(fmt::format("A size of the board has no number in {}: {}", column, row.Write()));
    return number;
}

static GameMapModel ReadModel(const Json& row, float canvasWidth)
{
    GameMapModel model {
        .id = int(MapNumber(row, "Id")),
        .mapRow = int(MapNumber(row, "MapRow")),
        .mapColumn = int(MapNumber(row, "MapColumn")),
        .cellSizeWidth = MapNumber(row, "CellSizeWidth"),
        .cellSizeHeight = MapNumber(row, "CellSizeHeight"),
        .cellShadowSizeWidth = row.TryGetFloat("cellShadowSizeWidth", 0),
        .cellShadowSizeHeight = row.TryGetFloat("cellShadowSizeHeight", 0),
        .cellSpacingWidth = MapNumber(row, "CellSpacingWidth"),
        .cellSpacingHeight = MapNumber(row, "CellSpacingHeight"),
        .repairSpace = int(MapNumber(row, "RepairSpace")),
        .screenSpace = int(MapNumber(row, "ScreenSpace")),
    };
    // Between n cells lie n - 1 gaps, and the repair space counts at both ends. Four cells of 100
    // with a spacing of 10 and a repair space of 30 take 400 + 30 + 60 = 490.
    const auto along = [&](int cells, float size, float spacing) {
        return size * float(cells) + spacing * float(cells - 1) + 2 * float(model.repairSpace);
    };
    const Vec2 unscaled { along(model.mapColumn, model.cellSizeWidth, model.cellSpacingWidth),
        along(model.mapRow, model.cellSizeHeight, model.cellSpacingHeight) };
    // The width alone sets the factor, and the height follows in proportion. For 490 on a canvas
    // of 1080 with a screen space of 50 it is 980 / 490 = 2, so cells of 100 become 200.
    const float factor = (canvasWidth - 2 * float(model.screenSpace)) / unscaled.x;
    model.mapSize = unscaled * factor;
    for (float* size : { &model.cellSizeWidth, &model.cellSizeHeight, &model.cellShadowSizeWidth,
             &model.cellShadowSizeHeight, &model.cellSpacingWidth, &model.cellSpacingHeight })
        *size *= factor;
    return model;
}

std::vector<Table::Column> GameMap::Columns()
{
    std::vector<Table::Column> columns;
    // The two shadow sizes are not listed, because ReadModel takes 0 where they are missing.
    for (const char* name : { "Id", "MapRow", "MapColumn", "CellSizeWidth", "CellSizeHeight", "CellSpacingWidth",
             "CellSpacingHeight", "RepairSpace", "ScreenSpace" })
        columns.push_back({ name, Table::Number });
    return columns;
}

static constexpr float usualWidth = 1080; // of a canvas

void GameMap::Check(const TableCheck& check)
{
    // Each row has its own try: a mistake is told with the row's index, and the rows after it are
    // still checked.
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        try {
            const GameMapModel size = ReadModel(check.rows[i], usualWidth);
            WantBetween("MapRow", size.mapRow, 1, 20);
            WantBetween("MapColumn", size.mapColumn, 1, 20);
            constexpr float least = 20;
            // Compares the cells as scaled for the usual width, not as the table has them.
            Want(std::min(size.cellSizeWidth, size.cellSizeHeight) >= least, "nobody could see its cells");
        } catch (const std::exception& mistake) {
            check.complain(i, mistake.what());
        }
    }
}

GameMapModel GameMap::SizeIn(const TableCheck& check, int index)
{
    // Keeps "Game" and the digits behind it: a name that begins with Game12_ leads to
    // Game12MapSizeConfig.
    const size_t end = check.name.find_first_not_of("0123456789", std::string_view("Game").size());
    const std::string table = std::string(check.name.substr(0, end)) + "MapSizeConfig";
    const GameMap map(check.Beside(table), usualWidth);
    // Has to come before GetTargetMapData, which would take the nearest size instead of refusing a
    // wrong index.
    WantBetween("its place in " + table, index, 1, double(map.gameMapModels.size()));
    return map.GetTargetMapData(index);
}

// The canvas width is read once, here; sizes already made don't follow a later change of it.
GameMap::GameMap(int gameId)
    : GameMap(MapSizeTable(gameId), *EternalAppObject::canvasWidth)
{
}

GameMap::GameMap(const Json& table, float canvasWidth)
{
    for (const Json& row : table.Rows())
        gameMapModels.push_back(ReadModel(row, canvasWidth));
}

GameMapModel GameMap::GetTargetMapData(int index) const
{
    HOTFIX(index);
    // Of three sizes, index 5 gives the third and index 0 the first. The inner max keeps the upper
    // bound from falling below the lower one, which clamp forbids; for an empty table at() then
    // throws.
    const int nearest = std::clamp(index, 1, std::max(int(gameMapModels.size()), 1));
    if (nearest != index)
        WriteLog(LogKind::Error, fmt::format("there is no size {} of the board", index));
    return gameMapModels.at(size_t(nearest) - 1);
}

void GameMap::SetGridLayoutGroupData(const GameMapModel& model, Ref<Grid> grid)
{
    HOTFIX_STATIC(model, grid);
    const float space = float(model.repairSpace);
    grid->cell = { model.cellSizeWidth, model.cellSizeHeight };
    grid->spacing = { model.cellSpacingWidth, model.cellSpacingHeight };
    grid->padding = { space, space, space, space };
    grid->columns = model.mapColumn;
    grid->rows = 0;
}
