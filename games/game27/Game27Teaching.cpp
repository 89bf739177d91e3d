/*
 * Teaches the game in three steps: a spoken introduction, a countdown that the child starts, and a
 * robot to complete on the real board. The board is filled when the teaching is created, but
 * stands still until the third step sets isMove.
 */
#include "games/game27/Game27Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "stage/Label.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game27Teaching, BaseTeaching)
COMPONENT(Game27Step1, BaseTeachingStep)
COMPONENT(Game27Step2, BaseTeachingStep)
COMPONENT(Game27Step3, BaseTeachingStep)

void Game27Step1::Started()
{
    HOTFIX();
    SayThen("Game27_1");
}

void Game27Step2::Started()
{
    HOTFIX();
    SayThen("Game27_2", [this] {
        Finger->SetActive(true);
        UiEventListener::Get(startGameBtn)->onClick.Add(this, [this](Ref<Object>) { StartGame(); });
    });
}

void Game27Step2::StartGame()
{
    HOTFIX();
    Finger->SetActive(false);
    startGameBtn->SetActive(false);
    // Each end of the animation counts down and starts the next beat: 3, 2 and 1 are shown, and
    // the third end leads to the next step.
    timerAnim->lastEndAction.Add(this, [this] {
        if (--countDownTime > 0)
            Beat();
        else
            Next();
    });
    timerAnim->object->SetActive(true);
    Beat();
}

void Game27Step2::Beat()
{
    text->SetText(std::to_string(countDownTime));
    timerAnim->PlayAll();
    AudioManager::Instance()->PlayBeside("GameClick");
}

void Game27Step3::Started()
{
    HOTFIX();
    Init(false);
    trigger->SetActive(false); // It lies above the belts.
    Say("Game27_3");
    const Ref<Game27Board> map = teaching->Find<Game27Teaching>()->map;
    map->isMove = true;
    map->onPart.Add(this, [] { AudioManager::PlayCommon("GameRight"); });
    map->onRobot.Add(this, [this, map](Ref<Object> robot) {
        // The belts stop at the last tap, and the answer waits until the part has landed.
        map->isMove = false;
        Execute(Game27Board::jump,
            [this, robot] { Execute(0.5f + ShowAnswer(Answer::Right, robot), [this] { teaching->OpenSettle(); }); });
    });
}

Ref<Object> Game27Step3::NextPiece()
{
    HOTFIX();
    const Ref<Game27Board> map = teaching->Find<Game27Teaching>()->map;
    // While the belts stand still, there is no piece to point at.
    return map->isMove ? map->NextPart() : nullptr;
}
