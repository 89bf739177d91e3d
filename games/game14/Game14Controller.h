#pragma once
#include "stage/Fields.h"
#include <vector>

struct Game14Round { // what a line of tables/levels.txt says of its drive
    FIELDS(roundId, laneCount, moveSpeed, isBarrierBorn, barrierBornRatio, isCoinBorn, coinBornRatio)
    int roundId = 0;
    int laneCount = 1;   // roads, 1 or 2: each has a car, and two lanes for it
    float moveSpeed = 0; // points a second, once the cars have gathered speed
    bool isBarrierBorn = true, isCoinBorn = true;
    float barrierBornRatio = 0, coinBornRatio = 0; // of all rows, on each road

    int Target() const { return 1; }
};

enum class Game14Thing { None, Barrier, Coin };
CHOICES(Game14Thing, None, Barrier, Coin)

// What comes towards the cars, and how fast. The rules, without a picture or a sound.
class Game14Controller {
public:
    void Begin(const Game14Round& round);

    // What lies in each lane, from the left. No barrier comes that a child could not drive around in time.
    using Row = std::vector<Game14Thing>;
    Row NextRow();

    void Go() { targetSpeed = round.moveSpeed; }
    void Stop() { speed = targetSpeed = 0; }
    void GatherSpeed(float seconds);
    float Speed() const { return speed; }

private:
    Game14Round round;
    Row last;
    float speed = 0, targetSpeed = 0;
};
