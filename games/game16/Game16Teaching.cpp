/*
 * Plays a lesson on one fixed garden with two bars: the bars are framed, then the ball flies by
 * itself, then the pupil taps the flower it will reach. The steps hold no garden of their own;
 * they work on the pass of the lesson and ask it for cells and for the exit.
 */
#include "games/game16/Game16Teaching.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"

COMPONENT(Game16Teaching, BaseTeaching)
COMPONENT(Game16Step, BaseTeachingStep)
COMPONENT(Game16Step1, Game16Step)
COMPONENT(Game16Step2, Game16Step)
COMPONENT(Game16Step3, Game16Step)

void Game16Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    Show();
}

//     ·  1  2  3  ·
//     →  6  7  \  9
//    10 11 12 13 14        The ball flies into 15.
//    15 16 17  / 19
//     · 21 22 23  ·
void Game16Teaching::Show()
{
    HOTFIX();
    Game16Garden garden;
    // Cells are numbered row by row with the border counted, so 3 by 3 becomes 5 by 5, and 8 is
    // row 1, column 3. From 5 the ball goes right to 8, down to 18 and left to 15.
    garden.Place(3, 3, 5, { { 8, Game16EjectorDirection::LowerLeft }, { 18, Game16EjectorDirection::UpperLeft } });
    gamePass->Show(1, garden);
    gamePass->ShowEjection(true);
    gamePass->OnShowEjectionEnd({});
}

void Game16Step1::Started()
{
    HOTFIX();
    constexpr int bars[] = { 8, 18 };
    // Frames and bars are paired by index, so the list can hold two frames at most.
    for (size_t i = 0; i < frames.size(); ++i)
        frames[i]->SetWorldAt(Pass().Controls[bars[i]]->object->WorldAt());
    SayThen("Game16_1");
}

void Game16Step2::Started()
{
    HOTFIX();
    Init(true);
    StartRoutine(ShowWay());
}

Routine Game16Step2::ShowWay()
{
    HOTFIX_ROUTINE();
    Say("Game16_2");
    WAIT(Pass().Shoot(Exit()));
    SetIsCan(true);
}

void Game16Step3::Started()
{
    HOTFIX();
    // The ball has already flown in this garden, so it is laid out anew before the pupil is asked.
    Lesson().Show();
    SayThen("Game16_3", [this] {
        trigger->SetActive(false); // It lies over the garden.
        Pass().OnShowEjectionEnd(Pass().Garden().Awake(0));
        Pass().onSelectTarget.Set<&Game16Step3::OnSelectTarget>(this);
        finger->SetWorldAt(Pass().Controls[Exit()]->object->WorldAt());
        finger->SetActive(true);
    });
}

void Game16Step3::OnSelectTarget(int flower)
{
    HOTFIX(flower);
    if (flower != Exit()) {
        // The handler and the finger stay as they are, so the pupil can tap again.
        ShowAnswer(Answer::Wrong, Pass().Controls[flower]->object);
        return;
    }
    finger->SetActive(false);
    StartRoutine(Finish());
}

Routine Game16Step3::Finish()
{
    // The order matters: the ball arrives before the flower is marked right, and the lesson
    // settles after the last flower has woken.
    WAIT(Pass().Shoot(Exit()));
    ShowAnswer(Answer::Right, Pass().Controls[Exit()]->object);
    WAIT(Pass().VictoryDisplay(Exit()));
    teaching->OpenSettle();
}
