/*
 * Runs the two steps of a lesson: the first only speaks, the second speaks, then listens for taps
 * and shows the finger. A wrong tap may be followed by another try.
 */
#include "games/game99/Game99Teaching.h"
#include "games/framework/Answer.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game99Teaching, BaseTeaching)
COMPONENT(Game99Step1, BaseTeachingStep)
COMPONENT(Game99Step2, BaseTeachingStep)

void Game99Step1::Started()
{
    HOTFIX();
    SayThen("Game99_1");
}

void Game99Step2::Started()
{
    HOTFIX();
    SayThen("Game99_2", [this] {
        for (const Ref<Object>& one : { star, other })
            UiEventListener::Get(one)->onClick.Set<&Game99Step2::OnTapped>(this);
        finger->SetActive(true);
    });
}

void Game99Step2::OnTapped(Ref<Object> tapped)
{
    HOTFIX(tapped);
    // Once the star is found further taps do nothing, so OpenSettle is not asked for twice.
    if (isFound)
        return;
    isFound = tapped == star;
    const float seconds = ShowAnswer(isFound ? Answer::Right : Answer::Wrong, tapped);
    if (isFound)
        Execute(seconds, [this] { teaching->OpenSettle(); });
}
