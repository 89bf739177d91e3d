/*
 * Leads through one small sea in four steps: submarine, stars, fish, then steering. All steps work
 * on the same map, laid out once before the first of them starts, and each adds to what the last
 * one left there.
 */
#include "games/game30/Game30Teaching.h"
#include "framework/AudioManager.h"
#include "widgets/SafeAreaMoveDown.h"

COMPONENT(Game30Teaching, BaseTeaching)
COMPONENT(Game30Step, BaseTeachingStep)
COMPONENT(Game30Step1, Game30Step)
COMPONENT(Game30Step2, Game30Step)
COMPONENT(Game30Step3, Game30Step)
COMPONENT(Game30Step4, Game30Step)

void Game30Teaching::Started()
{
    HOTFIX();
    constexpr float heading = 325;
    const float camera = SafeAreaMoveDown::topInset ? SafeAreaMoveDown::topInset() : 0;
    // Must come before Init, which places the fish.
    map->Controller.liesInWait = false; // The hand leads from star to star.
    map->Init({ .bombNum = 2, .bombSpeed = 60, .bombStartSpeed = 20, .starNum = 3 },
        object->WorldAt().y + object->Area().max.y - heading - camera);
    BaseTeaching::Started();
}

void Game30Step1::Started()
{
    HOTFIX();
    Map().Arrive();
    SayThen("Game30_1");
}

void Game30Step2::Started()
{
    HOTFIX();
    Map().ShowStars();
    SayThen("Game30_2");
}

void Game30Step3::Started()
{
    HOTFIX();
    Map().ShowBombs();
    SayThen("Game30_3");
}

void Game30Step4::Started()
{
    HOTFIX();
    trigger->SetActive(false); // It lies over the sea.
    Say("Game30_4");
    // Until now the fish stood still and drags did nothing.
    Map().isPlaying = true;
    const RoutineRef showing = StartRoutine(ShowWay(Tutorial().hand, [this] {
        const Ref<Object> star = Map().NextStar();
        // With no star left the way is empty.
        return star ? std::vector { Map().moveBg->WorldAt(), star->WorldAt() } : std::vector<Vec3>();
    }));
    Map().onDone.Add(this, [this, showing] {
        // A little longer than the half second in which the last star fades.
        constexpr float eaten = 0.6f;
        StopRoutine(showing);
        Tutorial().hand->SetActive(false);
        AudioManager::PlayCommon("GameRight");
        Execute(eaten, [this] { Map().PlayExitAnim([this] { teaching->OpenSettle(); }); });
    });
}
