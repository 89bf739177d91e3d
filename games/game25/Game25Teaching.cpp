/*
 * Lets the child pay a fixed price in the real shop, step by step. The teaching lays the money out
 * first; the steps then set their own answer to a tap, and the last one lets the rules name each
 * piece to point at until the price is paid.
 */
#include "games/game25/Game25Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "widgets/HollowOutMask.h"

COMPONENT(Game25Teaching, BaseTeaching)
COMPONENT(Game25Step, BaseTeachingStep)
COMPONENT(Game25Step1, Game25Step)
COMPONENT(Game25Step3, Game25Step)

void Game25Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    shop->rules.Place(200, { 500, 100, 100 });
    shop->Offer();
    shop->ShowMoney();
}

void Game25Step::Light()
{
    HOTFIX();
    Tutorial().blackMask->SetTarget(border);
    PointAt(border);
}

void Game25Step::PointAt(Ref<Object> piece)
{
    HOTFIX(piece);
    Tutorial().finger->SetWorldAt(piece->WorldAt());
    Tutorial().finger->SetActive(true);
}

void Game25Step1::Started()
{
    HOTFIX();
    Light();
    Shop().onTapped.Set(this, [this](int) { OnClickEnd(trigger); });
    Init(true);
    constexpr float pause = 1; // to look at it
    Execute(Say(voice) + pause, [this] { Next(); });
}

void Game25Step3::Started()
{
    HOTFIX();
    Light();
    Tutorial().finger->SetActive(false);
    Shop().onTapped.Set<&Game25Step3::OnTapped>(this);
    SayThen("Game25_3", [this] { PointAt(Shop().Next()); });
}

void Game25Step3::OnTapped(int piece)
{
    HOTFIX(piece);
    if (isPaid)
        return;
    OnClickEnd(trigger); // It does not wait for the end of the sentence.
    AudioManager::PlayCommon("GameClick");
    Shop().rules.Toggle(piece);
    Shop().ShowSelection();
    // If the five is taken first, Next points to it again to be given back, and then to the two
    // ones.
    if (const Ref<Object> next = Shop().Next())
        return PointAt(next);
    // Later taps stop at the check above, so the settlement is scheduled once.
    isPaid = true;
    Tutorial().finger->SetActive(false);
    Tutorial().blackMask->object->SetActive(false);
    Shop().Cheer();
    Execute(ShowAnswer(Answer::Right, Shop().plate) + 0.5f, [this] { teaching->OpenSettle(); });
}
