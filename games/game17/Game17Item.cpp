/*
 * Carries one piece down the sky and tells its listeners when it is tapped or has landed. Fall
 * sets it going and Update moves it by the clock while no finger is on it. A tap pops nothing
 * here: the listener gets the balloon and decides. FlyAway and GoHome end the fall first and leave
 * the rest to tweens, which hide the object when they are done.
 */
#include "games/game17/Game17Item.h"
#include "framework/AudioManager.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game17Item, Component)

void Game17Item::Created()
{
    for (const Ref<Object>& balloon : balloons->Children())
        HearTaps(balloon);
    HearTaps(rider); // Small children tap the face.
    Show();
}

void Game17Item::HearTaps(Ref<Object> part)
{
    const Ref<UiEventListener> listener = UiEventListener::Get(part);
    listener->onDown.Add(this, [this](Ref<Object>) { ++fingers; });
    listener->onUp.Add(this, [this](Ref<Object> lifted) {
        // Fall sets the count to 0 even if a finger is still down; lifting that finger must not
        // bring it below 0.
        fingers = std::max(fingers - 1, 0);
        const std::vector<Ref<Object>> left = Left();
        // The thorn ball is asked about first, since it has no balloons left either. A tap on the
        // rider counts for the first balloon that is whole.
        if (IsThorn())
            onTapped(this, nullptr);
        else if (!left.empty())
            onTapped(this, lifted == rider ? left.front() : lifted);
    });
}

std::vector<Ref<Object>> Game17Item::Left() const
{
    HOTFIX();
    std::vector<Ref<Object>> left = balloons->Children();
    std::erase_if(left, [](const Ref<Object>& balloon) { return !balloon->Child("Whole")->IsActive(); });
    return left;
}

void Game17Item::Show()
{
    HOTFIX();
    // Shuffled anew, so the colours change from fall to fall. There must be at least as many
    // sprites as balloons, as each balloon takes the next one.
    std::ranges::shuffle(sprites, Random());
    auto sprite = sprites.begin();
    for (const Ref<Object>& balloon : balloons->Children()) {
        balloon->Child("Whole")->SetActive(true);
        balloon->Child("Whole/Skin")->Find<Picture>()->SetSprite(*sprite++);
    }
    cloud->SetActive(false);
    object->SetScale(1);
}

void Game17Item::Fall(Vec2 from, Vec2 to, float time)
{
    HOTFIX(from, to, time);
    object->SetActive(true);
    // Before the tween, because Show sets the scale to 1 and undoes the cloud and the shrinking of
    // GoHome.
    Show();
    object->SetAt(from);
    ScaleTo(object, 1, 0.4f).With(Ease::Pop).From(0.f);
    way = to - from;
    seconds = time;
    fallen = 0;
    fingers = 0;
    isFalling = true;
}

void Game17Item::Update()
{
    HOTFIX();
    if (!isFalling || fingers > 0)
        return;
    // The share of the way for this step: 0.02 of 4 seconds is 0.005, so the fall takes 200 steps.
    // The time must be above 0.
    const float part = Clock::step / seconds;
    object->SetAt(object->At() + way * part);
    fallen += part;
    if (fallen < 1)
        return;
    // Cleared before the event, so that a listener can call Fall again at once without its new
    // fall being stopped here.
    isFalling = false;
    onLanded(this);
}

void Game17Item::Pop(Ref<Object> balloon)
{
    HOTFIX(balloon);
    AudioManager::Instance()->PlayBeside("Game17_balloon_explosion");
    balloon->Child("Whole")->SetActive(false);
    balloon->Child("Burst")->SetActive(true);
}

void Game17Item::FlyAway(Vec2 to, float time)
{
    HOTFIX(to, time);
    isFalling = false;
    // The target is an offset from where the piece is now, not a place in the sky.
    MoveTo(object, object->At() + to, time).With(Ease::In).Then(this, [this] { object->SetActive(false); });
}

void Game17Item::GoHome(Ref<Object> star)
{
    HOTFIX(star);
    cloud->SetActive(true);
    // Shrinking and moving take the same time and run side by side, so the piece has its final
    // size as it arrives.
    ScaleTo(object, star ? 0.15f : 0.7f, home);
    if (!star)
        return FlyAway({ 0, 2200 }, home);
    isFalling = false;
    MoveWorldTo(object, star->WorldAt(), home).With(Ease::InOut).Then(this, [this] { object->SetActive(false); });
}
