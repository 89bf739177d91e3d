#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <optional>
#include <vector>

struct Game17Round { // what a line of tables/levels.txt says of what falls
    FIELDS(roundId, meteorite1Speed, meteorite2Speed, meteorite3Speed, meteorite4Speed, meteorite5Speed, meteoriteType,
        meteoriteRefresh, targetNumber)
    int roundId = 0;
    // From and to: so many seconds a piece of each kind falls. Without them it falls like the first.
    std::vector<float> meteorite1Speed, meteorite2Speed, meteorite3Speed, meteorite4Speed, meteorite5Speed;
    std::vector<int> meteoriteType;      // the kind of each stream: star, moon, planet, thorn ball or rocket
    std::vector<float> meteoriteRefresh; // the seconds between its pieces
    int targetNumber = 0;
    int Target() const { return targetNumber; }
    float Crowd() const; // So many pieces a second are wanted, one at least.
};

// What falls, when and where. The rules, without a picture or a sound.
class Game17Controller {
public:
    FIELDS(falling)
    METHODS(Streams, GetSpeed, NextWay)
    static constexpr int kinds = 5, thorn = 3;

    struct Stream {
        FIELDS(kind, delay, period, seconds)
        int kind; // from 0 on
        float delay, period;
        float seconds; // of each fall
    };
    struct Way { // from the middle of the sky
        FIELDS(from, to)
        float from = 0, to = 0;
    };
    static std::vector<Stream> Streams(const Game17Round& round);
    static float GetSpeed(const Game17Round& round, int kind); // seconds that one falls, drawn anew
    // For a piece that falls from now on, for so long: anywhere, but beside all that it will come near on its way.
    // None: there is no room yet.
    std::optional<Way> NextWay(double now, float seconds, int kind);

private:
    struct Falling {
        FIELDS(way, begin, seconds, kind)
        Way way;
        double begin;
        float seconds;
        int kind;
    };
    static bool Meet(const Falling& one, const Falling& other);
    std::vector<Falling> falling;
};
