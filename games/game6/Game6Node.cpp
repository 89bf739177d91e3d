#include "games/game6/Game6Node.h"
#include "framework/EternalAppObject.h"
#include "framework/MultilingualManager.h"
#include "games/framework/GameMap.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "utils/Linq.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(Game6Node, SingleGameBase)

static void CheckRound(const Game6Round& round, const TableCheck& check)
{
    const GameMapModel size = GameMap::SizeIn(check, round.mapConfigId);
    WantBetween("formTargetCount", round.formTargetCount, 1, 6);
    Want(round.targetMax >= round.formTargetCount * (round.formTargetCount + 1) / 2,
        "targetMax is too small for so many numbers");
    WantBetween("targetMax", round.targetMax, 1, 999);
    WantBetween("interfereCount", round.interfereCount, 0, size.mapRow * size.mapColumn - round.formTargetCount);
}
static const Table rounds { "Game6_*PassConfig", ColumnsOf<Game6Round>(), CheckEach<Game6Round, CheckRound> };

static const Table sizes { "Game6MapSizeConfig", GameMap::Columns(), GameMap::Check };

void Game6Node::InitGameDataAndPnl()
{
    HOTFIX();
    UiEventListener::Get(TargetAnim->object)->onClick.Add(this, [this](Ref<Object>) { TargetAnim->PlayAngle(0); });
}

void Game6Node::LoadRoundScene()
{
    HOTFIX();
    ClearItem();
    const bool isOne = Round().formTargetCount == 1; // Nothing is to be added up.
    SayInstead(isOne ? "Game6Same" : "briefTeach_6", isOne ? "30021006040" : "30021006030");
    wishTxt->SetText(MultilingualManager::GetTextDescribeFromId(isOne ? "30021006050" : "30021006060"));
    Wish();
}

void Game6Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (!isEnter)
        Stop(routine); // The time may end at any moment.
    if (!isEnter && IsLastRound())
        return callback(); // All stays to be seen.
    TargetAnim->PlayScale(isEnter);
    if (isEnter)
        return callback();
    for (const Ref<Game6Item>& item : allItems)
        item->GameOver();
    constexpr float seconds = 0.3f;
    After(seconds, std::move(callback));
}

void Game6Node::RoundStart()
{
    HOTFIX();
    NewPuzzle();
}

// ---- New numbers ----

void Game6Node::ClearItem()
{
    HOTFIX();
    for (const Ref<Game6Item>& item : std::exchange(allItems, {}))
        item->object->Destroy();
    currentSelectItems.clear();
}

Game6Node::Items Game6Node::RefreshMapData()
{
    HOTFIX();
    ClearItem();
    const GameMap map(gameId);
    const GameMapModel& size = map.GetTargetMapData(Round().mapConfigId);
    GameMap::SetGridLayoutGroupData(size, gridGroup);
    gridGroup->padding = {}; // The places stand in the middle, however much room is left around them.
    gridGroup->object->SetSize(size.mapSize);
    constexpr float onTablets = 0.75f;
    gridGroup->object->SetScale(EternalAppObject::Instance->isPadScreen ? onTablets : 1);
    for (int i = 0; i < size.mapRow * size.mapColumn; ++i) {
        const Ref<Object> made = itemTemplate->Copy(gridGroup->object);
        made->SetActive(true);
        allItems.push_back(made->Find<Game6Item>());
        allItems.back()->SetShadowSize(size.cellShadowSizeWidth, size.cellShadowSizeHeight);
        allItems.back()->onTapped.Add<&Game6Node::OnTapped>(this);
    }
    gridGroup->SetOn(true);
    Layout::Now(gridGroup->object);
    gridGroup->SetOn(false); // From here on they move freely.
    return allItems;
}

void Game6Node::NewPuzzle()
{
    HOTFIX();
    Interactable = false; // until all numbers are there
    if (!std::exchange(hasWish, false))
        Wish();
    RefreshMapData();
    routine = Start(CreateNumGroup());
}

