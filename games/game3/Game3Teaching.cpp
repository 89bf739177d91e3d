/*
 * Drives a short tutorial: the first step only speaks, while the two tap steps speak and then wait
 * for HP taps on one object. These share LetTap and OnTapped, and differ in their voice line and
 * in what follows the last tap: the next step, or the settle screen.
 */
#include "games/game3/Game3Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game3Teaching, BaseTeaching)
COMPONENT(Game3Step1, BaseTeachingStep)
COMPONENT(Game3TapStep, BaseTeachingStep)
COMPONENT(Game3Step2, Game3TapStep)
COMPONENT(Game3Step3, Game3TapStep)

void Game3Step1::Started()
{
    HOTFIX();
    SayThen("Game3_1");
}

void Game3TapStep::LetTap(std::string_view voice, std::function<void()> then)
{
    done = std::move(then);
    SayThen(voice, [this] {
        UiEventListener::Get(Item)->onClick.Set<&Game3TapStep::OnTapped>(this);
        Finger->SetActive(true);
    });
}

void Game3TapStep::OnTapped(Ref<Object> tapped)
{
    HOTFIX(tapped);
    // At 0 the answer is already showing; a further tap must not run `done` twice.
    if (HP == 0)
        return;
    SeqAnim->SetActive(false); // It begins anew.
    SeqAnim->SetActive(true);
    if (--HP > 0) {
        AudioManager::PlayCommon("GameRight");
        return;
    }
    Finger->SetActive(false);
    Execute(ShowAnswer(Answer::Right, Item), done);
}

void Game3Step2::Started()
{
    HOTFIX();
    LetTap("Game3_2", [this] { Next(); });
}

void Game3Step3::Started()
{
    HOTFIX();
    LetTap("Game3_3", [this] { teaching->OpenSettle(); });
}
