/*
 * Runs three tutorial steps, each of which says its line when it starts. The third then lets the
 * child tap one of two arrows, and the centre item flies to that arrow's window. After the right
 * one the teaching goes on to OpenSettle; after the wrong one the item flies back and may be sent
 * again.
 */
#include "games/game2/Game2Teaching.h"
#include "games/framework/Answer.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game2Teaching, BaseTeaching)
COMPONENT(Game2Step1, BaseTeachingStep)
COMPONENT(Game2Step2, BaseTeachingStep)
COMPONENT(Game2Step3, BaseTeachingStep)

void Game2Step1::Started()
{
    HOTFIX();
    SayThen("Game2_1");
}

void Game2Step2::Started()
{
    HOTFIX();
    SayThen("Game2_2");
}

void Game2Step3::Started()
{
    HOTFIX();
    SayThen("Game2_3", [this] {
        for (const Ref<Object>& arrow : { correctSceneObject, incorrectSceneObject })
            UiEventListener::Get(arrow)->onClick.Set<&Game2Step3::OnTapped>(this);
        guide->SetActive(true);
    });
}

// It flies where the arrow points, and comes back from the wrong house.
void Game2Step3::OnTapped(Ref<Object> arrow)
{
    HOTFIX(arrow);
    // The first tap takes the flag down, and only the end of the flight back from a wrong window
    // sets it again, so taps during a flight or after the right answer do nothing.
    if (!std::exchange(_clickable, false))
        return;
    constexpr float flight = 0.5f;
    const bool isRight = arrow == correctSceneObject;
    const Ref<Object> window = isRight ? correctGroup : incorrectGroup;
    const Vec3 from = centerItem->WorldAt();
    guide->SetActive(false);
    Together(MoveWorldTo(centerItem, window->WorldAt(), flight),
        ScaleTo(centerItem, window->Size().x / centerItem->Size().x, flight))
        .Then(this, [this, isRight, window, from] {
            if (isRight) {
                centerItem->SetActive(false);
                Execute(ShowAnswer(Answer::Right, window), [this] { teaching->OpenSettle(); });
                return;
            }
            Execute(ShowAnswer(Answer::Wrong, centerItem), [this, from] {
                Together(MoveWorldTo(centerItem, from, flight), ScaleTo(centerItem, 1, flight)).Then(this, [this] {
                    guide->SetActive(true);
                    _clickable = true;
                });
            });
        });
}
