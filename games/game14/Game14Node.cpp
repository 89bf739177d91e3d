/*
 * Plays the driving game step by step: Update moves the road at the controller's speed, brings new
 * rows and turns the way driven into score. Taps and collisions arrive through the road's onPress
 * and onReach. isDriving holds from RoundStart until PlayFiniashFunc, which is called by Update or
 * PlaySceneAnimation, whichever notices the end first.
 */
#include "games/game14/Game14Node.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "widgets/CommonAnimationNew.h"
#include <fmt/format.h>

COMPONENT(Game14Node, SingleGameBase)

static void CheckRound(const Game14Round& round, const TableCheck&)
{
    // The same range as in Controller.Begin, which throws outside it.
    WantBetween("laneCount", round.laneCount, 1, 2);
    WantBetween("moveSpeed", round.moveSpeed, 50, 3000);
}
static const Table rounds { "Game14_*PassConfig", ColumnsOf<Game14Round>(), CheckEach<Game14Round, CheckRound> };

void Game14Node::InitGameDataAndPnl()
{
    HOTFIX();
    road->onPress.Add<&Game14Node::OnTwoLaneClick>(this);
    road->onReach.Add<&Game14Node::OnItemEnterCar>(this);
}

void Game14Node::LoadRoundScene()
{
    HOTFIX();
    finishObj->SetActive(false);
    color_newBar->SetActive(false);
    // Begin also sets the speed to 0, so the road rests until RoundStart lets it go.
    Controller.Begin(Round());
    road->Lay(Round().laneCount);
    if (Round().laneCount > 1)
        SayInstead("Game14Two", "30021014050");
    else if (Round().isBarrierBorn)
        SayInstead("Game14Barrier", "30021014040");
}

void Game14Node::Update()
{
    HOTFIX();
    SingleGameBase::Update();
    const float way = Controller.Speed() * Clock::step;
    // Stands before the check of the game's state, so that the road can roll on when the drive is
    // over.
    road->Move(way);
    if (gameRoot->curGameState != SingleGameStatu::GamePlaying) {
        if (isDriving)
            PlayFiniashFunc();
        return;
    }
    Controller.GatherSpeed(Clock::step);
    // A loop, because one step may make room for more than one row. Before RoundStart and after
    // the end no rows come.
    while (isDriving && road->HasRoom())
        road->Bring(Controller.NextRow());

    constexpr int distance = 2; // among what is scored
    OnePixelOdometer += way;
    if (const int whole = int(OnePixelOdometer)) {
        // Only whole points are scored, and the fraction is kept for the next step: 0.6 left over
        // and a way of 5.7 make 6.3, so 6 are scored and 0.3 stays.
        OnePixelOdometer -= float(whole);
        RightAction(whole, distance);
    }
}

// ---- A round comes and goes ----

void Game14Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    constexpr float drive = 2, breath = 0.5f, banner = 1.5f;
    if (isEnter) {
        road->DriveIn(drive);
        After(drive + breath, std::move(callback));
        return;
    }
    // If Update has not seen the end yet, it is shown now, which also sets finishedAt for the wait
    // below.
    if (isDriving)
        PlayFiniashFunc();
    // The banner gets 1.5 seconds from the end of the drive. If 0.4 of them have passed, 1.1
    // remain; if all have, the callback is due without a further wait.
    After(std::max(float(finishedAt + banner - Clock::now), 0.f), std::move(callback));
}

void Game14Node::RoundStart()
{
    HOTFIX();
    Controller.Go();
    isDriving = true;
}

void Game14Node::RoundOver()
{
    HOTFIX();
    Controller.Stop();
}

void Game14Node::PlaySceneExitAnimation(std::function<void()> callback)
{
    HOTFIX(callback);
    road->StopEngines();
    Controller.Stop();
    After(0.5f, std::move(callback));
}

