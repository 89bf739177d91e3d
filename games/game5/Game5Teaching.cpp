#include "games/game5/Game5Teaching.h"
#include "games/framework/DownloadedTables.h"
#include "games/teaching/FingerTeaching.h"

COMPONENT(Game5Teaching, BaseTeaching)
COMPONENT(Game5Step, BaseTeachingStep)
COMPONENT(Game5Step1, Game5Step)
COMPONENT(Game5Step2, Game5Step)
COMPONENT(Game5Step2_1, Game5Step)

void Game5Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    const std::optional<Json> figures = DownloadedTables::Own("Game5MapDateConfig", "5");
    board->LoadRound(*MiscUtils::MathJsonByIndex(figures.value(), std::to_string(mapID), "PassID"));
    board->Show();
    board->onOver.Add(this, [this] { OpenSettle(); });
}

void Game5Step::End()
{
    Tutorial().finger->object->SetActive(false);
    Board().onDrop.Clear();
    Board().LightHome(false);
    Board().onTarget.Clear();
    Next();
}

void Game5Step1::Started()
{
    HOTFIX();
    SayThen("Game5_1");
}

// ---- A piece ----

void Game5Step2::Started()
{
    HOTFIX();
    placed = Board().Rules().CountPlaced();
    Board().onDrop.Set<&Game5Step2::OnDrop>(this);
    if (voice.empty())
        return LetTry();
    Board().LightHome(true);
    SayThen(voice, [this] {
        LetTry();
        StartRoutine(ShowWay(Tutorial().finger->object, [this] { return NextWay(); }));
    });
}

Ref<Object> Game5Step2::NextPiece()
{
    HOTFIX();
    if (!voice.empty()) // It has a hand of its own.
        return nullptr;
    if (Board().IsTargetShown())
        return Board().btnTarget;
    const Ref<Game5Item> next = Board().Next();
    return next ? next->object : nullptr;
}

std::vector<Vec3> Game5Step2::NextWay()
{
    HOTFIX();
    if (Board().IsTargetShown())
        return { Board().btnTarget->WorldAt() };
    const Ref<Game5Item> next = Board().Next();
    return next ? std::vector<Vec3> { next->object->WorldAt(), next->home } : std::vector<Vec3>(); // It may lie wrong.
}

void Game5Step2::OnDrop()
{
    HOTFIX();
    constexpr float untilItLies = 0.4f;
    const bool isLast = voice.empty(); // It ends with the figure, also when a piece was taken back.
    Board().LightHome(!isLast);
    if (isLast || Board().Rules().CountPlaced() <= placed || Board().Rules().ChangeDone())
        return;
    placed = int(Board().Rules().pieces.size()); // Another one may follow at once.
    Execute(untilItLies, [this] { End(); });
}

// ---- The finished picture ----

void Game5Step2_1::Started()
{
    HOTFIX();
    constexpr int untilItIsHidden = -1;
    LetTry();
    Say("Game5_11");
    Board().onTarget.Set<&Game5Step2_1::OnTarget>(this);
    Tutorial().finger->PlayClick(Board().btnTarget->WorldAt(), untilItIsHidden);
}

void Game5Step2_1::OnTarget()
{
    HOTFIX();
    if (!Board().IsTargetShown())
        return End();
    Say("Game5_12");
    TeachingHintTxt->SetText("再点一下，就回来啦！");
}
