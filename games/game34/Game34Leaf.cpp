#include "games/game34/Game34Leaf.h"
#include "framework/EternalAppObject.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"

COMPONENT(Game34Leaf, Component)

void Game34Leaf::Hang(Vec2 at, std::string_view character, float secondsPerSwing, int fallsWithoutHint)
{
    HOTFIX(at, character, secondsPerSwing, fallsWithoutHint);
    top = at;
    object->SetAt(at);
    value->SetText(character);
    DownSpeed = secondsPerSwing;
    CycleCount = fallsWithoutHint;
    texture = Random::Below(int(looks.size()));
    FallAnew();
    icon->SetSprite(looks[texture]);
    border->SetSprite(glows.at(texture));
    icon->object->SetAngle(Random::Between(-45.f, 45.f));
    border->object->SetAngle(icon->object->Angles().z);
}

void Game34Leaf::FallAnew()
{
    constexpr float inside = 240; // From further out it swings towards the middle.
    begin = top;
    timer = 0;
    toTheRight = std::abs(top.x) > inside ? top.x < 0 : Random::Chance(0.5f);
}

void Game34Leaf::Wither(bool isWithered) { icon->SetSprite((isWithered ? witherings : looks).at(texture)); }

// It sinks at first, and then glides to a side.
void Game34Leaf::Update()
{
    if (!Falling)
        return;
    constexpr float across = 160, down = 400;
    timer += Clock::step;
    if (timer >= DownSpeed) {
        timer -= DownSpeed;
        begin += Vec2 { toTheRight ? across : -across, -down };
        toTheRight = !toTheRight;
    }
    const float side = toTheRight ? 1 : -1, part = Eased(Ease::InOutCubic, timer / DownSpeed);
    const Vec2 middle { -40 * side, -424 }, end { across * side, -down };
    object->SetAt(begin + middle * (2 * part * (1 - part)) + end * (part * part));

    constexpr float size = 120;
    if (object->At().y > -*EternalAppObject::canvasHeight / 2 - size)
        return;
    FallAnew();
    border->object->SetActive(isAnswer && ++showTimes > CycleCount);
}
