#pragma once
#include "games/game16/Game16Tile.h"
#include "stage/Layout.h"

// The same riddle on a board of tiles and ports, with a generator of its own. The game is not played on it: scripts and
// modules can make one from the template Tiles.
class Game16Controller : public Component {
public:
    FIELDS(tileTemplate, portTemplate, tileContainerGrid, portContainer, MapConfigId, EjectionTimes, JammingEjection,
        Tiles, Ports, RowCount, ColumnCount, GenerateOver, ShootPoint)
    METHODS(LoadRoundScene, RoundStart, SetLayoutAndInitValues, GenerateTiles, GeneratePorts, SetShootPoint,
        TryGeneratePaths, BounceOutDirection, BounceOutFromEjector, ResetTiles)
    STATE(RetryTimesByOutOfJammingCount)

    void LoadRoundScene();
    void RoundStart(); // Ports can be tapped when all is there.

    int MapConfigId = 1, EjectionTimes = 1, JammingEjection = 0;
    std::vector<Ref<Game16Tile>> Tiles; // row by row
    std::vector<Ref<Game16Port>> Ports;
    int RowCount = 0, ColumnCount = 0;
    bool GenerateOver = false;
    Ref<Game16Port> ShootPoint;

private:
    using Run = std::vector<Ref<Game16Tile>>;
    struct Way {
        FIELDS(direction, count)
        Game16Direction direction;
        int count; // tiles on it
    };
    Routine Generate();
    Routine Open();
    void SetLayoutAndInitValues();
    void GenerateTiles();
    void GeneratePorts();
    void SetShootPoint();
    bool TryGeneratePaths(); // one attempt
    void ResetTiles();
    void SetEndPoint(const Game16Tile& end);
    bool TryPlaceJammingEjectors();
    Run ValidString(Ref<Game16Port> port, bool setMetToPath) const; // its whole line
    // from the tile on, up to the next bar or the edge
    Run ValidString(Ref<Game16Tile> tile, Game16Direction towards, bool setMetToPath) const;
    Way BounceOutDirection(Ref<Game16Tile> tile, Game16Direction bounceIn, bool setTileToEjector) const;
    Way BounceOutFromEjector(Ref<Game16Tile> ejector, Game16Direction bounceIn) const;
    Ref<Game16Tile> Next(const Game16Tile& tile, Game16Direction towards) const; // none: The board ends there.

    Ref<Object> tileTemplate, portTemplate, portContainer;
    Ref<Grid> tileContainerGrid;
    unsigned RetryTimesByOutOfJammingCount = 0; // attempts that left no room for the false bars
};
