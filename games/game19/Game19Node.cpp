/*
 * Runs a round in which trains leave their gates and are judged at the house they reach.
 * LoadRoundScene gives the board its map, and RoundStart then starts a SendTrains routine for each
 * gate on it, so the map has to be there first. The routines put trains on the board and set them
 * going; an arrival comes back through onArrive, and OnArrive marks the house and counts the
 * answer. The routines go on until PlaySceneAnimation, at the end of a round, or GamePause stops
 * them.
 */
#include "games/game19/Game19Node.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include "widgets/Liangliang.h"

COMPONENT(Game19Node, SingleGameBase)

static void CheckRound(const Game19Round& round, const TableCheck& check)
{
    check.Row("Game19MapDateConfig", round.mapID);
    WantBetween("moveSpeed", round.moveSpeed, 20, 2000);
    WantBetween("genCnt", round.genCnt, 1, 1000);
    Want(round.genGroupCnt >= 1 && round.genCnt >= round.genGroupCnt && round.genGroupTime.size() >= 2
            && round.genObjTime.size() >= 2,
        "no schedule can be made of this");
}
static const Table rounds { "Game19_*PassConfig", ColumnsOf<Game19Round>(), CheckEach<Game19Round, CheckRound> };

std::vector<float> Game19Round::GenActorGroup() const
{
    const auto draw = [](const std::vector<float>& limits) { return Random::Between(limits.at(0), limits.at(1)); };
    std::vector<float> waits;
    if (genGroupCnt < 1 || genCnt < genGroupCnt)
        return waits;
    // Trains left over by the division join the last group. With 5 trains in 2 groups inGroup is
    // 2: trains 0 and 2 begin a group, and train 4 begins none, as 4 / 2 is not below 2. The check
    // above keeps inGroup at 1 or more, so nothing is divided by zero.
    const int inGroup = genCnt / genGroupCnt;
    for (int i = 0; i < genCnt; ++i) {
        const bool beginsGroup = i % inGroup == 0 && i / inGroup < genGroupCnt;
        waits.push_back(draw(genObjTime) + (beginsGroup ? draw(genGroupTime) : 0));
    }
    return waits;
}

void Game19Node::InitGameDataAndPnl()
{
    HOTFIX();
    board->onArrive.Add<&Game19Node::OnArrive>(this);
}

void Game19Node::LoadRoundScene()
{
    HOTFIX();
    const std::optional<Json> maps = GetJsonData("Game19MapDateConfig");
    const Json* map = maps ? MiscUtils::MathJsonByIndex(*maps, Round().mapID, "MapID") : nullptr;
    Want(map, "there is no map " + Round().mapID);
    board->LoadRound(*map);
}

void Game19Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter)
        return callback();
    for (const RoutineRef& one : departures)
        Stop(one);
    constexpr float seconds = 0.4f; // Who is on the way still puffs on.
    After(seconds, std::move(callback));
}

void Game19Node::RoundStart()
{
    HOTFIX();
    departures.clear();
    for (const int gate : board->controller.GetUse(Game19Type::STARTPOINT))
        departures.push_back(Start(SendTrains(gate)));
}

Routine Game19Node::SendTrains(int gate)
{
    HOTFIX_ROUTINE(gate);
    std::vector<int> homes = board->controller.GetUse(Game19Type::TARGET);
    // Without the house that the rails lead to now, the first train gets home only if a switch is
    // turned. A lone house stays in the list, or there would be none to choose.
    if (homes.size() > 1)
        std::erase(homes, board->controller.HouseAhead(gate)); // The first train needs the child at once.
    // Drawn once for each gate, then used again and again: five waits are taken in the order 0 1 2
    // 3 4 1 2 3 4 1. A single one repeats itself, and an empty list sends no train.
    const std::vector<float> waits = Round().GenActorGroup();
    constexpr float opening = 1.5f, pause = 2;
    WAIT(Seconds(opening));
    board->OpenGates();
    WAIT(Seconds(pause - opening));
    // All begin anew but the first wait, which is for the very first train.
    for (size_t i = 0; i < waits.size(); i = i + 1 < waits.size() ? i + 1 : std::min(waits.size() - 1, size_t(1))) {
        const Ref<Game19Train> train = board->GenActor(gate, Linq::Random(homes));
        homes = board->controller.GetUse(Game19Type::TARGET);
        constexpr float sentence = 1.5f; // The game's own is heard to its end.
        InRound(sentence, [this] { ExplainSwitch(); });
        WAIT(Seconds(waits[i]));
        board->Move(train, Round().moveSpeed);
        WAIT(Seconds(pause));
    }
}

// When for the first time a train would get to the wrong house
void Game19Node::ExplainSwitch()
{
    constexpr int explained = 3; // levels
    if (gameLevel > explained)
        return;
    // A switch that is right already needs 0 taps, and one that nobody comes to gives none, which
    // is negative; neither is explained.
    for (const int cell : board->controller.GetUse(Game19Type::SWITCH))
        if (board->Taps(board->Top(cell)) > 0) {
            Explain("Game19Turn", "30021019040");
            return liangliang->PointAt(board->Top(cell));
        }
}

void Game19Node::HelpResponse()
{
    HOTFIX();
    constexpr float seconds = 3;
    // The timer of an earlier call would otherwise end the help too soon: called again after 2
    // seconds, it lasts until second 5 and not 3.
    Stop(helping);
    board->TakeAll(true);
    helping = After(seconds, [this] { board->TakeAll(false); });
}

void Game19Node::GamePause()
{
    HOTFIX();
    for (const RoutineRef& one : departures)
        Stop(one);
    board->Stand();
}

void Game19Node::ChangeRoundOver()
{
    HOTFIX();
    if (gameRoot->curGameState == SingleGameStatu::GameAnimationPlaying || AllActorIsDie())
        gameRoot->SetGameStatu(SingleGameStatu::GameRoundOver);
}

std::string Game19Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

void Game19Node::OnArrive(Ref<Game19Train> train)
{
    HOTFIX(train);
    if (!Interactable)
        return;
    const Game19Actor& actor = train->actor;
    const Ref<Object> house = board->Top(actor.cell);
    // Houses are compared by TargetID, not by cell, so a train is also right at another house with
    // the same one.
    const auto name = [&](int cell) { return board->controller.grids[cell].TargetID; };
    const bool isRight = board->controller.grids[actor.cell].takesAll || name(actor.cell) == name(actor.home);
    ShowResult(actor.cell, isRight);
    if (isRight) {
        ShowRight(house);
        PlayTempSound("trainenter");
        RightAction(1, -1);
    } else {
        ShowWrong(house);
        WrongAction(1, -1);
    }
}

// A tick stays until the next train comes there. A cross goes by itself: the next one may live there.
void Game19Node::ShowResult(int house, bool isRight)
{
    HOTFIX(house, isRight);
    for (const char* mark : { "Right", "Wrong" })
        board->Top(house)->Child(mark)->SetActive(false);
    board->Top(house)->Child(isRight ? "Right" : "Wrong")->SetActive(true);
}
