#pragma once
#include "content/Table.h"
#include "stage/Fields.h"
#include "stage/Layout.h"
#include "utils/Json.h"

namespace Games::GameCommon {

// The sizes of a game's board, from its table Game<N>MapSizeConfig. Each fits into a part of the screen's width and of
// its height (GameMap goes by the width alone).
class Map : public Thing {
public:
    STATE(mapSizeConfig)
    struct MapModel { // in the world
        FIELDS(RowCount, ColumnCount, CellWidth, CellHeight, SpacingWidth, SpacingHeight, Padding, Margin,
            PreferredSize, MapWidthRatio, MapHeightRatio)
        int RowCount = 0, ColumnCount = 0;
        float CellWidth = 0, CellHeight = 0, SpacingWidth = 0, SpacingHeight = 0;
        int Padding = 0;  // around the cells
        float Margin = 0; // around the board
        Vec2 PreferredSize;
        float MapWidthRatio = 1, MapHeightRatio = 1; // how much of the screen the board may take
    };

    Map(); // of the game that is played
    explicit Map(Json table);

    MapModel Get(int id) const;                  // throws unless exactly one row has this ID
    static std::vector<Table::Column> Columns(); // for the table's reader, as GameMap has them
    static void SetLayout(Ref<Grid> grid, const MapModel& model);
    static void SetSize(Ref<Grid> grid, const MapModel& model);

private:
    Json mapSizeConfig;
};
}
