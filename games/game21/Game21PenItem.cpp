/*
 * Turns the state of one pot into pictures. Show switches sprites and objects by the pot's status,
 * while SetProgress and Scorch tint them by a fraction in between. Show also sets isCooking, which
 * Update reads to rock the pot. What AddFood drops in stays a child of foods until ClearPen
 * destroys it, and the number of those children picks the next place.
 */
#include "games/game21/Game21PenItem.h"
#include "framework/UIUtils.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Particles.h"
#include "stage/Random.h"
#include "stage/Tween.h"

COMPONENT(Game21PenItem, Component)

using enum Game47PenStatu;

void Game21PenItem::Show(const Game21Controller::Pen& pen, bool isSelected)
{
    HOTFIX(pen, isSelected);
    const Game47PenStatu now = pen.CurrentStatu;
    const bool isDone = now == Done || now == Success;
    isCooking = now == Cooking;
    // The order of the tests decides: done and burnt win whether or not the pot is selected.
    // Closed is for an empty pot that is not selected, so Full and Cooking come out as open.
    body->SetSprite(isDone ? done : now == Failed ? burnt : now == Empty && !isSelected ? closed : open);
    for (const Ref<Object>& one : { Ref(soup->object), Ref(timeImage->object), foods })
        one->SetActive(now != Failed);
    flame->SetActive(isCooking || now == Done);
    glow->SetActive(isSelected);
    shine->SetActive(now == Done);
    smoke->SetColor(now == Failed ? soot : Color {});
    smoke->object->SetActive(isCooking || now == Done || now == Failed);
    fire->SetActive(now == Full);
    off->SetActive(now == Empty || isCooking);
    serve->SetActive(isDone);
    bin->SetActive(now == Failed);
}

void Game21PenItem::SetProgress(float part)
{
    HOTFIX(part);
    timeImage->SetFilled(part);
    timeImage->SetColor(part < 1 ? normalColor : successColor);
    // The square root brings the soup in early: at a quarter of the time its alpha is already 0.5.
    // A negative part would give NaN.
    soup->SetColor({ 1, 1, 1, std::sqrt(part) });
}

void Game21PenItem::Scorch(float part)
{
    HOTFIX(part);
    constexpr Color black { 0.35f, 0.28f, 0.36f };
    body->SetColor(Mix(Color(), black, part));
    // The smoke is fully sooty at part 0.5, while the body darkens until 1. At 0 the smoke keeps
    // the colour that Show gave it.
    if (part > 0)
        smoke->SetColor(Mix(Color(), soot, std::min(part * 2, 1.f)));
}

void Game21PenItem::Update()
{
    HOTFIX();
    constexpr float quick = 9, far = 2.5f;
    body->object->SetAngle(isCooking ? far * std::sin(float(Clock::now) * quick) : 0);
}

void Game21PenItem::AddFood(const Sprite& food, Ref<Object> from)
{
    HOTFIX(food, from);
    static constexpr Vec2 places[] = { { -40, 32 }, { 43, -32 }, { 43, 32 }, { -40, -32 } };
    constexpr float falls = 0.35f, turn = 40, size = 110;
    // The children are counted before the new piece is made, so the first food gets place 0, and a
    // fifth would start again there.
    const Vec2 place = places[foods->ChildCount() % 4];
    const Ref<Object> piece = Object::New("Food", foods);
    const Ref<Picture> picture = piece->Add<Picture>();
    picture->SetSprite(food);
    picture->takesTaps = false;
    piece->SetSize({ size, size });
    piece->SetAngle(Random::Between(-turn, turn));
    // The piece is put where the food came from in world space, then its place is read back inside
    // foods, where the landing places are measured too.
    piece->SetWorldAt(from->WorldAt());
    const Vec2 begin = piece->At();
    constexpr float bow = 160;
    // The middle point lies halfway across and 160 above the higher end, so the food rises before
    // it drops.
    MoveAlong(piece, { { (begin.x + place.x) / 2, std::max(begin.y, place.y) + bow }, place }, falls);
}

void Game21PenItem::ClearPen()
{
    HOTFIX();
    UIUtils::DestroyChildren(foods);
    cleanAnim->SetActive(true);
}

void Game21PenItem::Hop()
{
    HOTFIX();
    // A hop still under way is finished first, or two of them would pull at the same scale.
    Tween::FinishAll(*body->object);
    Sequence(
        ScaleTo(body, { 1.08f, 0.92f, 1 }, 0.08f), ScaleTo(body, { 0.95f, 1.08f, 1 }, 0.12f), ScaleTo(body, 1, 0.15f));
}