// As soon as the drive ends, however it does: the road rolls on, and the cars wave their way through the confetti.
void Game14Node::PlayFiniashFunc()
{
    HOTFIX();
    // Cleared first, as both callers ask for it: so the end is shown once for each drive.
    isDriving = false;
    finishedAt = Clock::now;
    finishObj->SetActive(true);
    const int seconds = int(TimeSpent());
    // Seconds are filled up to two digits: 65 becomes 1:05.
    finishTimeText->SetText(fmt::format("{}:{:02}", seconds / 60, seconds % 60));
    road->Clear();
    const bool isWon = gameModel->currentScore >= float(gameModel->gameConfig.commonConfig.targetScore);
    if (isWon)
        PlayTempSound("GameVoice_09"); // It begins with the chime.
    constexpr float wave = 0.45f;
    color_newBar->SetActive(isWon);
    // The switches come 0.2, 0.65 and 1.1 seconds after a drive that was won. Only cars that are
    // shown take part, so one on an unused road makes no sound.
    for (int turn = 0; turn < 3 && isWon; ++turn)
        After(wave * float(turn) + 0.2f, [this] {
            for (const Ref<Game14Car>& car : road->cars)
                if (car->object->IsActive())
                    car->SwitchLane();
        });
    Controller.Go();
    constexpr float untilItRests = 2.5f; // if a module has shown it before the end
    InRound(untilItRests, [this] {
        road->StopEngines();
        Controller.Stop();
    });
}

bool Game14Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    const GameCommonConfig& level = gameModel->gameConfig.commonConfig;
    // With failSwitch the mistakes decide: if maxWrongCount is 3, the fourth ends the round.
    // Without it the round ends when the score reaches targetScore, and mistakes do not count
    // here.
    return level.failSwitch ? gameModel->allWrongCount > level.maxWrongCount
                            : gameModel->currentScore >= float(level.targetScore);
}

std::string Game14Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(gameModel->currentScore);
}

Ref<Object> Game14Node::NextPiece()
{
    HOTFIX();
    return road->CoinBeside();
}

// ---- The cars ----

void Game14Node::OnTwoLaneClick(int pressed)
{
    HOTFIX(pressed);
    // Taps are dropped while the road stands still or slows down, such as during the fading of a
    // barrier.
    if (Controller.TakesTaps())
        road->cars.at(pressed)->SwitchLane();
}

void Game14Node::OnItemEnterCar(Ref<Game14Item> item, int driven)
{
    HOTFIX(item, driven);
    // What is reached after the end no longer counts, and item may be null.
    if (gameRoot->curGameState != SingleGameStatu::GamePlaying || !item)
        return;
    const Game14Car& car = *road->cars.at(driven);
    if (item->thing == Game14Thing::Barrier)
        OnBarrierEnterCar(item, car);
    else if (item->thing == Game14Thing::Coin)
        OnCoinEnterCar(item, car);
}

static void PlayAnew(const Ref<Object>& effect)
{
    // Switched off first, so that an effect still shown from the last time starts again.
    effect->SetActive(false);
    effect->SetActive(true);
}

// All stand still until the barrier is gone.
void Game14Node::OnBarrierEnterCar(Ref<Game14Item> barrier, const Game14Car& car)
{
    HOTFIX(barrier, car);
    PlayAnew(car.flash);
    // The speed falls to 0 at once, and taps are refused until Go. Then the cars gather speed from
    // rest again.
    Controller.Stop();
    // Set before PlayAll, so that the end of the fading finds it. Go is called from here, which
    // makes the stop last as long as the fading does.
    barrier->fading->lastEndAction.Set(this, [this, barrier] {
        barrier->object->SetActive(false);
        Controller.Go();
    });
    barrier->fading->PlayAll();
    ShowWrong(barrier->object);
    WrongAction(1, -1);
}

void Game14Node::OnCoinEnterCar(Ref<Game14Item> coin, const Game14Car& car)
{
    HOTFIX(coin, car);
    constexpr int aCoin = 1; // among what is scored
    coin->object->SetActive(false);
    PlayAnew(car.stars);
    PlayTempSound("Shining");
    // One right action, like a point of the way, but passed on with aCoin where Update passes
    // distance.
    RightAction(1, aCoin);
}
