/*
 * Puts the sea on screen and turns touches and collisions into play. Init builds one piece for
 * each star and fish of the controller, in the same order, so an index means the same in both.
 * Update copies the fish's places from the controller to their pieces, while drags move the
 * submarine directly. `isPlaying` gates steering, swimming and collisions; `isDrag` only blocks
 * steering and further hits for a moment after a sting. The owner sets `isPlaying` once the
 * submarine has arrived, and learns of stings and the end through onHit and onDone.
 */
#include "games/game30/Game30MapManager.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "stage/Area.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Random.h"
#include <algorithm>
#include <cmath>

COMPONENT(Game30MapManager, Component)

static void Sound(std::string_view name) { AudioManager::Instance()->PlayBeside(name); }

void Game30MapManager::Created()
{
    Touch::On(object)->onClick.Add<&Game30MapManager::OnClick>(this);
    Touch::On(object)->onDrag.Add<&Game30MapManager::OnDrag>(this);
    // Only the steering finger gives up its place; lifting another one changes nothing.
    Touch::On(object)->onDragEnd.Add(this, [this](const TouchEvent& touch) {
        if (touch.finger == finger)
            finger = none;
    });
}

void Game30MapManager::Init(const Game30Round& round, float top)
{
    HOTFIX(round, top);
    Controller.Init(round, object->Area().Size(), object->OnPlane({ 0, top }).y);
    UIUtils::DestroyChildren(starItemParent);
    UIUtils::DestroyChildren(bombItemParent);
    AllStarItmes.clear();
    AllBombItems.clear();
    isPlaying = false;
    moveBg->SetActive(false);
    for (int i = 0; i < std::ssize(Controller.stars); ++i) {
        const Ref<Object> star = starItemTf->Copy(starItemParent);
        star->SetAt(Controller.stars[i]);
        star->FindBelow<Label>(Object::WithHidden)->SetText(std::to_string(i + 1));
        star->Find<Area>()->onBegin.Add(this, [this, i](Ref<Area> other) {
            if (moveBg.Get() == other->object)
                OnPassed(i);
        });
        // Eating hangs on staying, not on entering: a star whose turn comes while the submarine
        // already lies over it is still eaten. OnPassed hangs on entering, so its tone sounds once
        // a visit.
        star->Find<Area>()->onStay.Add(this, [this, i](Ref<Area> other) {
            if (moveBg.Get() == other->object)
                OnStar(i);
        });
        AllStarItmes.push_back(star);
    }
    for (const Game30Controller::Bomb& one : Controller.bombs) {
        const Ref<Object> bomb = bombItemTf->Copy(bombItemParent);
        bomb->SetAt(one.at);
        bomb->Find<Area>()->onBegin.Add(this, [this, bomb](Ref<Area> other) {
            if (moveBg.Get() == other->object)
                OnBomb(bomb);
        });
        AllBombItems.push_back(bomb);
    }
}

void Game30MapManager::PopIn(const std::vector<Ref<Object>>& pieces, std::function<void(size_t piece)> then)
{
    for (size_t i = 0; i < pieces.size(); ++i) {
        pieces[i]->SetActive(true);
        ScaleTo(pieces[i], 1, 0.4f).From(0.f).After(Random::Between(0.f, 0.5f)).With(Ease::Pop).Then(this, [then, i] {
            if (then)
                then(i);
        });
    }
}

void Game30MapManager::ShowStars()
{
    HOTFIX();
    Sound("RoundRefresh");
    PopIn(AllStarItmes);
}

void Game30MapManager::ShowBombs()
{
    HOTFIX();
    PopIn(AllBombItems, [this](size_t bomb) {
        // The pop-in ends later, and by then Init may have laid out fewer fish.
        if (bomb < Controller.bombs.size())
            Controller.bombs[bomb].isAwake = true;
    });
}

Ref<Object> Game30MapManager::NextStar() const
{
    return Controller.IsDone() ? nullptr : AllStarItmes.at(Controller.index);
}

void Game30MapManager::Update()
{
    HOTFIX();
    // Before the check, so fish that have popped in already gain speed while the submarine is
    // still arriving.
    Controller.SpeedUp(Clock::step);
    if (!isPlaying)
        return;
    Controller.AutoMove(Clock::step);
    for (size_t i = 0; i < std::min(AllBombItems.size(), Controller.bombs.size()); ++i) {
        const Game30Controller::Bomb& bomb = Controller.bombs[i];
        AllBombItems[i]->SetAt(bomb.at);
        AllBombItems[i]->SetAngles({ 0, bomb.targetPos.x > bomb.at.x ? 0.f : 180.f, 0 });
    }
}

// ---- The submarine ----

Tween Game30MapManager::Arrive()
{
    HOTFIX();
    // Half the sea's width from its middle, plus the submarine's own, so that it starts out of
    // sight on the left.
    const float outside = object->Area().Width() / 2 + moveBg->Size().x;
    Turn(false);
    isDrag = true;
    moveBg->SetActive(true);
    return MoveTo(moveBg, {}, 1).From(Vec2 { -outside, 0 }).With(Ease::Out);
}

void Game30MapManager::PlayExitAnim(std::function<void()> callback)
{
    HOTFIX(callback);
    constexpr float back = 200;
    isPlaying = false;
    for (const Ref<Object>& bomb : AllBombItems)
        ScaleTo(bomb, 0, 0.3f);
    const Vec2 from = moveBg->At(), ahead { isLeft ? -1.f : 1.f, 0 };
    // The whole width, not half: it may start at the far edge and has to cross all of the sea.
    const float outside = object->Area().Width() + moveBg->Size().x;
    Sequence(MoveTo(moveBg, from - ahead * back, 0.4f).With(Ease::OutSine),
        MoveTo(moveBg, from + ahead * outside, 0.6f).With(Ease::In))
        .Then(this, std::move(callback));
}

