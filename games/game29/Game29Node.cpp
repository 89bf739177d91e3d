/*
 * Runs the rounds: loads a board, turns touches into a stroke and shows how it ends. Both events
 * of the finger lead to Draw, which lets the controller judge the cell, has the map redrawn and
 * then asks whether the stroke is stuck or has won. The finger is closed while a scene comes or
 * goes, and RoundStart opens it again. The round table is checked here too, against the boards and
 * sizes that it points to.
 */
#include "games/game29/Game29Node.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/Liangliang.h"
#include <algorithm>
#include <fmt/format.h>

COMPONENT(Game29Node, SingleGameBase)

static void CheckRound(const Game29Round& round, const TableCheck& check)
{
    const Json& boards = check.Beside("Game29MapDataConfig");
    WantBetween("RoundId", round.RoundId, 1, double(boards.Count()));
    // RoundId counts from 1 and the list from 0: round 5 has boards[4].
    const Game29Controller board(boards[size_t(round.RoundId) - 1]);
    const GameMapModel size = GameMap::SizeIn(check, round.MapConfigId);
    // The map takes its columns from the board but its extent from the size table, so both have to
    // agree on the width.
    Want(size.mapColumn == board.board.row, "its board has another width");
}
static const Table rounds { "Game29_*PassConfig", ColumnsOf<Game29Round>(), CheckEach<Game29Round, CheckRound> };
static const Table sizes { "Game29MapSizeConfig", GameMap::Columns(), GameMap::Check };

void Game29Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->finger->onDown.Add(this, [this](int cell) {
        PlayBeside("GameClick");
        Draw(cell, true);
    });
    map->finger->onEnter.Add(this, [this](int cell) { Draw(cell, false); });
}

void Game29Node::LoadRoundScene()
{
    HOTFIX();
    const std::optional<Json> boards = GetJsonData("Game29MapDataConfig");
    const int place = Round().RoundId;
    // If there is no such board, the error is logged and the model keeps the one it had, with an
    // empty stroke.
    if (boards && place >= 1 && place <= int(boards->Count()))
        game29DataModel = Game29Controller((*boards)[size_t(place) - 1]);
    else
        WriteLog(LogKind::Error, fmt::format("game 29 has no board {}", place));
    game29DataModel.selectItems.clear();
    // ShowDeadEnd may explain itself once more on the new board.
    Forget("Game29Stuck");
    // The sum grows from board to board. One of 12 cells with 2 gaps adds 3: the gaps and the
    // start.
    DepthValue += int(std::ranges::count(game29DataModel.board.isShow, 0)) + 1;
    map->Init(game29DataModel, GameMap(gameId).GetTargetMapData(Round().MapConfigId));
}

void Game29Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    map->finger->SetOpen(false);
    // This may run after the method has returned, so it holds its own copies of isEnter and
    // callback.
    const auto go = [this, isEnter, callback] {
        // The creature is still at scale 0 while the board comes in, and it wakes when the board
        // has arrived.
        mapAnim->lastEndAction.Set(this, [this, isEnter, callback] {
            if (isEnter)
                map->Pop();
            callback();
        });
        PlayBeside("GameEnterOrExit");
        mapAnim->PlayPoint(isEnter ? 0 : 1);
    };
    // Three cases: entering, or leaving a won board, plays the animation at once. Leaving the last
    // board after a win calls back directly, so that board stays in sight. Leaving without success
    // first shows wrongAnim for 1.1 seconds.
    if (isEnter || isRoundSuccess)
        return !isEnter && IsLastRound() ? callback() : go();
    constexpr float reading = 1.1f;
    wrongAnim->object->SetActive(true);
    After(reading, go);
}

void Game29Node::RoundStart()
{
    HOTFIX();
    map->finger->SetOpen(true);
}

std::string Game29Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(DepthValue));
}

void Game29Node::Draw(int cell, bool isDown)
{
    HOTFIX(cell, isDown);
    // A touch can also shorten the stroke. The length from before tells the two apart, and the
    // sound belongs to growth alone.
    const size_t before = game29DataModel.selectItems.size();
    if (!Interactable)
        return;
    // A refused touch makes the head nod, to show where the stroke goes on. A refused cell that
    // the finger merely slides over passes without a sign, or the head would nod all along the
    // way.
    if (!(isDown ? game29DataModel.Down(cell) : game29DataModel.Enter(cell))) {
        if (isDown)
            map->Nod();
        return;
    }
    map->Show(game29DataModel);
    if (game29DataModel.selectItems.size() > before)
        PlayBeside("GameAddGrid");
    if (game29DataModel.IsStuck())
        ShowDeadEnd();
    if (game29DataModel.IsWon())
        ShowWon();
}

void Game29Node::ShowDeadEnd()
{
    HOTFIX();
    constexpr float reading = 2.5f;
    constexpr std::string_view told = "30021029040";
    liangliang->Interject(GetLanguage(told), reading); // each time; on each board it is said once, too
    Explain("Game29Stuck", told, [this] { return !game29DataModel.IsStuck(); });
    PlayBeside("GameWrong3");
    map->Shake();
    liangliang->Feel(Mood::Thinking, 2);
}

// On each board the creature is glad; the last one is praised.
void Game29Node::ShowWon()
{
    HOTFIX();
    LetFinish(map->Dance(game29DataModel));
    liangliang->Feel(Mood::Glad, 2);
    if (IsLastRound()) {
        constexpr float praise = 1.2f;
        rightAnim->object->SetActive(true);
        PlayTempSound("GameVoice_09"); // It begins with the chime.
        LetFinish(praise);
    } else {
        PlayTempSound("GameSucces");
    }
    RightAction(1, -1);
}

Ref<Object> Game29Node::NextPiece()
{
    HOTFIX();
    const int next = game29DataModel.Next();
    // Next can also name a cell that is already in the stroke; touching it means going back to
    // there.
    return next == Game29Controller::none ? nullptr : map->allItems.at(next)->object;
}
