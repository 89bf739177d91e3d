#pragma once
#include "games/framework/GridFinger.h"
#include "games/game8/Game8Tile.h"
#include "utils/ObjectPool.h"

class Game8Star;

// The tiles of a board, and the finger on them. The game and its tutorial are played on it.
class Game8Board : public Component {
public:
    FIELDS(tileTemplate, starTemplate, lightTemplate, starContainer, definedTileBackgroundLightColor,
        definedTileBackgroundDarkColor, definedLightColors, definedDarkColors, signs, tiles, finger)
    METHODS(GenerateObjects, Show, Sparkle, RunLight)

    void GenerateObjects(const Game8Controller& rules); // one for each tile, in a Grid on the same object
    void Show(const Game8Controller& rules);
    void Sparkle(const Game8Controller::Line& line);
    void RunLight(const Game8Controller::Line& line, float seconds); // from one end to the other

    Game8Board();

    std::vector<Ref<Game8Tile>> tiles;
    Color definedTileBackgroundLightColor, definedTileBackgroundDarkColor; // without and with a pipe
    std::vector<Color> definedLightColors, definedDarkColors;              // of each colour: what shines, and its edges
    std::vector<Sprite> signs; // on lanterns: who cannot tell the colours goes by them
    Ref<Game8Star> starTemplate;
    Ref<Object> tileTemplate, lightTemplate, starContainer;
    Ref<GridFinger> finger;

private:
    Orix::CoreModule::ObjectPool<Ref<Game8Star>> StarPool;
};
