/*
 * Keeps the wall clock, the random numbers and the list of all PerRun values. Wall time follows
 * Clock::real once a start is set, and equal seeds give equal numbers, so that a run can be
 * repeated.
 */
#include "stage/Clock.h"
#include "stage/PerRun.h"
#include "stage/Random.h"
#include <chrono>

static double wallStart = -1;

double Clock::WallSeconds()
{
    using namespace std::chrono;
    return wallStart < 0 ? duration<double>(system_clock::now().time_since_epoch()).count() : wallStart + real;
}

// Less `real`, so that the clock reads `seconds` right now: set to 1000 when `real` is 5, it reads
// 1003 when `real` is 8.
void Clock::StartWallAt(double seconds) { wallStart = seconds - real; }

static uint64_t state[4] = { 1, 2, 3, 4 };

void Random::Seed(uint64_t seed)
{
    for (uint64_t& word : state) { // splitmix64
        uint64_t z = seed += 0x9E3779B97F4A7C15;
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        word = z ^ z >> 31;
    }
}

uint64_t Random::Bits() // xoshiro256**
{
    const auto turn = [](uint64_t x, int by) { return x << by | x >> (64 - by); };
    const uint64_t result = turn(state[1] * 5, 7) * 9, shifted = state[1] << 17;
    state[2] ^= state[0];
    state[3] ^= state[1];
    state[1] ^= state[2];
    state[0] ^= state[3];
    state[2] ^= shifted;
    state[3] = turn(state[3], 45);
    return result;
}

// Scales the upper 32 bits to 0 up to end - 1: half of their range gives 3 for an end of 6.
int Random::Below(int end) { return end <= 1 ? 0 : int((Bits() >> 32) * uint64_t(end) >> 32); }
int Random::Between(int first, int last) { return first + Below(last - first + 1); }
float Random::Between(float least, float most) { return least + (most - least) * float(Bits() >> 40) * 0x1p-24f; }

static PerRunBase* newest = nullptr;

PerRunBase::PerRunBase()
    : older(newest)
{
    newest = this;
}

PerRunBase::~PerRunBase()
{
    // Follows the links themselves, so the newest needs no case of its own.
    PerRunBase** link = &newest;
    while (*link != this)
        link = &(*link)->older;
    *link = older;
}

void PerRunBase::EndAll()
{
    for (PerRunBase* one = newest; one; one = one->older)
        one->End();
}
