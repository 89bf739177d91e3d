/*
 * Turns and places the pieces of a board, and lights its markers once a ball has left them. The
 * setters change the picture and the stored direction together, so that the two agree. Ports
 * listen for clicks only while they are enabled.
 */
#include "games/game16/Game16Tile.h"
#include "stage/Area.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "widgets/SequenceAnimation.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game16Tile, Component)
COMPONENT(Game16Port, Component)
COMPONENT(Game16Ball, Component)
COMPONENT(Game16Navigator, Component)

template <class T> static float AngleOf(T value)
{
    // The value counts quarter turns: 0 to 3 give 0, 90, 180 and 270 degrees. Anything else throws
    // before the callers have turned or stored anything.
    if (int(value) < 0 || int(value) > 3)
        throw std::out_of_range("value");
    return 90 * float(value);
}

void Game16Tile::SetEjectorDirection(Game16EjectorDirection value)
{
    HOTFIX(value);
    ejector->SetAngle(AngleOf(value));
    EjectorDirection = value;
}

void Game16Port::SetDirection(Game16Direction value)
{
    HOTFIX(value);
    object->SetAngle(AngleOf(value));
    Direction = value;
    // Without a tile the port is turned but stays where it is.
    if (!AdjacentTile)
        return;
    static constexpr Vec2 outwards[] = { { 0, -1 }, { 1, 0 }, { 0, 1 }, { -1, 0 } };
    const Rect tile = AdjacentTile->object->Area();
    // One whole tile from the centre, so the port lies next to the tile and not on it: with a tile
    // 100 wide around 0, value 1 gives x = 100.
    const Vec2 beside = tile.Centre() + tile.Size() * outwards[int(value)];
    object->SetWorldAt(AdjacentTile->object->ToWorld({ beside.x, beside.y, 0 }));
}

void Game16Port::OnClick(Ref<Object> clicked) { HOTFIX(clicked); }

void Game16Port::Enabled() { UiEventListener::Get(object)->onClick.Add<&Game16Port::OnClick>(this); }
void Game16Port::Disabled() { UiEventListener::Get(object)->onClick.Remove<&Game16Port::OnClick>(this); }

void Game16Navigator::Created()
{
    Find<Area>()->onEnd.Add(this, [this](Ref<Area> other) {
        if (!other->Find<Game16Ball>())
            return;
        // The picture may be lit already from an earlier pass; the animation is rewound each time.
        image->object->SetActive(true);
        sequenceAnimation->Rewind();
    });
}
