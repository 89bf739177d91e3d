/*
 * Moves a leaf with a character down the screen in swings from side to side. Hang gives it its
 * place, looks and character, Fall starts it on a way, and Update follows that way with timer
 * until it is over. Way computes each place from the time alone, so Meets can look ahead without
 * moving anything.
 */
#include "games/game34/Game34Leaf.h"
#include "framework/EternalAppObject.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"

COMPONENT(Game34Leaf, Component)

// It sinks at first, and then glides to a side; with the next swing to the other one.
Vec2 Game34Leaf::Way::At(float seconds) const
{
    constexpr float across = 160, down = 400, sinks = 424, back = 40;
    const int swings = int(seconds / secondsPerSwing);
    const float part = Eased(Ease::InOutCubic, seconds / secondsPerSwing - float(swings)), side = toTheRight ? 1 : -1;
    const float fro = swings % 2 ? -side : side; // of this swing
    // Even swings start at the x of top and odd ones 160 to the side, each 400 lower than the one
    // before, so every swing begins where the last one ended.
    const Vec2 begin = top + Vec2 { swings % 2 ? across * side : 0, -down * float(swings) };
    // A quadratic Bézier curve whose middle point lies 40 back and 424 down. Halfway through a
    // swing to the right the leaf is 20 across and 312 down; at the end it is 160 across and 400
    // down.
    return begin + Vec2 { -back * fro, -sinks } * (2 * part * (1 - part))
        + Vec2 { across * fro, -down } * (part * part);
}

bool Game34Leaf::Way::IsOver(float seconds) const
{
    constexpr float size = 120;
    return At(seconds).y < -*EternalAppObject::canvasHeight / 2 - size;
}

void Game34Leaf::Hang(Vec2 at, std::string_view character, int fallsWithoutHint)
{
    HOTFIX(at, character, fallsWithoutHint);
    object->SetAt(at);
    value->SetText(character);
    CycleCount = fallsWithoutHint;
    // One index serves looks, glows and witherings, so the three lists must match in order.
    texture = Random::Below(int(looks.size()));
    icon->SetSprite(looks[texture]);
    border->SetSprite(glows.at(texture));
    icon->object->SetAngle(Random::Between(-45.f, 45.f));
    border->object->SetAngle(icon->object->Angles().z);
}

void Game34Leaf::Fall(const Way& chosen)
{
    HOTFIX(chosen);
    way = chosen;
    timer = 0;
    Falling = true;
    object->SetAt(way.top);
    // showTimes is raised only afterwards, so the test counts the earlier falls and not this one.
    border->object->SetActive(isAnswer && showTimes > CycleCount);
    ++showTimes;
}

bool Game34Leaf::Meets(const Way& other) const
{
    HOTFIX(other);
    constexpr float step = 0.1f, size = 180;
    // Compares this leaf from now on with another that would start now, in steps of a tenth of a
    // second, until this one is out of sight.
    for (float later = 0; !way.IsOver(timer + later); later += step)
        if ((way.At(timer + later) - other.At(later)).Length() < size)
            return true;
    return false;
}

void Game34Leaf::Wither(bool withers)
{
    HOTFIX(withers);
    isWithered = withers;
    icon->SetSprite((isWithered ? witherings : looks).at(texture));
}

void Game34Leaf::Update()
{
    HOTFIX();
    if (!Falling)
        return;
    timer += Clock::step;
    object->SetAt(way.At(timer));
    Falling = !way.IsOver(timer);
}
