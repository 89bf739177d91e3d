#include "games/game36/Game36Item.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "utils/Linq.h"

COMPONENT(Game36Item, Component)

void Game36Item::Init(const std::string& letter, Vec2 home)
{
    HOTFIX(letter, home);
    constexpr float rotateNum[] = { 0, 30, 20, 330, 40 };
    constexpr float sway = 9, slowest = 2, lift = 16;
    curChar = letter;
    charText->SetText(curChar);
    if (std::string_view("gjpqy").find(letter) != std::string_view::npos) // They reach below the line.
        charText->object->SetAt({ 0, lift });
    spitBall->SetAngle(Linq::Random(rotateNum));
    point = home;
    object->SetAt(home);
    MoveTo(body, { 0, sway }, Random::Between(slowest / 2, slowest))
        .From(Vec2 { 0, -sway })
        .With(Ease::InOutSine)
        .Swing();
}

// The air takes it from above into the mouth.
Tween Game36Item::Suck(Vec2 mouth)
{
    HOTFIX(mouth);
    constexpr float flies = 0.5f, small = 0.4f, height = 200;
    isAway = true;
    object->Find<Graphic>()->takesTaps = false; // What lies under its way can be tapped.
    above = mouth + Vec2 { 0, height };
    object->SetIndex(-1);
    MoveAlong(object, { above, mouth }, flies).With(Ease::InQuad);
    return ScaleTo(object, small, flies).With(Ease::InCubic);
}

void Game36Item::Spit()
{
    HOTFIX();
    constexpr float flies = 0.6f;
    MoveAlong(object, { above, point }, flies).With(Ease::OutQuad);
    ScaleTo(object, 1, flies).With(Ease::Pop).Then(this, [this] {
        isAway = false;
        object->Find<Graphic>()->takesTaps = true;
    });
}

void Game36Item::Shake()
{
    HOTFIX();
    constexpr float angle = 8, seconds = 0.08f;
    Sequence(TurnTo(object, angle, seconds), TurnTo(object, -angle, 2 * seconds), TurnTo(object, 0, seconds));
}
