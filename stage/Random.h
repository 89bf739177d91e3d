#pragma once
#include <cstdint>

// The one source of randomness: the same seed gives the same game.
struct Random {
    static void Seed(uint64_t seed);
    static uint64_t Bits();

    static int Below(int end);               // 0 … end − 1
    static int Between(int first, int last); // both included
    static float Between(float least, float most);
    static float Unit() { return Between(0.f, 1.f); }
    static bool Chance(float part) { return Unit() < part; }

    // As a generator for the standard library's algorithms.
    using result_type = uint64_t;
    static constexpr uint64_t min() { return 0; }
    static constexpr uint64_t max() { return ~uint64_t(0); }
    uint64_t operator()() const { return Bits(); }
};