// The first number is there before the round: the sentence speaks of it.
void Game6Node::Wish()
{
    HOTFIX();
    hasWish = gameRoot->curGameState != SingleGameStatu::GamePlaying;
    Controller.NewPuzzle(Round());
    targetNumTxt->SetText("");
    SeqAnim->onPlayEndCall.Set(this, [this] {
        PlayBeside("Game_Back");
        targetNumTxt->SetText(std::to_string(Controller.currentTargetNum));
    });
    SeqAnim->object->SetActive(true);
}

Routine Game6Node::CreateNumGroup()
{
    constexpr float apart = 0.06f;
    Items free = allItems;
    std::ranges::shuffle(free, Random());
    for (const int number : Controller.formNumGroup) {
        if (free.empty()) {
            WriteLog(LogKind::Error, "随机生成异常，无法找到合适的目标Item");
            break;
        }
        free.back()->Init(number, Linq::Random(colors));
        free.pop_back();
        WAIT(Seconds(apart));
    }
    Interactable = true;
}

// ---- Answers ----

void Game6Node::OnTapped(Ref<Game6Item> item)
{
    HOTFIX(item);
    if (!Interactable)
        return;
    PlayBeside("GameClick");
    item->Choose();
    currentSelectItems.push_back(item);
    switch (Controller.Choose(item->num)) {
    case Game6Controller::Sum::Right:
        return Right();
    case Game6Controller::Sum::Wrong:
        return Wrong();
    case Game6Controller::Sum::Open:
        return;
    }
}

// One of those that lead to the flower's number from where the child is
Ref<Object> Game6Node::NextPiece()
{
    HOTFIX();
    Items free;
    std::vector<int> numbers;
    for (const Ref<Game6Item>& item : allItems)
        if (item->num > 0 && !item->isDisable) {
            free.push_back(item);
            numbers.push_back(item->num);
        }
    const std::vector<int> next = Game6Controller::Fewest(numbers, Controller.currentTargetNum - Controller.numberSum);
    return next.empty() ? nullptr : free[next.front()]->drop;
}

std::string Game6Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->allRightCount));
}

constexpr float melts = 0.15f, flies = 0.3f;

void Game6Node::Right()
{
    HOTFIX();
    if (currentSelectItems.empty())
        return;
    Interactable = false;
    constexpr float shown = 0.45f, praise = 0.95f;
    const float seconds = melts * float(currentSelectItems.size() - 1) + flies;
    LetFinish(seconds + praise);
    RightAction(1, -1);
    Start(RightAnim(currentSelectItems, fmt::format("GameVoice_0{}", Random::Between(1, 4))));
    InRound(seconds + shown, [this] {
        if (!IsTimeUp())
            NewPuzzle();
    });
}

// Each melts into the next one, and the last one is the flower's number, and flies there.
Routine Game6Node::RightAnim(Items chosen, std::string voice)
{
    int total = chosen.front()->num;
    for (size_t i = 1; i < chosen.size(); ++i) {
        const Ref<Game6Item> from = chosen[i - 1], to = chosen[i];
        from->object->SetIndex(-1);
        to->object->SetIndex(-1);
        MoveWorldTo(from->Item, to->Item->WorldAt(), melts);
        WAIT(Seconds(melts));
        from->Hide();
        to->ShowSum(total += to->num);
        PlayBeside("BubbleBurst");
    }
    const Ref<Game6Item> last = chosen.back();
    const Ref<Object> flower = TargetAnim->object;
    last->object->SetIndex(-1);
    last->Effect->SetActive(true);
    Together(MoveWorldTo(last->Item, flower->WorldAt(), flies), ScaleTo(last->Item, 0.5f, flies)).With(Ease::In);
    WAIT(Seconds(flies));
    last->Hide();
    ShowRight(flower);
    PlayTempSound(voice); // It begins with the chime.
}

void Game6Node::Wrong()
{
    HOTFIX();
    if (currentSelectItems.empty())
        return;
    for (const Ref<Game6Item>& item : currentSelectItems)
        if (item != currentSelectItems.back())
            item->ShowWrongAction();
    ShowWrong(currentSelectItems.back()->drop, [this] {
        for (const Ref<Game6Item>& item : std::exchange(currentSelectItems, {}))
            item->RefreshItem();
        Controller.GiveBack();
        if (!Round().isRefresh)
            NewPuzzle();
    });
    PlayTempSound("GameVoice_05");
    WrongAction(1, -1);
}
