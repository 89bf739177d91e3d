/*
 * Teaches the game on a single road, in steps that share the road and the Movable switch of
 * Game14Teaching. Its Update drives while Movable is set; the steps set and clear it. The first
 * step frames the car and speaks. The two others place a barrier or a coin and run Meet, which
 * waits for it to come near, stops the drive, speaks and then lets the child tap. The tap changes
 * the lane and calls Switched, where the steps differ: after the barrier the next step follows,
 * while the coin has yet to be reached.
 */
#include "games/game14/Game14Teaching.h"
#include "framework/AudioManager.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game14Teaching, BaseTeaching)
COMPONENT(Game14Step1, BaseTeachingStep)
COMPONENT(Game14MeetingStep, BaseTeachingStep)
COMPONENT(Game14Step2, Game14MeetingStep)
COMPONENT(Game14Step3, Game14MeetingStep)

constexpr int rightLane = 1;

void Game14Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    road->Lay(1);
    // Must follow Lay, which puts the car in a lane by chance. The barrier and the coin both come
    // in the right lane, and the lesson counts on the car starting there.
    road->cars[0]->Take(rightLane);
}

void Game14Teaching::Update()
{
    HOTFIX();
    if (!Movable)
        return;
    // Slow from 600 down to 0, quick elsewhere. What has sunk below 0 no longer slows the drive,
    // so the way to the next thing is short.
    constexpr float quick = 400, slowFrom = near + 300;
    const bool isNear = std::ranges::any_of(road->object->FindAllBelow<Game14Item>(),
        [](const Ref<Game14Item>& item) { return item->object->At().y > 0 && item->object->At().y < slowFrom; });
    road->Move((isNear ? Speed : quick) * Clock::step);
}

void Game14Step1::Started()
{
    HOTFIX();
    const Object& car = *static_cast<Game14Teaching&>(*teaching).road->cars[0]->object;
    border->SetWorldAt(car.WorldAt());
    // Leaves 35 points free on each side of the car as it is shown, scale included.
    border->SetSize(car.Size() * car.Scale().Flat() + Vec2 { 70, 70 });
    SayThen("Game14_1");
}

// ---- What the car meets ----

Routine Game14MeetingStep::Meet(Ref<Game14Item> item, std::string voice)
{
    const Game14Car& car = *Drive().road->cars[0];
    trigger->SetActive(false); // It lies over the road. Each tap is answered, though nothing has come yet.
    Drive().road->onPress.Set(this, [&car](int) {
        AudioManager::Instance()->PlayBeside("GameClick");
        // The car shakes its head for 0.28 seconds and ends straight, without leaving its lane.
        Sequence(TurnTo(car.object, 6, 0.08f), TurnTo(car.object, -6, 0.12f), TurnTo(car.object, 0, 0.08f));
    });
    // The item is brought down by Update, so Movable must be set by now, or this would wait
    // forever.
    WAIT(When([item] { return item->object->At().y < Game14Teaching::near; }));
    Drive().road->onPress.Clear();
    // Covers the road again, so taps do not reach it while the voice speaks. LetTap takes it away
    // afterwards.
    trigger->SetActive(true);
    Drive().Movable = false;
    // Copied once, which is enough because the drive has just been stopped.
    border->SetWorldAt(item->object->WorldAt());
    strip->SetActive(true);
    SayThen(voice, [this] { LetTap(); });
}

void Game14MeetingStep::LetTap()
{
    HOTFIX();
    for (const Ref<Object>& shown : { blackMask, border, finger })
        shown->SetActive(true);
    trigger->SetActive(false); // It lies over the road.
    Drive().road->onPress.Set<&Game14MeetingStep::OnTapped>(this);
}

void Game14MeetingStep::OnTapped(int road)
{
    HOTFIX(road);
    // Comes first, so that one tap changes the lane once and a second does not take the car back.
    Drive().road->onPress.Clear();
    for (const Ref<Object>& shown : { blackMask, border, finger, strip })
        shown->SetActive(false);
    Drive().road->cars[0]->SwitchLane();
    Switched();
}

void Game14Step2::Started()
{
    HOTFIX();
    const float outOfSight = Drive().road->object->Area().Height() / 2 + 150;
    // The barrier starts 150 above the upper edge, in the lane of the car.
    StartRoutine(Meet(Drive().road->Place(Game14Thing::Barrier, rightLane, outOfSight), "Game14_2"));
}

void Game14Step2::Switched()
{
    HOTFIX();
    constexpr float watched = 1.3f;
    // Movable stays off meanwhile: the car changes its lane before a standing barrier, and the
    // next step drives on.
    Execute(watched, [this] { Next(); });
}

// The coin comes so far behind the barrier that this is passed when the child may go back.
void Game14Step3::Started()
{
    HOTFIX();
    constexpr float behind = 1200;
    Drive().Movable = true;
    Drive().road->onReach.Set<&Game14Step3::OnReached>(this);
    // The coin starts at 1500, while the barrier stands just below 300. The car went left for the
    // barrier, so the coin on the right needs another tap.
    StartRoutine(Meet(Drive().road->Place(Game14Thing::Coin, rightLane, Game14Teaching::near + behind), "Game14_3"));
}

void Game14Step3::Switched()
{
    HOTFIX();
    // Unlike with the barrier the drive goes on at once, as the coin must still come down to the
    // car.
    Drive().Movable = true;
}

void Game14Step3::OnReached(Ref<Game14Item> coin, int road)
{
    HOTFIX(coin, road);
    constexpr float watched = 1;
    coin->object->SetActive(false);
    Drive().road->cars[0]->stars->SetActive(true);
    AudioManager::PlayCommon("Shining");
    Drive().Movable = false;
    Execute(watched, [this] { teaching->OpenSettle(); });
}
