/*
 * Draws a sliding-block puzzle and turns drags into moves of the rules. Load fills the rules
 * first, then builds tiles, gate and blocks from them; Chesses and rules.chesses share their
 * order, and block 0 is the one that has to get out. A drag only shifts the picture within the
 * free range until OnDragEnd rounds it to whole cells and tells the rules. When block 0 is pulled
 * outwards and can leave, Finish takes over and shuts the board to fingers. Hints come from the
 * rules, too, as ways from a start to an end.
 */
#include "games/game26/Game26Board.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/GameMap.h"
#include "stage/HotFix.h"
#include "stage/Touch.h"
#include "stage/Tween.h"
#include <fmt/format.h>

COMPONENT(Game26Board, Component)

static const Table sizes { "Game26MapSizeConfig", GameMap::Columns(), GameMap::Check };
// Loads each puzzle into the real rules, as the board does. A throw is reported with its row, so
// one bad puzzle doesn't hide the ones after it.
static void CheckPuzzles(const TableCheck& check)
{
    constexpr float width = 1080;
    const GameMap map(check.Beside("Game26MapSizeConfig"), width);
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        try {
            const Json& puzzle = check.rows[i];
            const auto size =
                std::ranges::find(map.gameMapModels, puzzle.TryGetInt("MapLength", 0), &GameMapModel::mapRow);
            Want(size != map.gameMapModels.end(), "no board has as many rows as MapLength says");
            for (const char* index : { "RowIndex", "ColumnIndex" })
                Want(puzzle["Exit"].TryGetInt(index, -1) >= 0, fmt::format("Exit has no {}", index));
            Game26Controller board;
            board.Load(puzzle, size->mapColumn);
            for (const Game26Controller::Chess& chess : board.chesses)
                Want(chess.row >= 0 && chess.row + chess.height <= board.RowCount && chess.column >= 0
                        && chess.column + chess.width <= board.ColumnCount,
                    "a block lies beyond the edge");
            Want(board.StepsLeft() >= 0, "the animal can't get out");
        } catch (const std::exception& mistake) {
            check.complain(i, mistake.what());
        }
    }
}
static const Table puzzles { "Game26DataConfig",
    { { "RoundID", Table::Number }, { "MapLength", Table::Number }, { "Exit" }, { "TargetChess" }, { "OtherChesses" } },
    CheckPuzzles };

void Game26Board::Load(const Json& puzzle)
{
    HOTFIX(puzzle);
    constexpr float width = 1080; // Tablets have room for the same board.
    const GameMap map(MapSizeTable(26), width);
    const auto size = std::ranges::find(map.gameMapModels, puzzle["MapLength"].Text(),
        [](const GameMapModel& one) { return std::to_string(one.mapRow); });
    // Thrown before the rules or the scene are touched, so the old board stays as it was.
    if (size == map.gameMapModels.end())
        throw std::runtime_error("There is no board of " + puzzle["MapLength"].Text() + " rows");
    rules.Load(puzzle, size->mapColumn);

    // cell and pitch come before the gate and the blocks, which are measured with them. With cells
    // of 100 and gaps of 10, pitch is 110.
    cell = size->cellSizeWidth;
    pitch = cell + size->cellSpacingWidth;
    object->SetSize(size->mapSize);
    GameMap::SetGridLayoutGroupData(*size, mapTileContainer);
    UIUtils::DestroyChildren(mapTileContainer->object);
    for (int i = 0; i < size->mapRow * size->mapColumn; ++i)
        mapTileTemplate->Copy(mapTileContainer->object)->SetActive(true);
    PlaceGate();
    // The list is emptied first, as AddChess takes its size for the next index.
    for (const Ref<Game26Chess>& old : std::exchange(Chesses, {}))
        old->object->Destroy();
    for (const Game26Controller::Chess& chess : rules.chesses)
        AddChess(chess);
    held = none;
}

static Vec2 InCells(const Game26Controller& rules, float row, float column) // from the middle of the board, upwards
{
    // On six by six, row 0 and column 0 give (-2.5, 2.5); rows grow downwards and y upwards, so
    // the row is subtracted.
    return { column - float(rules.ColumnCount - 1) / 2, float(rules.RowCount - 1) / 2 - row };
}

Vec2 Game26Board::PlaceOf(const Game26Controller::Chess& chess) const
{
    // The middle of the block, not its first cell: at row 2 and column 1, three wide and one high,
    // it is row 2, column 2.
    return InCells(
               rules, float(chess.row) + float(chess.height - 1) / 2, float(chess.column) + float(chess.width - 1) / 2)
        * pitch;
}

