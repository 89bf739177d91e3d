#include "games/game8/Game8Tile.h"
#include "games/game8/Game8Board.h"
#include "stage/HotFix.h"
#include "widgets/CommonAnimationNew.h"

COMPONENT(Game8Tile, Component)

void Game8Tile::Show(const Game8Controller& rules, const Game8Board& board, int index)
{
    HOTFIX(rules, board, index);
    const int color = rules.Color(index);
    const bool isDark = rules.IsDarkColored(index), isEndPoint = rules.IsEndPoint(index);
    ShowGround(rules, isDark ? board.definedTileBackgroundDarkColor : board.definedTileBackgroundLightColor, index);
    ShowPipe(rules.Pipes(index));
    enterCA->object->SetActive(isEndPoint);
    if (color == Game8Controller::none)
        return;

    const Color light = board.definedLightColors.at(color), dark = board.definedDarkColors.at(color);
    for (const auto& parts : { pipeHalos, pipes, { endPointHalo, endPoint } })
        for (const Ref<Picture>& part : parts)
            part->SetColor(light);
    for (const auto& parts : { pipeBorders, { endPointBorder } })
        for (const Ref<Picture>& part : parts)
            part->SetColor(dark);
    sign->SetSprite(board.signs.at(color));
    endPointHalo->object->SetActive(isDark);
    for (const Ref<Picture>& part : { endPointHalo, endPointBorder, endPoint })
        part->object->SetScale(rules.IsHeld(index) ? 0.9f : 1);
}

void Game8Tile::ShowGround(const Game8Controller& rules, Color ground, int index)
{
    const auto isJoined = [&](int other) {
        return other != Game8Controller::none && rules.IsDarkColored(index) && rules.IsDarkColored(other)
            && rules.Color(other) == rules.Color(index);
    };
    background->SetColor(ground);
    for (const Game8PositiveDirection side : { Up, Left, Down, Right }) {
        backgroundExtensors[side]->SetColor(ground);
        backgroundExtensors[side]->object->SetActive(isJoined(rules.Neighbor(index, side)));
    }
    const int right = rules.Neighbor(index, Right), below = rules.Neighbor(index, Down);
    centerExtensor->SetColor(ground);
    centerExtensor->object->SetActive(isJoined(right) && isJoined(below) && isJoined(rules.Neighbor(below, Right)));
}

void Game8Tile::ShowPipe(const std::array<bool, 4>& ways)
{
    const auto has = [&](int side) { return ways[side % 4]; };
    enum { End, Straight, Bend, None } shape = None; // drawn upwards, upright, and from below to the right
    for (int side = 0; side < 4; ++side) {
        if (!has(side) || (has(side + 3) && !has(side + 1))) // The other end of a bend has said it.
            continue;
        shape = has(side + 1) ? Bend : has(side + 2) ? Straight : End;
        pipe->SetAngle(90 * float(shape == Bend ? side + 2 : side));
    }
    for (const auto& parts : { pipeHalos, pipeBorders, pipes })
        for (int i = 0; i < 3; ++i)
            parts[i]->object->SetActive(i == shape);
}
