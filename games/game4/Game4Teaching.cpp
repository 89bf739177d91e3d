#include "games/game4/Game4Teaching.h"
#include "games/framework/Answer.h"

COMPONENT(Game4Teaching, BaseTeaching)
COMPONENT(Game4Step, BaseTeachingStep)
COMPONENT(Game4Step1, Game4Step)
COMPONENT(Game4Step2, Game4Step)
COMPONENT(Game4Step3, Game4Step)

void Game4Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    sea->Fill({ .normalFishCount = 3, .feedCoolDown = 2, .fishFoodSpacing = 20, .isReturnOnRefeed = true });
    sea->Open();
}

void Game4Step::LetFeed()
{
    trigger->SetActive(false); // It lies over the sea.
    Sea().onFed.Set(this, [this](Ref<Game4Fish> fish, Game4Appetite was) {
        OnFed(ShowAnswer(was == Game4Appetite::Hungry ? Answer::Right : Answer::Wrong, fish->object));
    });
}

void Game4Step::OnFed(float seconds) { HOTFIX(seconds); }

void Game4Step1::Started()
{
    HOTFIX();
    SayThen("Game4_1", [this] {
        LetFeed();
        finger->SetWorldAt(Sea().AnyHungry()->object->WorldAt());
        finger->SetActive(true);
    });
}

void Game4Step1::OnFed(float seconds)
{
    HOTFIX(seconds);
    finger->SetActive(false);
    Execute(seconds, [this] { Next(); });
}

void Game4Step2::Started()
{
    HOTFIX();
    SayThen("Game4_2");
}

void Game4Step3::Started()
{
    HOTFIX();
    LetFeed();
    constexpr float slowly = 100;
    Sea().Swim(slowly);
}

Ref<Object> Game4Step3::NextPiece()
{
    HOTFIX();
    const Ref<Game4Fish> hungry = Sea().AnyHungry();
    return hungry ? hungry->object : nullptr;
}

void Game4Step3::OnFed(float seconds)
{
    HOTFIX(seconds);
    if (Sea().Rules().IsOver())
        Execute(seconds, [this] { teaching->OpenSettle(); });
}
