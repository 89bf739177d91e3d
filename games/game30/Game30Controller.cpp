/*
 * Lays out a sea of stars and fish and moves the fish, without touching a scene. Init sets the two
 * areas first, then draws the stars, then the fish, since each draw looks at what already lies
 * there. After that SpeedUp and AutoMove are to be called with the seconds passed, and Eat
 * advances `index` through the stars. Draws for a place are limited in number, so a cramped sea
 * still gets its pieces, only closer together.
 */
#include "games/game30/Game30Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <limits>

static Vec2 Anywhere(const Rect& area)
{
    return { Random::Between(area.min.x, area.max.x), Random::Between(area.min.y, area.max.y) };
}

void Game30Controller::Init(const Game30Round& round, Vec2 canvas, float top)
{
    HOTFIX(round, canvas, top);
    constexpr float star = 85, ramp = 2.4f; // half of one; seconds until a fish is as fast as it gets
    // For a canvas of 1080 by 1920 and a top of 635, the first area spans x from -459 to 459 and y
    // from -672 to 550: the upper edge is cut so that a whole star fits below the heading.
    const auto around = [&](float x, float y) {
        const Vec2 half = canvas * Vec2 { x, y } / 2;
        return Rect { half * -1, { half.x, std::min(half.y, top - star) } };
    };
    CreateLimitArea = around(0.85f, 0.7f);
    LimitArea = around(0.8f, 0.9f);
    index = 0;
    stars.clear();
    for (int i = 0; i < std::max(round.starNum, 1); ++i)
        stars.push_back(GetRandomPoint());
    cruising = float(round.bombSpeed);
    bombs.clear();
    // The place is found before the fish is added, so the first one still sees `bombs` empty and
    // may lie in wait.
    for (int i = 0; i < round.bombNum; ++i)
        bombs.push_back({ .at = GetBombRandomPoint(), .speed = float(round.bombStartSpeed) });
    // Negative if fish start faster than they cruise. From 20 to 60 it is about 16.7 a second.
    growth = float(round.bombSpeed - round.bombStartSpeed) / ramp;
}

// Apart from other stars, and not in the middle, where the submarine comes to
Vec2 Game30Controller::GetRandomPoint() const
{
    HOTFIX();
    constexpr int patience = 500, longest = 20 * patience;
    constexpr Vec2 middle { 250, 190 };
    float apart = 170;
    for (int draw = 1;; ++draw) {
        const Vec2 at = Anywhere(CreateLimitArea);
        const auto isNear = [&](Vec2 star) {
            return std::abs(star.x - at.x) <= apart && std::abs(star.y - at.y) <= apart;
        };
        if ((std::abs(at.x) > middle.x || std::abs(at.y) > middle.y) && std::ranges::none_of(stars, isNear))
            return at;
        // Tested before the halving: after 500 failed draws the distance is 85, then 42.5, and the
        // 10000th draw is taken wherever it falls.
        if (draw == longest)
            return at; // A small screen is all middle.
        if (draw % patience == 0)
            apart /= 2;
    }
}

// Distance from `at` to the stretch between two stars. The clamp keeps the nearest point on that
// stretch, so a place beyond either end is measured to the star there.
static float FromWay(Vec2 at, Vec2 from, Vec2 to)
{
    const Vec2 way = to - from, off = at - from;
    const float along = (off.x * way.x + off.y * way.y) / (way.x * way.x + way.y * way.y);
    return (off - way * std::clamp(along, 0.f, 1.f)).Length();
}

Vec2 Game30Controller::GetBombRandomPoint() const
{
    HOTFIX();
    constexpr int draws = 50;
    Vec2 best = Corner();
    float least = std::numeric_limits<float>::max();
    // Only a first fish that will move gets these 50 tries, and the one nearest to any leg of the
    // way wins. Otherwise, or with a single star and thus no leg, the first corner drawn stays.
    for (int draw = 0; draw < draws && liesInWait && bombs.empty() && cruising > 0; ++draw) {
        const Vec2 at = Corner();
        for (size_t i = 1; i < stars.size(); ++i)
            if (const float off = FromWay(at, stars[i - 1], stars[i]); off < least) {
                least = off;
                best = at;
            }
    }
    return best;
}

// In a corner, and neither at a star, which a fish that rests would guard for ever, nor at another fish
Vec2 Game30Controller::Corner() const
{
    constexpr int patience = 500, longest = 8 * patience;
    constexpr float corner = 300;
    float apart = 250;
    for (int draw = 1; draw <= longest; ++draw) {
        const Vec2 at = Anywhere(CreateLimitArea);
        const auto isNear = [&](Vec2 other) { return (other - at).Length() < apart; };
        if (std::abs(at.x) > corner && std::abs(at.y) > corner && std::ranges::none_of(stars, isNear)
            && std::ranges::none_of(bombs, isNear, &Bomb::at))
            return at;
        if (draw % patience == 0)
            apart /= 2;
    }
    return CreateLimitArea.max; // A small screen has no such corners.
}

void Game30Controller::SpeedUp(float seconds)
{
    HOTFIX(seconds);
    for (Bomb& bomb : bombs) {
        if (!bomb.isAwake)
            continue;
        const float next = bomb.speed + growth * seconds; // It may also brake.
        // Stops exactly at the cruising speed, from whichever side it comes.
        bomb.speed = growth < 0 ? std::max(next, cruising) : std::min(next, cruising);
    }
}

void Game30Controller::AutoMove(float seconds)
{
    HOTFIX(seconds);
    for (Bomb& bomb : bombs) {
        const Vec2 way = bomb.targetPos - bomb.at;
        const float step = bomb.speed * seconds;
        // A fish this close only picks a new target and moves from the next call on. This also
        // keeps a way of length 0 out of the division below.
        if (way.Length() <= step)
            bomb.targetPos = Anywhere(LimitArea);
        else
            bomb.at = bomb.at + way * (step / way.Length());
    }
}

bool Game30Controller::Eat(int star)
{
    HOTFIX(star);
    if (star != index)
        return false;
    ++index;
    return true;
}
