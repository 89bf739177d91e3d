#include "games/game26/Game26Teaching.h"
#include "games/framework/Answer.h"
#include "games/framework/DownloadedTables.h"
#include "stage/Tween.h"

COMPONENT(Game26Teaching, BaseTeaching)
COMPONENT(Game26TalkStep, BaseTeachingStep)
COMPONENT(Game26DragStep, Game26TalkStep)

void Game26Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    const auto puzzles = DownloadedTables::Own("Game26DataConfig", "26");
    board->Load(*MiscUtils::MathJsonByIndex(*puzzles, "0", 0));
    board->Show();
}

void Game26TalkStep::Started()
{
    HOTFIX();
    SayThen(voice);
}

void Game26DragStep::Started()
{
    HOTFIX();
    Board().Interactable = true;
    Board().only = Board().Rules().Next().chess;
    demonstrating = StartRoutine(Demonstrate());
    SayThen(voice, [this] { trigger->SetActive(false); }); // It lies over the board.
    Board().onMoved.Set(this, [this] {
        if (stepsLeft >= 0 && Board().Rules().StepsLeft() <= stepsLeft)
            End([this] { Next(); });
    });
    Board().onFinish.Set(this, [this] {
        ShowAnswer(Answer::Right, Board().gate);
        End([this] { teaching->OpenSettle(); });
    });
}

void Game26DragStep::End(std::function<void()> then)
{
    constexpr float untilItIsSeen = 0.6f;
    StopRoutine(demonstrating);
    Board().Interactable = false;
    for (const Ref<Object>& one : { finger, ghost })
        one->SetActive(false);
    Board().onMoved.Clear();
    Execute(untilItIsSeen, std::move(then));
}

Routine Game26DragStep::Demonstrate()
{
    constexpr float rest = 0.5f, slides = 1;
    while (const auto next = Board().Next()) {
        const Ref<Object> copy = next->chess->Copy(ghost);
        copy->SetWorldAt(next->chess->WorldAt());
        const Vec3 way { next->to.x - next->from.x, next->to.y - next->from.y, 0 };
        finger->SetWorldAt(next->chess->WorldAt());
        for (const Ref<Object>& one : { finger, ghost })
            one->SetActive(true);
        WAIT(Seconds(rest));
        MoveWorldTo(copy, copy->WorldAt() + way, slides);
        WAIT(MoveWorldTo(finger, finger->WorldAt() + way, slides));
        WAIT(Seconds(rest));
        copy->Destroy();
    }
}
