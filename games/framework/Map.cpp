#include "games/framework/Map.h"
#include "framework/EternalAppObject.h"
#include "games/framework/GameMap.h"
#include "games/framework/SingleGameManager.h"
#include "stage/Scene.h"
#include "utils/RectTransformExtension.h"
#include <fmt/format.h>

namespace Games::GameCommon {
using namespace Extensions::Transformation;

Map::Map()
    : Map(MapSizeTable(SingleGameManager::Instance().gameId))
{
}

Map::Map(Json table)
    : mapSizeConfig(std::move(table))
{
}

static Vec2 CanvasSize()
{
    const Ref<EternalAppObject> app = EternalAppObject::Instance;
    const Ref<Object> canvas = app && app->rootCanvas ? app->rootCanvas : Ref<Object>(Scene::Root());
    if (!canvas)
        throw std::logic_error("找不到画布。");
    const auto status = RectTransformExtension::AdjustRectStatus(canvas);
    return { status.width, status.height };
}

Map::MapModel Map::Get(int id) const
{
    HOTFIX(id);
    const std::vector<const Json*> rows = MiscUtils::MathJsonsByIndex(mapSizeConfig, std::to_string(id), "ID");
    if (rows.size() != 1)
        throw std::runtime_error(fmt::format("{} sizes of the board have the ID {}", rows.size(), id));
    const auto number = [&row = *rows[0]](std::string_view column) { return MapNumber(row, column); };

    const Vec2 count { number("ColumnCount"), number("RowCount") }, cell { number("CellWidth"), number("CellHeight") },
        spacing { number("SpacingWidth"), number("SpacingHeight") },
        ratio { number("MapWidthRatio"), number("MapHeightRatio") };
    const float padding = number("Padding"), margin = number("Margin");

    const Vec2 preferred = cell * count + spacing * (count - Vec2 { 1, 1 }) + Vec2 { 2, 2 } * padding;
    const Vec2 scales = preferred / (ratio * CanvasSize() - Vec2 { 2, 2 } * margin);
    const float scale = std::max(scales.x, scales.y);
    return {
        .RowCount = int(count.y),
        .ColumnCount = int(count.x),
        .CellWidth = cell.x / scale,
        .CellHeight = cell.y / scale,
        .SpacingWidth = spacing.x / scale,
        .SpacingHeight = spacing.y / scale,
        .Padding = int(std::floor(padding / scale)),
        .Margin = margin / scale,
        .PreferredSize = preferred / scale,
        .MapWidthRatio = ratio.x,
        .MapHeightRatio = ratio.y,
    };
}

std::vector<Table::Column> Map::Columns()
{
    std::vector<Table::Column> columns;
    for (const char* name : { "ID", "RowCount", "ColumnCount", "Padding", "CellWidth", "CellHeight", "SpacingWidth",
             "SpacingHeight", "Margin", "MapWidthRatio", "MapHeightRatio" })
        columns.push_back({ name, Table::Number });
    return columns;
}

void Map::SetLayout(Ref<Grid> grid, const MapModel& model)
{
    HOTFIX_STATIC(grid, model);
    const Vec2 scale = grid->object->WorldScale().Flat();
    const float across = std::round(float(model.Padding) / scale.x),
                upright = std::round(float(model.Padding) / scale.y);
    grid->cell = Vec2 { model.CellWidth, model.CellHeight } / scale;
    grid->spacing = Vec2 { model.SpacingWidth, model.SpacingHeight } / scale;
    grid->padding = { across, upright, across, upright };
    grid->align = { 0.5f, 0.5f };
    grid->columns = model.ColumnCount;
    grid->rows = 0;
    Layout::Now(grid->object);
}

void Map::SetSize(Ref<Grid> grid, const MapModel& model)
{
    HOTFIX_STATIC(grid, model);
    grid->object->SetAreaSize(model.PreferredSize / grid->object->WorldScale().Flat());
}

CALLS_OF(Map, Get)
}
