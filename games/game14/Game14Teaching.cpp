#include "games/game14/Game14Teaching.h"
#include "framework/AudioManager.h"
#include "stage/Clock.h"

COMPONENT(Game14Teaching, BaseTeaching)
COMPONENT(Game14Step1, BaseTeachingStep)
COMPONENT(Game14MeetingStep, BaseTeachingStep)
COMPONENT(Game14Step2, Game14MeetingStep)
COMPONENT(Game14Step3, Game14MeetingStep)

constexpr int rightLane = 1;
constexpr float near = 300; // Here the car stops before it.

void Game14Teaching::Started()
{
    BaseTeaching::Started();
    road->Lay(1);
    road->cars[0]->Take(rightLane);
}

void Game14Teaching::Update()
{
    if (Movable)
        road->Move(Speed * Clock::step);
}

// ---- What the car meets ----

Routine Game14MeetingStep::Meet(Ref<Game14Item> item, std::string voice)
{
    WAIT(When([item] { return item->object->At().y < near; }));
    Drive().Movable = false;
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

void Game14MeetingStep::OnTapped(int)
{
    HOTFIX(0);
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
    StartRoutine(Meet(Drive().road->Place(Game14Thing::Barrier, rightLane, outOfSight), "Game14_2"));
}

void Game14Step2::Switched()
{
    constexpr float watched = 1.3f;
    Execute(watched, [this] { Next(); });
}

// The coin comes so far behind the barrier that this is passed when the child may go back.
void Game14Step3::Started()
{
    HOTFIX();
    constexpr float behind = 1200;
    Drive().Movable = true;
    Drive().road->onReach.Set<&Game14Step3::OnReached>(this);
    StartRoutine(Meet(Drive().road->Place(Game14Thing::Coin, rightLane, near + behind), "Game14_3"));
}

void Game14Step3::OnReached(Ref<Game14Item> coin, int)
{
    HOTFIX(coin, 0);
    constexpr float watched = 1;
    coin->object->SetActive(false);
    Drive().road->cars[0]->stars->SetActive(true);
    AudioManager::PlayCommon("Shining");
    Drive().Movable = false;
    Execute(watched, [this] { teaching->OpenSettle(); });
}
