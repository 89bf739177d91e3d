#pragma once
#include "games/game8/Game8Tile.h"
#include "stage/Touch.h"
#include "utils/ObjectPool.h"

class Game8Star;

// The tiles of a board, and the finger on them. The game and its tutorial are played on it.
class Game8Board : public Component {
public:
    FIELDS(tileTemplate, starTemplate, starContainer, pointerDownHint, definedTileBackgroundLightColor,
        definedTileBackgroundDarkColor, definedLightColors, definedDarkColors, signs, tiles, Interactable)

    void GenerateObjects(const Game8Controller& rules); // one for each tile, in a Grid on the same object
    void Show(const Game8Controller& rules);
    void Sparkle(const Game8Controller::Line& line);
    void SetInteractable(bool value);

    // By the number of the tile. A quick finger skips none.
    Event<int> onDown, onEnter;
    Event<> onUp;

    Game8Board();
    void Created() override;

    std::vector<Ref<Game8Tile>> tiles;
    Color definedTileBackgroundLightColor, definedTileBackgroundDarkColor; // without and with a pipe
    std::vector<Color> definedLightColors, definedDarkColors;              // of each colour: what shines, and its edges
    std::vector<Sprite> signs; // on lanterns: who cannot tell the colours goes by them
    Ref<Game8Star> starTemplate;
    Ref<Object> tileTemplate, starContainer, pointerDownHint;

private:
    void OnPress(const TouchEvent& touch);
    void OnDrag(const TouchEvent& touch);
    void OnRelease(const TouchEvent& touch);
    Vec2 InCells(Vec2 canvas) const; // from the upper left corner, the gaps shared by the tiles beside them
    int TileAt(Vec2 cells) const;
    void Reach(int tile);

    Orix::CoreModule::ObjectPool<Ref<Game8Star>> StarPool;
    int rows = 0, columns = 0;
    bool Interactable = false; // The finger counts.
    Vec2 finger;               // in cells
    int reached = 0;           // the tile on which it is
};
