/*
 * Leads through three steps on one shared board. The first shows the star and hides it, the second
 * lets the child tap its card with a finger pointing there, and the third turns the board over and
 * asks once more. LetTap serves both tapping steps: it listens to the board until the star is
 * found, then hands on what comes next.
 */
#include "games/game13/Game13Teaching.h"
#include "games/framework/Answer.h"
#include "games/framework/MapFlip.h"

COMPONENT(Game13Teaching, BaseTeaching)
COMPONENT(Game13Step, BaseTeachingStep)
COMPONENT(Game13Step1, Game13Step)
COMPONENT(Game13Step2, Game13Step)
COMPONENT(Game13Step3, Game13Step)

void Game13Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    map->RefreshMapData(1, 1);
    map->PlayEnterAnimation();
}

void Game13Step::LetTap(std::function<void()> found)
{
    trigger->SetActive(false); // It lies over the board.
    Map().onTapped.Set(this, [this, found = std::move(found)](Ref<Game13Item> card) {
        // A card that is face up already is passed over, so a wrong one answers once, and the
        // listener stays for the star.
        if (!card->TurnUp())
            return;
        ShowAnswer(card->isTarget ? Answer::Right : Answer::Wrong, card->object);
        if (!card->isTarget)
            return;
        Map().onTapped.Clear();
        Execute(1, found);
    });
}

// The star comes out, and hides again.
void Game13Step1::Started()
{
    HOTFIX();
    Init(true);
    StartRoutine(ShowStar());
}

Routine Game13Step1::ShowStar()
{
    constexpr float pause = 0.8f, seen = 1;
    const float said = Say("Game13_1");
    WAIT(Seconds(pause));
    Map().FlipTargets(true);
    // The star stays until the sentence is over and one second more. If said is 3, that is 2.2 + 1
    // seconds; if it is 0.5, the difference counts as 0 and one second remains.
    WAIT(Seconds(std::max(said - pause, 0.f) + seen));
    Map().FlipTargets(false);
    WAIT(Seconds(pause));
    Next();
}

// A tap may have ended the first step at any time, also while the star was coming out.
void Game13Step2::HideStar()
{
    for (const Ref<Game13Item>& card : Map().nowItems) {
        // Has to come before face is read, because a flip under way changes face only when its
        // Show runs.
        Tween::FinishAll(*card->object);
        if (card->face == Game13Face::Answer)
            card->Flip(Game13Face::Normal);
    }
}

void Game13Step2::Started()
{
    HOTFIX();
    HideStar();
    SayThen("Game13_2", [this] {
        LetTap([this] { Next(); });
        for (const Ref<Game13Item>& card : Map().nowItems)
            if (card->isTarget)
                finger->SetWorldAt(card->object->WorldAt());
        finger->SetActive(true);
    });
}

// The same cards, turned over before the child's eyes
void Game13Step3::Started()
{
    HOTFIX();
    // The board turns while the sentence is spoken; taps count only after the sentence.
    StartRoutine(Turn());
    SayThen("Game13_3", [this] { LetTap([this] { teaching->OpenSettle(); }); });
}

Ref<Object> Game13Step3::NextPiece()
{
    HOTFIX();
    // Nothing is offered while the trigger still lies over the board, nor once the star's card is
    // face up.
    for (const Ref<Game13Item>& card : Map().nowItems)
        if (card->isTarget && !trigger->IsActive() && card->face == Game13Face::Normal)
            return card->object;
    return nullptr;
}

Routine Game13Step3::Turn()
{
    // The cards tapped in the second step are still face up, and TurnUp would refuse them.
    for (const Ref<Game13Item>& card : Map().nowItems)
        if (card->face != Game13Face::Normal)
            card->Flip(Game13Face::Normal);
    WAIT(Seconds(0.5f));
    WAIT(FlipMap(Map().object, MapFlipType::HorizontalFlip));
}
