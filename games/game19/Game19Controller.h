#pragma once
#include "stage/Script.h"
#include "utils/Json.h"
#include <functional>
#include <string>

// A rail by the two sides that it joins, or a direction: as the maps have them
enum class Game19Forward { NONE, H, V, LU, LD, RU, RD, UP, DOWN, LEFT, RIGHT };
CHOICES(Game19Forward, NONE, H, V, LU, LD, RU, RD, UP, DOWN, LEFT, RIGHT)
enum class Game19Type { STARTPOINT, TRACK, SWITCH, TARGET, ENV, NONE };
CHOICES(Game19Type, STARTPOINT, TRACK, SWITCH, TARGET, ENV, NONE)

struct Game19Grid { // what lies on a cell
    FIELDS(type, forward, SwitchStateArray, TargetID, takesAll)
    Game19Type type = Game19Type::NONE;
    Game19Forward forward = Game19Forward::NONE; // of its rail, or the way out of a gate
    std::vector<Game19Forward> SwitchStateArray;
    std::string TargetID;  // whose house it is, or what stands there
    bool takesAll = false; // It is home to every train.
};

// A train. It goes through a cell from 0 to 1; at 0.5, in the middle, the rail says where it leaves.
struct Game19Actor {
    FIELDS(home, cell, forward, out, way)
    int home = 0; // the cell of its house
    int cell = 0;
    Game19Forward forward = Game19Forward::DOWN, out = Game19Forward::DOWN; // how it came, how it leaves
    float way = 0.5f;
};

// Rails with switches between gates and houses, and how trains run on them. Cells are counted row by row.
class Game19Controller {
public:
    FIELDS(rows, columns, grids)
    METHODS(LoadRound, GetUse, RepSwitchState, HouseAhead, IsSound, OutOf)
    static constexpr int none = -1;
    int rows = 12, columns = 7;

    void LoadRound(const Json& map);
    std::vector<int> GetUse(Game19Type type) const;
    void RepSwitchState(int cell);                            // its next rail
    bool Run(Game19Actor& actor, float cells) const;          // tells whether it has reached a house
    Game19Forward OutOf(int cell, Game19Forward going) const; // which way a train leaves it; NONE: no rail goes on
    int HouseAhead(int gate) const;                           // where a train would get to now

    // How often a switch must be tapped for the train that comes to it next; none: nobody comes.
    int Taps(int cell, const std::vector<Game19Actor>& actors) const;
    int Rails(int cell) const;               // between which a switch changes
    std::pair<int, int> Dim(int cell) const; // its row and column
    // Each gate leads to each house, and no switch into the grass.
    bool IsSound() const;

    std::vector<Game19Grid> grids;

private:
    int CellOf(const Json& entry) const;
    int Neighbor(int cell, Game19Forward to) const;
    struct Fork { // a switch on a train's way
        int cell;
        Game19Forward state;
        int distance;
    };
    using Way = std::vector<Fork>;
    using End = std::function<void(int house, const Way& way)>; // none: in the grass
    void Explore(int cell, Game19Forward going, int distance, Way& way, const End& end) const;
};
