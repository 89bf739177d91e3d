/*
 * Runs the steps of two tutorials, which speak a sentence, wait for the tile without a twin, or do
 * both. LetTap stores what follows and listens on the item and its twins; OnTapped shows the sign
 * and runs the stored part only for the item. Until LetTap has run, found is empty, so taps do
 * nothing and NextPiece points at nothing.
 */
#include "games/game1/Game1Teaching.h"
#include "games/framework/Answer.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game1Teaching, BaseTeaching)
COMPONENT(Game1Step, BaseTeachingStep)
COMPONENT(Game1Step1, Game1Step)
COMPONENT(Game1Step2, Game1Step)
COMPONENT(Game1Step3, Game1Step)
COMPONENT(Game1_2Step1, Game1Step)
COMPONENT(Game1_2Step2, Game1Step)
COMPONENT(Game1_2Step3, Game1Step)

void Game1Step::LetTap(std::function<void()> then)
{
    found = std::move(then);
    UiEventListener::Get(item)->onClick.Set<&Game1Step::OnTapped>(this);
    for (const Ref<Object>& twin : twins)
        UiEventListener::Get(twin)->onClick.Set<&Game1Step::OnTapped>(this);
}

Ref<Object> Game1Step::NextPiece()
{
    HOTFIX();
    return isClick && found ? item : nullptr;
}

void Game1Step::OnTapped(Ref<Object> tile)
{
    HOTFIX(tile);
    if (!isClick || !found) // No tap counts yet.
        return;
    // Only the right tile clears isClick. After a wrong one the next tap still counts; after the
    // right one, further taps end at the check above.
    isClick = tile != item;
    const float seconds = ShowAnswer(isClick ? Answer::Wrong : Answer::Right, tile);
    if (!isClick)
        Execute(seconds, found);
}

void Game1Step1::Started()
{
    HOTFIX();
    SayThen("Game1_1");
}

void Game1Step2::Started()
{
    HOTFIX();
    SayThen("Game1_2");
}

// ---- Level 1 ----

void Game1Step3::Started()
{
    HOTFIX();
    SayThen("Game1_3", [this] {
        LetTap([this] { Finish(); });
        Finger->SetActive(true);
    });
}

Ref<Object> Game1Step3::NextPiece()
{
    HOTFIX();
    return nullptr; // The hand is there.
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
    LetTap([this] { Execute(Say("Game1_2_2"), [this] { SetIsCan(true); }); });
}

void Game1_2Step3::Started()
{
    HOTFIX();
    Init(false);
    // LetTap waits for the sentence here, while in the step before the tap brings the sentence.
    Execute(Say("Game1_2_3"), [this] { LetTap([this] { Finish(); }); });
}
