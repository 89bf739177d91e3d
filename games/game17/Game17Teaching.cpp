/*
 * Runs the teaching steps. Game17Step speaks, then has the hand point at one balloon after another
 * until its items are gone; Game17Step3 shows a thorn that leaves by itself, then opens the
 * settlement.
 */
#include "games/game17/Game17Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"

COMPONENT(Game17Teaching, BaseTeaching)
COMPONENT(Game17Step, BaseTeachingStep)
COMPONENT(Game17Step1, Game17Step)
COMPONENT(Game17Step2, Game17Step)
COMPONENT(Game17Step3, BaseTeachingStep)

void Game17Step::Started()
{
    HOTFIX();
    for (const Ref<Game17Item>& item : items)
        item->onTapped.Add<&Game17Step::OnTapped>(this);
    SayThen(voice, [this] {
        isTrying = true;
        Invite();
    });
}

void Game17Step::Invite()
{
    hand->SetActive(true);
    // Needs an item with a balloon left; OnTapped keeps to this by erasing an emptied item before
    // it invites again.
    hand->SetWorldAt(items.front()->Left().front()->WorldAt());
}

void Game17Step::OnTapped(Ref<Game17Item> item, Ref<Object> balloon)
{
    HOTFIX(item, balloon);
    if (!isTrying)
        return OnClickEnd(trigger); // The sentence ends, as at a tap beside it.
    item->Pop(balloon);
    if (item->Left().empty()) {
        item->GoHome();
        AudioManager::PlayCommon("GameRight");
        std::erase(items, item);
    }
    if (!items.empty())
        return Invite();
    hand->SetActive(false);
    // Waits until the last piece has had its time to get home.
    Execute(Game17Item::home, [this] { Next(); });
}

void Game17Step3::Started()
{
    HOTFIX();
    // A tap is answered as wrong, but the step runs on regardless.
    item->onTapped.Add(this, [this](Ref<Game17Item> thorn, Ref<Object>) { ShowAnswer(Answer::Wrong, thorn->object); });
    SayThen("Game17_3", [this] {
        constexpr float seconds = 3;
        item->FlyAway({ 700, -1400 }, seconds);
        Execute(seconds, [this] { teaching->OpenSettle(); });
    });
}
