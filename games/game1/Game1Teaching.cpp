#include "games/game1/Game1Teaching.h"
#include "framework/AudioManager.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game1Teaching, BaseTeaching)
COMPONENT(Game1Step, BaseTeachingStep)
COMPONENT(Game1Step1, Game1Step)
COMPONENT(Game1Step2, Game1Step)
COMPONENT(Game1Step3, Game1Step)
COMPONENT(Game1_2Step1, Game1Step)
COMPONENT(Game1_2Step2, Game1Step)
COMPONENT(Game1_2Step3, Game1Step)

template <auto method, class T> static void OnTap(Ref<Object> tile, T* step)
{
    UiEventListener::Get(tile)->onClick.Set<method>(step);
}

void Game1Step::Listen(std::string_view voice)
{
    Init(true);
    Execute(Say(voice), [this] { Next(); });
}

void Game1Step::Finish(Ref<CommonAnimationNew> tile)
{
    AudioManager::Instance()->PlayTempSound("GameRight", "CommonResources");
    tile->scaleAnimationList[0].endAction.Set(teaching.Get(), [tutorial = teaching] { tutorial->OpenSettle(); });
    tile->PlayScale(0);
}

void Game1Step::TellWrong(Ref<CommonAnimationNew> wrongAnim)
{
    AudioManager::Instance()->PlayTempSound("GameWrong", "CommonResources");
    wrongAnim->PlayAll();
}

// ---- Level 1 ----

void Game1Step3::Started()
{
    HOTFIX();
    Init(true, [this] {
        AudioManager::Instance()->StopTargetTempSound("Game1_3");
        LetTap();
    });
    Execute(Say("Game1_3"), [this] { LetTap(); });
}

void Game1Step3::LetTap()
{
    OnTap<&Game1Step3::ItemClick>(Item, this);
    Finger->SetActive(true);
}

void Game1Step3::ItemClick(Ref<Object> tapped)
{
    HOTFIX(tapped);
    if (std::exchange(isClick, false))
        Finish(CommonCa);
}

// ---- Level 2 ----

void Game1_2Step1::Started()
{
    HOTFIX();
    Init(false);
    Execute(Say("Game1_2_1"), [this] { SetIsCan(true); });
}

void Game1_2Step2::Started()
{
    HOTFIX();
    Init(false);
    OnTap<&Game1_2Step2::ItemClick>(item, this);
    OnTap<&Game1_2Step2::WrongClick>(item1, this);
    OnTap<&Game1_2Step2::WrongClick>(item2, this);
}

void Game1_2Step2::ItemClick(Ref<Object> tapped)
{
    HOTFIX(tapped);
    if (!std::exchange(isClick, false))
        return;
    AudioManager::Instance()->PlayTempSound("GameRight", "CommonResources");
    rightAnim->PlayAll();
    Execute(Say("Game1_2_2"), [this] { SetIsCan(true); });
}

void Game1_2Step2::WrongClick(Ref<Object> tapped)
{
    HOTFIX(tapped);
    if (isClick)
        TellWrong(wrongAnim);
}

void Game1_2Step3::Started()
{
    HOTFIX();
    Init(false);
    Execute(Say("Game1_2_3"), [this] {
        OnTap<&Game1_2Step3::ItemClick>(item, this);
        OnTap<&Game1_2Step3::WrongClick>(item1, this);
        OnTap<&Game1_2Step3::WrongClick>(item2, this);
    });
}

void Game1_2Step3::ItemClick(Ref<Object> tapped)
{
    HOTFIX(tapped);
    if (std::exchange(isClick, false))
        Finish(CommonCa);
}

void Game1_2Step3::WrongClick(Ref<Object> tapped)
{
    HOTFIX(tapped);
    if (isClick)
        TellWrong(wrongAnim);
}
