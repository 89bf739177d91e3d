#include "games/game11/Game11Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include <fmt/format.h>

COMPONENT(Game11Teaching, BaseTeaching)
COMPONENT(Game11Step1, BaseTeachingStep)
COMPONENT(Game11Step, BaseTeachingStep)

void Game11Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    map->Refresh(1, 1, 1);
    lantern->Sleep();
}

void Game11Step1::Started()
{
    HOTFIX();
    constexpr float pause = 0.5f;
    Init(true);
    Execute(Say("Game11_1") + pause, [this] { Next(); });
}

void Game11Step::Started()
{
    HOTFIX();
    Tutorial().map->onTapped.Set<&Game11Step::OnTapped>(this);
    SayThen(fmt::format("Game11_{}", Index + 1), [this] {
        Tutorial().finger->SetWorldAt(Tutorial().map->Next()->WorldAt());
        Tutorial().finger->SetActive(true);
    });
}

void Game11Step::OnTapped(int card)
{
    HOTFIX(card);
    if (!isCanClick)
        return;
    OnClickEnd(trigger); // It does not wait for the end of the sentence.
    Game11MapManager& map = *Tutorial().map;
    isCanClick = !map.Tap(card);
    const float seconds = ShowAnswer(isCanClick ? Answer::Wrong : Answer::Right, map.items.at(card)->object);
    if (isCanClick)
        return;
    Tutorial().finger->SetActive(false);
    Tutorial().lantern->Warm(map.Rules().Progress());
    if (!map.Rules().IsDone()) {
        Execute(seconds, [this] { Next(); });
        return;
    }
    AudioManager::Instance()->PlayBeside("Shining");
    Tutorial().lantern->Wake();
    Execute(1, [this] { teaching->OpenSettle(); });
}
