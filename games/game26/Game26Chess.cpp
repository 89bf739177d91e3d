#include "games/game26/Game26Chess.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include "stage/Random.h"
#include "utils/Linq.h"

COMPONENT(Game26Chess, Component)

void Game26Chess::Shape(Vec2 size, float cell, float turn)
{
    constexpr float edge = 0.06f, round = 0.26f; // of a cell
    object->SetSize(size);
    lip->SetRounding(cell * round);
    const Vec2 seen = size - Vec2 { 0, cell * edge };
    face->object->SetAt({ 0, cell * edge / 2 });
    face->object->SetSize(size.x > size.y ? Vec2 { seen.y, seen.x } : seen);
    face->object->SetAngle(turn);
}

void Game26Chess::Apply(Vec2 size, float cell, float turn)
{
    HOTFIX(size, cell, turn);
    Shape(size, cell, turn);
    const bool isLong = std::max(size.x, size.y) > 2.5f * cell;
    const std::vector<Color>& colors = isLong ? defined1x3BackColors : defined1x2BackColors;
    const size_t color = size_t(Random::Below(int(colors.size())));
    face->SetSprite(blocks.at(isLong));
    face->SetColor(colors[color]);
    light->SetSprite(lights.at(isLong));
    lip->SetColor((isLong ? defined1x3ShadowColors : defined1x2ShadowColors).at(color));
    for (const Ref<Object>& arrow : arrows) {
        constexpr float large = 0.5f, inwards = 0.34f;
        arrow->SetSize({ cell * large, cell * large });
        arrow->SetAt({ 0, (arrow->AnchorMin().y > 0.5f ? -1.f : 1.f) * cell * inwards });
    }
}

void Game26Chess::ApplyTarget(Vec2 size, float cell, float turn)
{
    HOTFIX(size, cell, turn);
    Shape(size, cell, turn);
    face->SetSprite(Linq::Random(definedTargetTextures));
    lip->SetColor(targetLip);
    halo->SetActive(true);
    light->object->SetActive(false);
    for (const Ref<Object>& arrow : arrows)
        arrow->SetActive(false);
}
