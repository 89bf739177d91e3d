#include "games/game28/Game28Teaching.h"
#include "framework/AudioManager.h"
#include "widgets/Liangliang.h"

COMPONENT(Game28Teaching, BaseTeaching)
COMPONENT(Game28Step, BaseTeachingStep)
COMPONENT(Game28Step1, Game28Step)
COMPONENT(Game28Step2, Game28Step)
COMPONENT(Game28Step3, Game28Step)

void Game28Teaching::Started()
{
    HOTFIX();
    wheel->Controller.cards = { { .textureIndex = 0 }, { .textureIndex = 1 } };
    wheel->Controller.pictures = { 0, 1 };
    wheel->Load();
    Start(wheel->PlayEnter());
    BaseTeaching::Started();
}

void Game28Step1::Started()
{
    HOTFIX();
    constexpr float entering = 0.5f;
    Execute(entering, [this] {
        Wheel().FlipAll(true);
        SayThen("Game28_1", [this] {
            Wheel().FlipAll(false);
            Next();
        });
    });
}

void Game28Step2::Started()
{
    HOTFIX();
    trigger->SetActive(false); // It lies over the wheel.
    Say(voice);
    StartRoutine(LetPlace());
    StartRoutine(ShowWay(Tutorial().hand, [this] {
        const Ref<Object> card = Wheel().CardOf(Wheel().Controller.Current());
        return card ? std::vector { Wheel().CenterItem->object->WorldAt(), card->WorldAt() } : std::vector<Vec3>();
    }));
}

void Game28Step2::Disabled()
{
    if (teaching) // Both may go at once.
        Tutorial().hand->SetActive(false);
}

Routine Game28Step2::LetPlace()
{
    constexpr float turning = 0.5f;
    WAIT(Seconds(turning));
    WAIT(Wheel().ShowCenterItem());
    Next();
}

void Game28Step3::Started()
{
    HOTFIX();
    StartRoutine(Reveal());
}

Routine Game28Step3::Reveal()
{
    constexpr float pause = 0.5f;
    WAIT(Wheel().Reveal());
    AudioManager::PlayCommon("GameRight");
    const float joy = Wheel().Celebrate() + pause;
    Liangliang::Near(*object)->Feel(Mood::Glad, joy);
    WAIT(Seconds(joy));
    teaching->OpenSettle();
}
