#pragma once
#include "content/Table.h"
#include "stage/Fields.h"
#include "stage/Layout.h"
#include "stage/Script.h"

// One size of a game's board. Sizes are those on this screen; the two spaces stay as the table has them.
struct GameMapModel {
    FIELDS(id, mapRow, mapColumn, cellSizeWidth, cellSizeHeight, cellShadowSizeWidth, cellShadowSizeHeight,
        cellSpacingWidth, cellSpacingHeight, repairSpace, screenSpace, mapSize)
    int id = 0, mapRow = 0, mapColumn = 0;
    float cellSizeWidth = 0, cellSizeHeight = 0, cellShadowSizeWidth = 0, cellShadowSizeHeight = 0;
    float cellSpacingWidth = 0, cellSpacingHeight = 0;
    int repairSpace = 30; // around the cells
    int screenSpace = 50; // to each edge of the screen
    Vec2 mapSize;         // of the whole board
};

// The sizes of a game's board, from its table Game<N>MapSizeConfig. Each is as wide as the screen allows.
//
//     static const Table sizes { "Game7MapSizeConfig", GameMap::Columns(), GameMap::Check };
//     const GameMap map(gameId);
//     map.SetGridLayoutGroupData(map.GetTargetMapData(1), board);
class GameMap {
public:
    FIELDS(gameMapModels)
    METHODS(GetTargetMapData, SetGridLayoutGroupData)
    explicit GameMap(int gameId);
    GameMap(const Json& table, float canvasWidth);

    GameMapModel GetTargetMapData(int index) const; // by its place in the table, from 1 on, or the nearest one
    static void SetGridLayoutGroupData(const GameMapModel& model, Ref<Grid> grid);

    static std::vector<Table::Column> Columns();
    static void Check(const TableCheck& check);
    // For the check of a game's rounds: the size at this place of its table. Throws when there is none.
    static GameMapModel SizeIn(const TableCheck& check, int index);

    std::vector<GameMapModel> gameMapModels;
};

// For tables of boards: they throw when there is no such table, or a cell holds no number.
Json MapSizeTable(int gameId);
float MapNumber(const Json& row, std::string_view column);
