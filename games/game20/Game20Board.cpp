/*
 * Shows the stacks that the rules hold as rings on rods, and lets one finger carry a top ring. The
 * rules say where each ring belongs; PlaceOf turns that into a position, which GenerateRings and
 * Arrange move the rings to. A press takes a ring, a drag moves it, and the release only reports
 * both rods through onDrop. The listener changes the rules and then has to call Arrange, or the
 * ring stays where the finger left it.
 */
#include "games/game20/Game20Board.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game20Board, Component)

void Game20Board::Created()
{
    for (int i = 0; i < std::ssize(rods); ++i) {
        const Ref<Touch> touch = Touch::On(rods[i]);
        touch->onPress.Add(this, [this, i](const TouchEvent& event) { OnDown(i, event); });
        touch->onDrag.Add<&Game20Board::OnDrag>(this);
        touch->onRelease.Add<&Game20Board::OnUp>(this);
    }
}

// ---- The rings ----

void Game20Board::GenerateRings()
{
    HOTFIX();
    constexpr float above = 1300, apart = 0.1f, falling = 0.35f;
    UIUtils::DestroyChildren(ringContainer);
    rings.clear();
    held = nullptr;
    correctCA->object->SetActive(false);
    int count = 0;
    for (const std::vector<int>& rod : rules.rods)
        count += int(rod.size());
    Fit(count);
    for (int i = 0; i < count; ++i) {
        const Ref<Game20Ring> ring = ringTemplate->Copy(ringContainer)->Find<Game20Ring>();
        // Widths are spread evenly from narrowest to widest: of 5 rings from 140 to 290, the third
        // is 215 wide. This divides by count - 1, so the rules must hold at least two rings.
        ring->Init(i + 1, narrowest + (widest - narrowest) * float(i) / float(count - 1), definedRingOuterColors.at(i),
            definedRingInnerColors.at(i));
        ring->object->SetSize({ ring->object->Size().x, high });
        rings.push_back(ring);
        // The largest falls first, so that no ring lands before those below it: of 3 rings, ring 3
        // starts at once and ring 1 after 0.2 seconds.
        MoveTo(ring, PlaceOf(i + 1), falling)
            .With(Ease::InQuad)
            .From(PlaceOf(i + 1) + Vec2 { 0, above })
            .After(apart * float(count - 1 - i));
    }
}

Vec2 Game20Board::PlaceOf(int ring) const
{
    const float floor = upholder->At().y + upholder->Size().y / 2;
    for (size_t rod = 0; rod < rules.rods.size(); ++rod)
        for (size_t level = 0; level < rules.rods[rod].size(); ++level)
            if (rules.rods[rod][level] == ring)
                return { rods.at(rod)->At().x, floor + high * (float(level) + 0.5f) };
    throw std::out_of_range("no ring " + std::to_string(ring));
}

void Game20Board::Fit(int count)
{
    constexpr float thick = 130, middle = 115, face = 260, ground = -470, belowTop = 44;
    high = count <= 3 ? thick : count == 4 ? middle : ringTemplate->Size().y;
    // Two rings of 130 make a rod of 520, and four of 115 one of 720; no rod is higher than 900.
    const float height = std::min(high * float(count) + face, 900.f);
    for (const Ref<Object>& rod : rods) {
        const Ref<Object> wood = rod->Child("Wood");
        wood->SetSize({ wood->Size().x, height });
        // The middle rises by half the height, so the foot stays at ground however long the rod
        // is.
        wood->SetAt({ 0, ground + height / 2 });
    }
    correctCA->object->SetAt({ 0, rods.front()->At().y + ground + height - belowTop });
}

Ref<Game20Ring> Game20Board::Top(int rod) const
{
    HOTFIX(rod);
    const std::vector<int>& stack = rules.rods.at(rod);
    // Rings are numbered from 1 but stored from 0, so ring 1 is the first in the list.
    return stack.empty() ? nullptr : rings.at(size_t(stack.back()) - 1);
}

void Game20Board::Arrange()
{
    HOTFIX();
    for (int i = 0; i < std::ssize(rings); ++i)
        if (rings[i]->object->At() != PlaceOf(i + 1))
            MoveTo(rings[i], PlaceOf(i + 1), 0.2f).With(Ease::InQuad);
}

float Game20Board::Cheer(int rod)
{
    HOTFIX(rod);
    constexpr float apart = 0.07f, high = 46;
    float delay = 0.25f; // The last one has to land.
    for (const int value : rules.rods.at(rod)) {
        const Ref<Object> body = rings.at(size_t(value) - 1)->body;
        // Rings hop from the lowest up, the first after 0.32 seconds and the next after 0.39. Only
        // the body moves, so the ring's own place, which Arrange compares, stays as it is.
        MoveTo(body, { 0, high }, 0.16f).After(delay += apart).Then(this, [body] {
            MoveTo(body, {}, 0.16f).With(Ease::InQuad);
        });
    }
    correctCA->object->SetAt({ rods.at(rod)->At().x, correctCA->object->At().y });
    correctCA->object->SetActive(true);
    // The time is that of the crown's first scale animation, not of the hops.
    return correctCA->scaleAnimationList[0].playTime;
}

// ---- The finger ----

int Game20Board::NearestRod(float x) const
{
    // Exactly between two rods, the one that comes first in the list wins.
    return int(std::ranges::min_element(rods, {}, [x](const Ref<Object>& rod) { return std::abs(rod->At().x - x); })
        - rods.begin());
}

void Game20Board::OnDown(int rod, const TouchEvent& touch)
{
    HOTFIX(rod, touch);
    // While a ring is held, a second finger can't take another.
    if (!Interactable || held || !Top(rod) || (only && Top(rod) != only))
        return;
    held = Top(rod);
    heldFrom = rod;
    finger = touch.finger;
    // A ring may still be falling or sliding. Its tweens are ended first, so that heldAt is where
    // it rests and nothing pulls it from the finger.
    Tween::FinishAll(*held->object);
    heldAt = held->object->At();
    held->object->SetIndex(-1);
    held->Lift(true);
    AudioManager::PlayCommon("GameClick");
    onTake();
}

void Game20Board::OnDrag(const TouchEvent& touch)
{
    HOTFIX(touch);
    // The place is reckoned from the press, not added up from drag to drag, so no error builds up.
    if (held && touch.finger == finger)
        held->object->SetAt(heldAt + touch.at - touch.pressedAt);
}

void Game20Board::OnUp(const TouchEvent& touch)
{
    HOTFIX(touch);
    if (!held || touch.finger != finger)
        return;
    // The hand is emptied before onDrop, so whatever the listener does finds no ring held.
    const Ref<Game20Ring> ring = std::exchange(held, nullptr);
    ring->Lift(false);
    onDrop(heldFrom, NearestRod(ring->object->At().x));
}
