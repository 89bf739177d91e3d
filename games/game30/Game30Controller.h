#pragma once
#include "stage/Fields.h"
#include "stage/Geometry.h"
#include "stage/Script.h"
#include <vector>

struct Game30Round { // what a line of tables/levels.txt says of its sea
    FIELDS(roundId, bombNum, bombSpeed, bombStartSpeed, rotateSpeed, starNum)
    int roundId = 0;
    int bombNum = 0;                       // spiky fish
    int bombSpeed = 0, bombStartSpeed = 0; // points a second
    int rotateSpeed = 0;
    int starNum = 0;
    int Target() const { return 1; }
};

// Where stars lie and spiky fish swim, from the middle of the sea, and which star is the next one.
class Game30Controller {
public:
    FIELDS(stars, bombs, index, LimitArea, CreateLimitArea, cruising, growth)
    METHODS(Init, SpeedUp, AutoMove, Eat, IsDone, GetRandomPoint, GetBombRandomPoint)
    STATE(liesInWait)

    struct Bomb {
        FIELDS(at, targetPos, speed, isAwake)
        Vec2 at, targetPos; // At first all swim through the middle.
        float speed = 0;
        bool isAwake = false; // It has popped in, and gets faster.
    };

    void Init(const Game30Round& round, Vec2 canvas, float top); // Above `top` lies the heading.
    void SpeedUp(float seconds);
    void AutoMove(float seconds);
    bool Eat(int star); // false: another one is next
    bool IsDone() const { return index == int(stars.size()); }

    std::vector<Vec2> stars;
    std::vector<Bomb> bombs;
    int index = 0;          // of the next star
    Rect LimitArea;         // in which all move
    bool liesInWait = true; // the first fish that swims, beside the way from a star to the next

    // Places for one more star, and for one more fish
    Vec2 GetRandomPoint() const;
    Vec2 GetBombRandomPoint() const;

private:
    Vec2 Corner() const;
    Rect CreateLimitArea;           // in which all begin
    float cruising = 0, growth = 0; // of the fishes' speed, and by how much it grows in a second
};
