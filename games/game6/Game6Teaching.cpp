#include "games/game6/Game6Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "stage/Tween.h"

COMPONENT(Game6Teaching, BaseTeaching)
COMPONENT(Game6Step1, BaseTeachingStep)
COMPONENT(Game6Step2, BaseTeachingStep)
COMPONENT(Game6Step, BaseTeachingStep)
COMPONENT(Game6Step3, Game6Step)
COMPONENT(Game6Step4, Game6Step)

void Game6Step1::Started()
{
    HOTFIX();
    SayThen("Game6_1");
}

void Game6Step2::Started()
{
    HOTFIX();
    SayThen("Game6_2");
}

void Game6Step::LetTap(std::string_view voice, std::function<void()> then)
{
    tapped = std::move(then);
    for (const Ref<Game6Item>& drop : drops)
        drop->onTapped.Set<&Game6Step::OnTapped>(this);
    SayThen(voice, [this] {
        finger->SetActive(true);
        _clickable = true;
    });
}

void Game6Step::OnTapped(Ref<Game6Item> drop)
{
    HOTFIX(drop);
    if (!_clickable)
        return OnClickEnd(trigger); // It is eager to try.
    if (drop != wanted) {
        ShowAnswer(Answer::Wrong, drop->drop);
        return;
    }
    _clickable = false;
    finger->SetActive(false);
    AudioManager::PlayCommon("GameClick");
    drop->Choose();
    tapped();
}

void Game6Step3::Started()
{
    HOTFIX();
    LetTap("Game6_3", [this] { Execute(0.5f, [this] { Next(); }); });
}

void Game6Step4::Started()
{
    HOTFIX();
    Mask->SetActive(true);
    LetTap("Game6_4", [this] { Melt(); });
}

void Game6Step4::Melt()
{
    HOTFIX();
    constexpr float melting = 0.2f, all = 1.2f;
    Mask->SetActive(false);
    MoveWorldTo(one->Item, wanted->Item->WorldAt(), melting);
    Execute(melting, [this] {
        one->Item->SetActive(false);
        wanted->ShowSum(one->num + wanted->num);
        wanted->Effect->SetActive(true);
        ShowAnswer(Answer::Right, wanted->drop);
    });
    Execute(all, [this] { teaching->OpenSettle(); });
}
