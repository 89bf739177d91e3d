#include "games/game14/Game14Node.h"
#include "games/framework/BriefTeach.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Clock.h"
#include "widgets/CommonAnimationNew.h"
#include <fmt/format.h>

COMPONENT(Game14Node, SingleGameBase)

static void CheckRounds(const TableCheck& check)
{
    const std::vector<Game14Round> all = RowsOf<Game14Round>(check.rows);
    for (size_t i = 0; i < all.size(); ++i)
        if (all[i].laneCount < 1 || all[i].laneCount > 2)
            check.complain(i, "there are one or two roads");
}
static const Table rounds { "Game14_*PassConfig", ColumnsOf<Game14Round>(), CheckRounds };

void Game14Node::InitGameDataAndPnl()
{
    HOTFIX();
    road->onPress.Add<&Game14Node::OnTwoLaneClick>(this);
    road->onReach.Add<&Game14Node::OnItemEnterCar>(this);
}

void Game14Node::LoadRoundScene()
{
    HOTFIX();
    Controller.Begin(Round());
    road->Lay(Round().laneCount);
    if (!gameRoot->briefTeach)
        return;
    if (Round().laneCount > 1)
        gameRoot->briefTeach->SayInstead("Game14Two", "30021014050");
    else if (Round().isBarrierBorn)
        gameRoot->briefTeach->SayInstead("Game14Barrier", "30021014040");
}

void Game14Node::Update()
{
    SingleGameBase::Update();
    const float way = Controller.Speed() * Clock::step;
    road->Move(way);
    if (gameRoot->curGameState != SingleGameStatu::GamePlaying)
        return;
    Controller.GatherSpeed(Clock::step);
    while (road->HasRoom())
        road->Bring(Controller.NextRow());

    constexpr int distance = 2; // among what is scored
    OnePixelOdometer += way;
    if (const int whole = int(OnePixelOdometer)) {
        OnePixelOdometer -= float(whole);
        RightAction(whole, distance);
    }
}

// ---- A round comes and goes ----

void Game14Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    constexpr float drive = 2, breath = 0.5f, celebration = 6;
    if (isEnter) {
        road->DriveIn(drive);
        After(drive + breath, std::move(callback));
        return;
    }
    PlayFiniashFunc(true);
    After(celebration, [this, callback = std::move(callback)] {
        PlayFiniashFunc(false);
        callback();
    });
}

void Game14Node::PlayFiniashFunc(bool isShow)
{
    HOTFIX(isShow);
    finishObj->SetActive(isShow);
    if (!isShow)
        return color_newBar->SetActive(false);
    const int seconds = int(TimeSpent());
    finishTimeText->SetText(fmt::format("{}:{}", seconds / 60, seconds % 60));
    road->Clear();
    const bool isWon = gameModel->currentScore >= float(gameModel->gameConfig.commonConfig.targetScore);
    if (isWon)
        PlayTempSound("GameVoice_09"); // It begins with the chime.
    constexpr float rollOut = 2.5f;
    After(rollOut, [this, isWon] {
        Controller.Stop();
        road->StopEngines();
        color_newBar->SetActive(isWon);
    });
}

bool Game14Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    const GameCommonConfig& level = gameModel->gameConfig.commonConfig;
    return level.failSwitch ? gameModel->allWrongCount > level.maxWrongCount
                            : gameModel->currentScore >= float(level.targetScore);
}

// ---- The cars ----

void Game14Node::OnTwoLaneClick(int pressed)
{
    HOTFIX(pressed);
    if (Controller.Speed() > 0)
        road->cars[pressed]->SwitchLane();
}

void Game14Node::OnItemEnterCar(Ref<Game14Item> item, int driven)
{
    HOTFIX(item, driven);
    if (gameRoot->curGameState != SingleGameStatu::GamePlaying)
        return;
    const Game14Car& car = *road->cars[driven];
    if (item->thing == Game14Thing::Barrier)
        OnBarrierEnterCar(item, car);
    else
        OnCoinEnterCar(item, car);
}

static void PlayAnew(const Ref<Object>& effect)
{
    effect->SetActive(false);
    effect->SetActive(true);
}

// All stand still until the barrier is gone.
void Game14Node::OnBarrierEnterCar(Ref<Game14Item> barrier, const Game14Car& car)
{
    HOTFIX(barrier, car);
    PlayAnew(car.flash);
    Controller.Stop();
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
    RightAction(1, aCoin);
}