void Game26Board::PlaceGate()
{
    constexpr float deep = 0.75f, shifted = 0.34f; // of its width
    const Vec2 out { float(rules.outwards.column), -float(rules.outwards.row) };
    const float turn = out.y > 0 ? 0 : out.y < 0 ? 180 : out.x < 0 ? 90 : 270;
    for (const Ref<Object>& one : { gate, gateShadow }) {
        one->SetSize({ cell, cell * deep });
        one->SetAngle(turn);
        // Half the exit cell and half the gate's depth apart: 0.875 of a cell, so that the gate
        // touches the cell's edge.
        one->SetAt(
            InCells(rules, float(rules.exit.row), float(rules.exit.column)) * pitch + out * (cell * (1 + deep) / 2));
    }
    gateShadow->SetAt(gateShadow->At() - Vec2 { 0, 12 });
    // The board makes room for a gate at its side: one on the right moves it left by 0.255 of a
    // cell. For a gate above or below, x is 0; y stays as it is.
    object->SetAt(Vec2 { -out.x, object->At().y } * Vec2 { cell * deep * shifted, 1 });
}

void Game26Board::AddChess(const Game26Controller::Chess& chess)
{
    const int index = int(Chesses.size());
    const Ref<Object> made = chessTemplate->object->Copy(chessContainer);
    made->SetActive(true);
    made->SetAt(PlaceOf(chess));
    const Ref<Game26Chess> block = made->Find<Game26Chess>();
    // A block covers the gaps between its cells, not the one after them: two cells of 100 with a
    // gap of 10 make 210.
    const Vec2 size = Vec2 { float(chess.width), float(chess.height) } * pitch - Vec2 { pitch - cell, pitch - cell };
    if (index == 0) // It looks to the gate; its picture looks down.
        block->ApplyTarget(size, cell,
            rules.outwards.column > 0       ? 90
                : rules.outwards.column < 0 ? 270
                : rules.outwards.row < 0    ? 180
                                            : 0);
    else
        block->Apply(size, cell, chess.IsLeftRight() ? 90 : 0);
    block->index = index;
    const Ref<Touch> touch = Touch::On(made);
    touch->onDragStart.Add(this, [this, index](const TouchEvent& event) { OnDragStart(index, event); });
    touch->onDrag.Add(this, [this, index](const TouchEvent& event) { OnDrag(index, event); });
    touch->onDragEnd.Add(this, [this, index](const TouchEvent& event) { OnDragEnd(index, event); });
    touch->onClick.Add(this, [this, index](const TouchEvent&) { Nudge(index); });
    Chesses.push_back(block);
}

void Game26Board::Show()
{
    HOTFIX();
    constexpr float apart = 0.04f, comes = 0.3f;
    for (size_t i = 0; i < Chesses.size(); ++i)
        ScaleTo(Chesses[i], 1, comes).From(0.f).With(Ease::Pop).After(apart * float(i));
}

void Game26Board::LookOut()
{
    HOTFIX();
    constexpr float high = 0.16f, up = 0.12f, down = 0.16f;
    const Ref<Object> animal = Chesses.front()->object;
    const Vec2 home = PlaceOf(rules.chesses.front());
    const Vec2 hop = home + Vec2 { float(rules.outwards.column), -float(rules.outwards.row) } * (cell * high);
    Tween::FinishAll(*animal);
    Sequence(MoveTo(animal, hop, up).With(Ease::Out), MoveTo(animal, home, down).With(Ease::In)).Repeat(3);
}

// ---- The finger ----

// Small children tap first.
void Game26Board::Nudge(int chess)
{
    HOTFIX(chess);
    if (!Interactable || held != none || (only != none && chess != only))
        return;
    constexpr float far = 0.14f, there = 0.1f, back = 0.18f;
    const Game26Controller::Range free = rules.RangeOf(chess);
    // Only a hint of a move: the rules stay as they are. Forward, right or down, goes before
    // backward, and 0 means stuck.
    const float way = cell * far * (free.most > 0 ? 1.f : free.least < 0 ? -1.f : 0);
    const Ref<Object> block = Chesses[chess]->object;
    const Vec2 home = PlaceOf(rules.chesses[chess]);
    const Vec2 aside = home + (rules.chesses[chess].IsLeftRight() ? Vec2 { way, 0 } : Vec2 { 0, -way });
    AudioManager::Instance()->PlayBeside("GameClick");
    Tween::FinishAll(*block);
    if (way == 0) // It can't go anywhere.
        Sequence(ScaleTo(block, 0.94f, there), ScaleTo(block, 1, back).With(Ease::Pop));
    else
        Sequence(MoveTo(block, aside, there), MoveTo(block, home, back).With(Ease::Pop));
}

void Game26Board::OnDragStart(int chess, const TouchEvent& touch)
{
    HOTFIX(chess, touch);
    if (!Interactable || held != none || (only != none && chess != only))
        return;
    // One look is enough for the whole drag, as no other block can be taken while this one is
    // held.
    range = rules.RangeOf(chess);
    held = chess;
    finger = touch.finger;
    along = 0;
    Tween::FinishAll(*Chesses[chess]->object);
    AudioManager::Instance()->PlayBeside("GameEnterOrExit");
    // The movement that began the drag counts, too; held and finger have to be set by now, or
    // OnDrag returns.
    OnDrag(chess, touch);
}

