/*
 * Runs the rounds of the road game. LoadRoundScene builds the whole road and a mixed copy and
 * gives both to the map, RoundStart shows the whole one for a while, and GameStart closes it and
 * lets the child tap. From then on ItemClick changes the model first and the view after it, until
 * CheckVictory leads to Arrive. Interactable holds back taps on tiles and on the button, and
 * Trigger is on while the child has the map open.
 */
#include "games/game15/Game15Node.h"
#include "framework/TipManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "widgets/Liangliang.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(Game15Node, SingleGameBase)

static void CheckRound(const Game15Round& round, const TableCheck& check)
{
    const Json& boards = check.Beside("Game15MapDataConfig");
    const Json& row = boards[size_t(std::clamp(round.RoundId, 1, int(boards.Count()))) - 1];
    const GameMapModel size = GameMap::SizeIn(check, row["map"].TryGetInt("MapId", 1));
    Game15Model board(row, size.mapRow, size.mapColumn);
    const int tiles = int(board.items.size());
    // A board of 9 tiles wants at least 5 turns, since AssignItemsRotateNum turns nothing for 4 or
    // fewer. The upper bound also keeps the minimum from passing the maximum.
    WantBetween("MinRoatationCount", round.MinRoatationCount, tiles / 2 + 1, round.MaxRoatationCount);
    board.MixUp(round);
}
static const Table rounds { "Game15_*PassConfig", ColumnsOf<Game15Round>(), CheckEach<Game15Round, CheckRound> };
static const Table sizes { "Game15MapSizeConfig", GameMap::Columns(), GameMap::Check };
static const Table texts { "Game15LanguageConfig", { { "Index" }, { "ChineseSimplified" }, { "English" } } };

void Game15Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->onClick.Add<&Game15Node::ItemClick>(this);
    UiEventListener::Get(BtnTarget->object)->onClick.Add(this, [this](Ref<Object>) {
        if (Interactable) {
            PlayBeside("GameClick");
            ShowTargetMap(true);
        }
    });
    UiEventListener::Get(Trigger)->onClick.Add(this, [this](Ref<Object>) { ShowTargetMap(false); });
}

// ---- A round ----

void Game15Node::LoadRoundScene()
{
    HOTFIX();
    const std::optional<Json> boards = GetJsonData("Game15MapDataConfig");
    // RoundId counts from 1, the rows from 0. If it is out of range, boardId keeps its value,
    // which is 1 before any round has set it.
    if (boards && Round().RoundId >= 1 && Round().RoundId <= int(boards->Count()))
        boardId = Round().RoundId;
    else // The last one comes once more.
        WriteLog(
            LogKind::Error, fmt::format("Game41配表错误 ，RoundId不正确，服务器下发{},配表关数不够", Round().RoundId));
    const Json& row = boards.value()[boardId - 1];
    const GameMapModel size = GameMap(gameId).GetTargetMapData(row["map"].TryGetInt("MapId", 1));
    const Game15Model whole(row, size.mapRow, size.mapColumn);
    model = whole;
    model.MixUp(Round());
    map->MapInit(whole, model, size);
}

void Game15Node::RoundStart()
{
    HOTFIX();
    Interactable = false; // until the road lies on the board
    constexpr float opening = 0.4f, looking = 2;
    BtnTarget->object->SetActive(true);
    // Called on the map itself and not through this class's own ShowTargetMap, which would switch
    // Trigger on: a tap could then close the map before the child has had its look.
    map->ShowTargetMap(true);
    InRound(opening + looking, [this] { GameStart(); });
    const int whole = gameRoot->IsEnableFailure() ? gameModel->gameConfig.commonConfig.gameTime
                                                  : gameModel->gameConfig.gameDataToStarConfig.timeToStar2;
    // Counted from the start of the round, so the 2.4 seconds of looking are part of it. The
    // division is one of integers: 61 gives 30.
    InRound(float(whole / 2), [this] { map->CurrentStartItem()->SetAngerImg(); });
}

void Game15Node::GameStart()
{
    HOTFIX();
    map->ShowTargetMap(false);
    map->MapEnterAnim();
    constexpr float coming = 0.45f, reading = 1;
    // In the first round both the timer and the tip get this, and either may come first. It only
    // sets a flag, so a second call changes nothing.
    const auto open = [this] { Interactable = true; };
    const bool isFirst = gameModel->currentRoundIndex == 0;
    InRound(isFirst ? reading : coming, open);
    if (isFirst) // Later on it would only be in the way. A tap closes it.
        TipManager::OpenTip(TipType::SimpleTip, GetLanguage("410002"), reading, open);
}

void Game15Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    // Nothing is played on entering, as GameStart brings the tiles in later. The callback must
    // still be called, or whoever waits for it would not go on.
    if (isEnter || !isRoundSuccess)
        return callback();
    if (IsLastRound()) // The treasure is still seen.
        return callback();
    Start(map->Leave(std::move(callback)));
}

void Game15Node::Arrive()
{
    HOTFIX();
    constexpr float turning = 0.2f, looking = 0.6f;
    After(turning, [this] { map->Run([this] { liangliang->Feel(Mood::Glad); }); });
    Praise();
    // The last tile needs its turn before the duckling sets out, and the child a moment to look
    // after it: a run of 2 seconds makes 2.8 in all.
    LetFinish(turning + map->RunTime() + looking);
    RightAction(1, -1);
}

void Game15Node::RoundOver()
{
    HOTFIX();
    ShowTargetMap(false);
    BtnTarget->object->SetActive(false);
}

std::string Game15Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(model.items.size()));
}

// ---- The child ----

void Game15Node::ShowTargetMap(bool isShown)
{
    HOTFIX(isShown);
    map->ShowTargetMap(isShown);
    Trigger->SetActive(isShown);
    BtnTarget->SetColor(isShown ? OnDowncolor : OnUpcolor);
}

void Game15Node::ItemClick(int tile)
{
    HOTFIX(tile);
    const std::vector<int> turned = model.Turned(tile);
    // One tile still turning is enough to drop the tap, even if it is only a linked one. The model
    // is not touched then, so it can't run ahead of what is seen.
    if (!Interactable || map->IsInRotate(turned))
        return;
    model.Click(tile);
    map->ClickRotate(turned);
    PlayBeside("GameEnterOrExit");
    if (model.CheckVictory())
        return Arrive();
    if (turned.size() > 1)
        Tell("Game15Linked", "30021015040");
    constexpr float afterThought = 1; // It may only turn on.
    // The model is asked when the second is over, not now, so a tap made in between counts, too.
    InRound(afterThought, [this] {
        if (model.IsJoined())
            Tell("Game15All", "30021015050"); // The treasure is near, and yet the road is not whole.
    });
}

Ref<Object> Game15Node::NextPiece()
{
    HOTFIX();
    const int next = Trigger->IsShown() ? -1 : model.Next();
    return next < 0 ? nullptr : map->TileAt(next);
}

// Only the whole road ends it, whatever a module counts as a mistake.
bool Game15Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    // Target is 1, so a single counted right action ends the round; single taps on the way there
    // are not reported as right or wrong.
    return gameModel->curRoundRightCount >= Round().Target();
}

// 亮亮's words stand where the button is, which makes way.
void Game15Node::Tell(std::string_view voice, std::string_view textId)
{
    constexpr float reading = 4;
    Explain(voice, textId);
    // The button goes only if the bubble did come up after Explain; otherwise it keeps its place.
    BtnTarget->object->SetActive(!liangliang->object->Child("Bubble")->IsActive());
    InRound(reading, [this] {
        EndExplanation();
        BtnTarget->object->SetActive(true);
    });
}
