#pragma once
#include "stage/Fields.h"
#include "stage/Geometry.h"
#include "stage/Script.h"
#include <algorithm>
#include <vector>

struct Game4Round { // what a line of tables/levels.txt says of its shoal
    FIELDS(roundId, normalFishCount, interferentialFishCount, moveSpeed, fishScale, feedCoolDown, fishFoodSpacing,
        isReturnOnRefeed)
    int roundId = 0;
    int normalFishCount = 1;         // They come hungry; there is a pellet for each.
    int interferentialFishCount = 0; // guests that want nothing
    float moveSpeed = 0, fishScale = 1;
    float feedCoolDown = 5;        // seconds until the shell can shoot again
    float fishFoodSpacing = 0;     // between the pellets below the shell
    bool isReturnOnRefeed = false; // A pellet that is refused comes back.

    int Target() const { return std::clamp(normalFishCount, 1, 8); }
};

enum class Game4Appetite { Hungry, Full, Guest };
CHOICES(Game4Appetite, Hungry, Full, Guest)

// Every hungry fish is fed once. The rules, without a picture or a sound.
class Game4Controller {
public:
    FIELDS(supply, pellets, fishes, flying, isReturnOnRefeed)
    METHODS(Begin, Shoot, Feed, Supply, Pellets, IsOver, FarFrom, Within)
    void Begin(const Game4Round& round);
    bool Shoot();                           // false: There is no pellet left.
    Game4Appetite Feed(int fish);           // The pellet has come to it; tells what it was before.
    int Supply() const { return supply; }   // so many pellets there were
    int Pellets() const { return pellets; } // and are left
    bool IsOver() const { return pellets == 0 && flying == 0; }

    // A place in the water at least 400 points away from these, or as far as chance finds one.
    static Vec2 FarFrom(const std::vector<Vec2>& others, const Rect& water);
    static Vec2 Within(const Rect& water, Vec2 at); // the nearest place there

    std::vector<Game4Appetite> fishes;

private:
    int supply = 0, pellets = 0, flying = 0;
    bool isReturnOnRefeed = true;
};
