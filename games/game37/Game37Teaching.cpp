/*
 * Teaches the game on a tiny maze in two steps. Game37Teaching builds the garden and plays its
 * entrance, the first step only speaks, and the second explains the way of rolling and then sets
 * isPlaying, so the ball lies still until that has been said. Reaching the house shows the right
 * answer and opens the settlement.
 */
#include "games/game37/Game37Teaching.h"
#include "framework/MultilingualManager.h"
#include "games/framework/Answer.h"
#include "stage/Clock.h"
#include "stage/Input.h"

COMPONENT(Game37Teaching, BaseTeaching)
COMPONENT(Game37Step1, BaseTeachingStep)
COMPONENT(Game37Step2, BaseTeachingStep)

// The way lies sideways: on one that leads down the ball would come home by itself.
void Game37Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    constexpr float cellSize = 190;
    // The middle row reads hedge, start, house, hedge: the ball starts in cell 5 and the house is
    // cell 6, one cell to the right.
    map->Init(Game37Controller({ .row = 3,
                  .rank = 4,
                  .itemShows = { 1, 1, 1, 1, 1, 0, 0, 1, 1, 1, 1, 1 },
                  .startOrEnd = { 0, 0, 0, 0, 0, 1, 2, 0, 0, 0, 0, 0 } }),
        cellSize);
    map->PlayEnterAnim([] {});
}

void Game37Step1::Started()
{
    HOTFIX();
    SayThen("Game37_1");
}

void Game37Step2::Started()
{
    HOTFIX();
    const Ref<Game37MapManager> map = static_cast<Game37Teaching&>(*teaching).map;
    map->onHome.Set(this, [this, map] {
        // One second longer than the answer takes to show, so that it can be seen to its end.
        const float shines = 1 + ShowAnswer(Answer::Right, map->Home());
        Execute(shines, [this] { teaching->OpenSettle(); });
    });
    hint->onChanged.Set<&Game37Step2::TellWay>(this);
    TellWay(hint->Show(true));
    StartRoutine(ShowHolding());
}

void Game37Step2::TellWay(Game37Hint::Way way)
{
    HOTFIX(way);
    const bool hasKeys = way == Game37Hint::Keys;
    if (hasKeys)
        sentence->SetText(MultilingualManager::GetTextDescribeFromId("30021037050"));
    Execute(Say(hasKeys ? "Game37_3" : "Game37_2"),
        [map = static_cast<Game37Teaching&>(*teaching).map] { map->isPlaying = true; });
}

// The ball rolls as long as a key is held: the hand keeps it down until a finger does.
Routine Game37Step2::ShowHolding()
{
    HOTFIX_ROUTINE();
    if (!finger) // Content from before has none.
        co_return;
    constexpr float holds = 2, rest = 0.8f;
    const auto isWanted = [this, map = static_cast<Game37Teaching&>(*teaching).map] {
        return map->isPlaying && key->IsShown() && Input::Fingers().empty();
    };
    for (;;) {
        WAIT(When(isWanted));
        finger->object->SetWorldAt(key->WorldAt());
        finger->PlayDown();
        // The hand lifts after 2 seconds, or sooner when a real finger touches the screen, the key
        // goes away or the ball is home. After 0.8 seconds of rest the loop waits for its turn
        // again.
        WAIT(When([isWanted, end = Clock::now + double(holds)] { return Clock::now >= end || !isWanted(); }));
        finger->object->SetActive(false);
        WAIT(Seconds(rest));
    }
}
