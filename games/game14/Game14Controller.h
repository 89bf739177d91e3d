#pragma once
#include "content/Table.h"
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game14Round { // what a line of tables/levels.txt says of its drive
    FIELDS(roundId, laneCount, moveSpeed, isBarrierBorn, barrierBornRatio, isCoinBorn, coinBornRatio, stunTime,
        targetNumber)
    int roundId = 0;
    int laneCount = 0;   // roads, 1 or 2: each has a car, and two lanes for it
    float moveSpeed = 0; // points a second, once the cars have gathered speed
    ExactlyOne isBarrierBorn, isCoinBorn;
    float barrierBornRatio = 0, coinBornRatio = 0; // of all rows, on each road

    float stunTime = 0;   // seconds in which the road comes to rest after Stun()
    int targetNumber = 1; // right actions after which a round counts as won; each point of the way is one

    int Target() const { return targetNumber; }
};

enum class Game14Thing { None, Barrier, Coin };
CHOICES(Game14Thing, None, Barrier, Coin)

// What comes towards the cars, and how fast. The rules, without a picture or a sound.
class Game14Controller {
public:
    FIELDS(round, speed, targetSpeed, last)
    METHODS(Begin, NextRow, Go, Stop, Stun, GatherSpeed, TakesTaps, Speed)
    void Begin(const Game14Round& round);

    // What lies in each lane, from the left. No barrier comes that a child could not drive around in time.
    using Row = std::vector<Game14Thing>;
    Row NextRow();

    void Go();
    void Stop();
    void Stun(); // It slows down to a stop, and drives on.
    void GatherSpeed(float seconds);
    bool TakesTaps() const { return speed > 0 && speed <= targetSpeed; }
    float Speed() const { return speed; }

private:
    Game14Round round;
    Row last;
    float speed = 0, targetSpeed = 0;
};