// A tap does not send it anywhere: it leans to where that was, and wants to be taken there.
void Game30MapManager::OnClick(const TouchEvent& touch)
{
    HOTFIX(touch);
    constexpr float lean = 60, there = 0.2f;
    const Vec2 way = object->OnPlane(touch.at) - moveBg->At();
    if (!isPlaying || way.Length() < 1)
        return;
    Turn(way.x < 0);
    Tween::StopAll(*body);
    // Turn has already mirrored the submarine, so forward is positive x on either side. A tap 100
    // to the left gives (100, 0), and the body leans 60 ahead, which is left on screen.
    const Vec2 ahead { std::abs(way.x), way.y }; // It looks there.
    Sequence(MoveTo(body, ahead * (lean / way.Length()), there), MoveTo(body, {}, there));
}

// It follows every movement of the finger, so it never leaps.
void Game30MapManager::OnDrag(const TouchEvent& touch)
{
    HOTFIX(touch);
    // The first finger to drag takes the wheel, even while steering is blocked, and can go on with
    // it once the block ends.
    if (finger == none)
        finger = touch.finger;
    if (!isPlaying || !isDrag || touch.finger != finger)
        return;
    constexpr float firm = 16; // Fingers tremble.
    lean = std::clamp(lean + touch.moved.x, -firm, firm);
    // The clamp makes this comparison exact. After a long way right, `lean` is 16; 10 back leaves
    // 6 and no turn, and only 32 back reaches -16 and turns it left.
    if (std::abs(lean) == firm)
        Turn(lean < 0);
    const Rect& area = Controller.LimitArea;
    const Vec2 at = moveBg->At() + touch.moved;
    moveBg->SetAt({ std::clamp(at.x, area.min.x, area.max.x), std::clamp(at.y, area.min.y, area.max.y) });
}

void Game30MapManager::Turn(bool left)
{
    isLeft = left;
    moveBg->SetAngles({ 0, left ? 180.f : 0.f, 0 });
}

// ---- What it meets ----

void Game30MapManager::OnStar(int star)
{
    HOTFIX(star);
    // The order matters: Eat moves on to the next star, so it must not run while the sea is at
    // rest. It refuses any star but the next, which makes the repeated calls from onStay harmless.
    if (!isPlaying || !Controller.Eat(star))
        return;
    const Ref<Object> piece = AllStarItmes[star];
    Sound("GameEnterOrExit");
    PlayNote(star, 1, 1);
    ShowSign(Answer::Right, piece);
    FadeTo(piece, 0, 0.5f);
    MoveTo(piece, moveBg->At(), 0.5f);
    if (!Controller.IsDone())
        return;
    isPlaying = false; // Nothing stings the winner.
    onDone();
}

// From star to star it is a higher one of the same five tones, so that all of them are a little tune.
void Game30MapManager::PlayNote(int star, float pitch, float volume) const
{
    constexpr int tones[] = { 0, 2, 4, 7, 9 }, octave = 12;
    const auto tone = [&](int number) { return number / 5 * octave + tones[number % 5]; };
    // Counted in half tones. Three stars play 0, 2 and 4. With 20 the last would be 45, so all go
    // down by 33 and it ends at 12, twice the plain pitch.
    const int lowest = std::min(0, octave - tone(int(Controller.stars.size()) - 1)); // The last one is not too shrill.
    AudioManager::Instance()->PlayBeside(
        "ColliderGold", pitch * std::exp2(float(lowest + tone(star)) / float(octave)), volume);
}

// Its own tone, low and soft: not yet. Small children see which one it should have been.
void Game30MapManager::OnPassed(int star)
{
    HOTFIX(star);
    constexpr int few = 5;
    // The next star itself is left to OnStar, and those before it are eaten.
    if (!isPlaying || star <= Controller.index)
        return;
    PlayNote(star, 0.5f, 0.4f);
    if (std::ssize(Controller.stars) <= few)
        JumpForJoy(NextStar());
}

void Game30MapManager::OnBomb(Ref<Object> bomb)
{
    HOTFIX(bomb);
    if (!isPlaying)
        return;
    Sound("ColliderFish");
    PlayFadeAnim(bomb);
    CheckWrong();
}

void Game30MapManager::CheckWrong()
{
    HOTFIX();
    // While the last sting hurts, another fish still sounds and flashes, but neither counts nor
    // makes the pause longer.
    if (!isDrag)
        return;
    DelaySubmarineItem();
    onHit();
}

void Game30MapManager::PlayFadeAnim(Ref<Object> bomb)
{
    HOTFIX(bomb);
    // The fish may still be popping in or flashing from an earlier touch; stopped halfway it would
    // keep a wrong size, hence the scale.
    Tween::StopAll(*bomb);
    bomb->SetScale(1);
    Sequence(FadeTo(bomb, 0.2f, 0.5f).From(1.f), FadeTo(bomb, 1, 0.5f)).Repeat(2);
}

void Game30MapManager::DelaySubmarineItem()
{
    HOTFIX();
    constexpr float frozen = 0.5f;
    isDrag = false;
    After(frozen, [this] { isDrag = true; });
    wrongAnim->SetActive(true);
    FadeTo(wrongAnim, 0, frozen).From(1.f);
}
