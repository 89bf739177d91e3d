#include "games/framework/GameMap.h"
#include "games/framework/Map.h"
#include "games/framework/MapFlip.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

using Games::GameCommon::Map;

TEST(Maps, GameMapIsAsWideAsTheScreenAllows)
{
    const Json table = *Json::Parse(R"([{"Id": 5, "MapRow": 2, "MapColumn": 4, "CellSizeWidth": 200,
        "CellSizeHeight": 100, "cellShadowSizeWidth": "", "CellSpacingWidth": 20, "CellSpacingHeight": 20,
        "RepairSpace": 30, "ScreenSpace": 50}])");
    const GameMap map(table, 1080);
    const GameMapModel& model = map.GetTargetMapData(1);
    EXPECT_EQ(model.id, 5);
    EXPECT_NEAR(model.mapSize.x, 980, 0.01f);
    EXPECT_NEAR(model.mapSize.y, 280 * 980 / 920.f, 0.01f);
    EXPECT_NEAR(model.cellSizeWidth, 213.04f, 0.01f);
    EXPECT_EQ(model.repairSpace, 30);
    EXPECT_EQ(map.GetTargetMapData(7).id, 5) << "the nearest one";
    EXPECT_THROW(GameMap(*Json::Parse(R"([{"Id": 1}])"), 1080), std::runtime_error);
}

TEST(Maps, MapFitsBothWays)
{
    const Vec2 screen = Scene::Root()->Area().Size();
    const Json row = *Json::Parse(R"({"ID": 3, "RowCount": 20, "ColumnCount": 2, "Padding": 15, "CellWidth": 100,
        "CellHeight": 200, "SpacingWidth": 10, "SpacingHeight": 10, "Margin": 20, "MapWidthRatio": 1,
        "MapHeightRatio": 0.5})");
    const Map::MapModel model = Map(Json::Array { row }).Get(3);
    EXPECT_NEAR(model.PreferredSize.y, screen.y / 2 - 40, 0.01f);
    EXPECT_LT(model.PreferredSize.x, screen.x - 40);
    EXPECT_THROW(Map(Json::Array { row }).Get(4), std::runtime_error);
    EXPECT_THROW(Map(Json::Array { row, row }).Get(3), std::runtime_error);

    const Ref<Object> board = Object::New("Board", Scene::Root());
    board->SetScale(0.5f);
    const Ref<Grid> grid = board->Add<Grid>();
    Map::SetSize(grid, model);
    Map::SetLayout(grid, { .ColumnCount = 2, .CellWidth = 50, .CellHeight = 60, .Padding = 7 });
    EXPECT_NEAR(board->Area().Height(), screen.y - 80, 0.01f);
    EXPECT_EQ(grid->padding, (Edges { 14, 14, 14, 14 }));
    EXPECT_EQ(grid->cell, (Vec2 { 100, 120 }));
    Scene::EndRun();
}

TEST(Maps, FlipsFollowEachOtherFromTheSecondOn)
{
    using enum MapFlipType;
    using Flips = std::vector<MapFlipType>;
    EXPECT_EQ(MapFlips({ 1, 3 }, 3, false), (Flips { ClockwiseRotate, HorizontalFlip, ClockwiseRotate }));
    EXPECT_EQ(MapFlips({ 2 }, 2, false), (Flips { VerticalFlip, VerticalFlip }));
    EXPECT_EQ(MapFlips({ 1 }, 0, false), Flips {});
    EXPECT_EQ(MapFlips({}, 2, true), Flips {});
    EXPECT_EQ(MapFlips({ 1, 0 }, 2, false), Flips {});
}