void Game26Board::OnDrag(int chess, const TouchEvent& touch)
{
    HOTFIX(chess, touch);
    if (held != chess || touch.finger != finger || !Interactable)
        return;
    const bool isAcross = rules.chesses[chess].IsLeftRight();
    const float moved = isAcross ? touch.moved.x : -touch.moved.y;
    // The sum itself is clamped: with a range of -1 to 2 and a pitch of 110 it stays within -110
    // and 220, and the block follows at once when a finger that went too far turns back.
    along = std::clamp(along + moved, float(range.least) * pitch, float(range.most) * pitch);
    Chesses[chess]->object->SetAt(PlaceOf(rules.chesses[chess]) + (isAcross ? Vec2 { along, 0 } : Vec2 { 0, -along }));
    const int out = rules.outwards.row + rules.outwards.column;
    // Both signs have to agree: for a gate above, out is -1 and an upward finger makes moved
    // negative.
    if (chess == 0 && moved * float(out) > 0 && rules.CanLeave())
        Start(Finish());
}

void Game26Board::OnDragEnd(int chess, const TouchEvent& touch)
{
    HOTFIX(chess, touch);
    if (held != chess || touch.finger != finger)
        return;
    // Let go before the next check, or a drag that Finish has cut off would leave the block held.
    held = none;
    if (!Interactable)
        return;
    constexpr float snaps = 0.1f;
    // With a pitch of 110, 160 gives 1 and 170 gives 2.
    const int by = int(std::round(along / pitch));
    rules.Move(chess, by);
    MoveTo(Chesses[chess], PlaceOf(rules.chesses[chess]), snaps);
    AudioManager::Instance()->PlayBeside("GameAddGrid");
    if (by != 0)
        onMoved();
}

void Game26Board::Push(int chess, Vec2 by)
{
    HOTFIX(chess, by);
    const bool isHeld = held != none;
    // Without a finger on the board it plays a whole drag; during one it only adds to it, and only
    // for the block that is held.
    if (!isHeld)
        OnDragStart(chess, {});
    OnDrag(chess, { .finger = finger, .moved = by });
    if (!isHeld)
        OnDragEnd(chess, { .finger = finger });
}

// It runs through the gate, and out of sight.
Routine Game26Board::Finish()
{
    HOTFIX_ROUTINE();
    constexpr float quick = 1000, away = 1100, untilItIsThere = 0.25f;
    Interactable = false;
    const Ref<Game26Chess> target = Chesses.front();
    const Vec2 out { float(rules.outwards.column), -float(rules.outwards.row) };
    AudioManager::Instance()->PlayBeside("GameEnterOrExit");
    // The run takes 1.1 seconds in all, but onFinish is raised after 0.25, with the animal still
    // on its way.
    MoveTo(target, target->object->At() + out * away, away / quick).With(Ease::InSine);
    WAIT(Seconds(untilItIsThere));
    for (const Ref<Object>& burst : gate->Children())
        burst->SetActive(true);
    onFinish(); // It runs on.
}

// ---- Who thinks ahead ----

Game26Board::Way Game26Board::WayOf(Game26Controller::Step step) const
{
    const Game26Controller::Chess& chess = rules.chesses[step.chess];
    const Ref<Object> block = Chesses[step.chess]->object;
    const Vec2 from = block->WorldAt().Flat();
    // A step of 0 is the one through the gate; it is drawn one cell outwards.
    const float by = (step.by == 0 ? float(rules.outwards.row + rules.outwards.column) : float(step.by)) * pitch;
    return { block, from, from + (chess.IsLeftRight() ? Vec2 { by, 0 } : Vec2 { 0, -by }) };
}

std::optional<Game26Board::Way> Game26Board::Next() const
{
    HOTFIX();
    if (!Interactable || rules.StepsLeft() < 0)
        return std::nullopt;
    return WayOf(rules.Next());
}

std::vector<Vec2> Game26Board::NextWay() const
{
    HOTFIX();
    const std::optional<Way> next = Next();
    return next ? std::vector { next->from, next->to } : std::vector<Vec2> {};
}

std::vector<Vec2> Game26Board::OtherWays(bool areHarmless) const
{
    HOTFIX(areHarmless);
    std::vector<Vec2> ways;
    if (!Interactable)
        return ways;
    const int now = rules.StepsLeft();
    for (const Game26Controller::Step step : rules.AllSteps()) {
        const int then = rules.StepsLeftAfter(step);
        // With 5 steps left, one that leaves 5 is always listed, one that leaves 6 only with
        // areHarmless, and one that leaves 4 never, as it leads nearer.
        if (then == now || (then > now && !areHarmless)) {
            const Way way = WayOf(step);
            ways.insert(ways.end(), { way.from, way.to });
        }
    }
    return ways;
}
