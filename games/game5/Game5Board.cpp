#include "games/game5/Game5Board.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"
#include "widgets/UiEventListener.h"
#include <algorithm>
#include <ranges>

COMPONENT(Game5Item, Component)
COMPONENT(Game5Board, Component)

using Cell = Game5Controller::Cell;
static constexpr std::string_view folder = "Game/SingleGame/SingleGame5";
static constexpr float bursts = 0.2f, backComes = 0.25f, seen = 1.05f; // How the finished picture comes, and stays.

void Game5Board::Created()
{
    UiEventListener::Get(btnTarget)->onClick.Add(this, [this](Ref<Object>) {
        if (IsInput && carried == none)
            ShowTarget(!isTargetShown);
    });
}

// ---- The figure and its pieces ----

void Game5Board::LoadRound(const Json& figure)
{
    HOTFIX(figure);
    GameRoundEnd();
    OverAnim->SetActive(false); // It shows the figure before this one.
    UIUtils::DestroyChildren(root);
    Controller = Game5Controller(figure);
    text->SetText(Controller.AnswerName);
    gridSize = checker->Size().x / float(std::max(Controller.rows, Controller.columns));
    GenChecker();
    GenItems();
}

void Game5Board::GameRoundEnd()
{
    HOTFIX();
    Stop(fidgeting);
    carried = none;
    Controller = {};
    for (const Ref<Picture>& old : std::exchange(cells, {}))
        old->object->Destroy();
    for (const Ref<Game5Item>& old : std::exchange(items, {}))
        old->object->Destroy();
    for (const Ref<Object>& old : std::exchange(slots, {}))
        old->Destroy();
}

void Game5Board::GenChecker()
{
    for (const Game5Controller::Part& part : Controller.figure)
        cells.push_back(Put(gridClone, checker, part.at, Controller.rows, Controller.columns)->Find<Picture>());
}

// A copy as large as a cell, where that lies among so many rows and columns
Ref<Object> Game5Board::Put(Ref<Object> clone, Ref<Object> into, Cell at, int rows, int columns) const
{
    const Ref<Object> made = clone->Copy(into);
    made->SetSize({ gridSize, gridSize });
    made->SetAt(
        { (float(at.column) - float(columns - 1) / 2) * gridSize, (float(rows - 1) / 2 - float(at.row)) * gridSize });
    made->SetActive(true);
    return made;
}

void Game5Board::GenItems()
{
    std::ranges::shuffle(Controller.pieces, Random());

    int rows = 1, columns = 1; // of the largest
    for (const Game5Controller::Piece& piece : Controller.pieces) {
        rows = std::max(rows, piece.rows);
        columns = std::max(columns, piece.columns);
    }
    constexpr Vec2 room { 0.84f, 0.72f }; // of a slot, inside its rim
    constexpr float large = 290;          // one of a few
    constexpr int fewest = 4;             // in a row, and never more than two rows
    const Ref<Grid> tray = itemNodeLayout->Find<Grid>();
    const int count = int(Controller.pieces.size());
    tray->columns = std::max((count + 1) / 2, fewest);
    const float gap = tray->spacing.x, side = (itemNodeLayout->Size().x + gap) / float(tray->columns) - gap;
    tray->cell = { count < tray->columns ? large : side, count <= tray->columns ? large : side };
    itemScale = std::min(room.x * tray->cell.x / float(columns), room.y * tray->cell.y / float(rows)) / gridSize;

    for (int i = 0; i < int(Controller.pieces.size()); ++i) {
        const Game5Controller::Piece& piece = Controller.pieces[i];
        const Ref<Object> slot = itemNodeClone->Copy(itemNodeLayout), item = itemClone->Copy(itemNode);
        slot->SetActive(true);
        item->SetSize(Vec2 { float(piece.columns), float(piece.rows) } * gridSize);
        for (const Game5Controller::Part& part : piece.parts) {
            Put(shadow, item->Child("Shadows"), part.at, piece.rows, piece.columns);
            const Ref<Picture> picture = Put(gridClone, item, part.at, piece.rows, piece.columns)->Find<Picture>();
            ShowBlock(picture, part.color);
            picture->takesTaps = true;
        }
        for (const Ref<Object>& held : { slot, item }) { // Small fingers may miss a small piece.
            const Ref<Touch> touch = Touch::On(held);
            touch->onPress.Add(this, [this, i](const TouchEvent& at) { OnDown(i, at); });
            touch->onDrag.Add<&Game5Board::OnMove>(this);
            touch->onRelease.Add<&Game5Board::OnUp>(this);
        }
        slots.push_back(slot);
        items.push_back(item->Find<Game5Item>());
        items.back()->number = i;
        items.back()->group = piece.group;
    }
}

void Game5Board::Show()
{
    HOTFIX();
    constexpr float slowest = 0.5f;
    ShowTarget(false);
    Layout::Now(itemNodeLayout);
    for (const Ref<Picture>& cell : cells) {
        FadeTo(cell, 1, Random::Between(0.05f, slowest)).From(0.f);
    }
    for (int i = 0; i < int(items.size()); ++i) {
        items[i]->object->SetActive(true);
        Rest(i, 0);
        Tween::FinishAll(*items[i]->object); // Otherwise a frame may come before they have their places.
    }
    AudioManager::Instance()->PlaySound("GameEnter", folder);
    IsInput = true;
    Tell();
    Stop(fidgeting);
    fidgeting = Start(Fidget());
}

// Pieces that wait too long in the tray cannot keep still.
Routine Game5Board::Fidget()
{
    constexpr float pause = 3, turn = 7, seconds = 0.15f;
    while (!items.empty()) {
        WAIT(Seconds(pause));
        const int piece = Random::Below(int(items.size()));
        if (IsInput && piece != carried && !Controller.pieces[piece].at) {
            const Ref<Object> item = items[piece]->object;
            Sequence(TurnTo(item, turn, seconds), TurnTo(item, -turn, 2 * seconds), TurnTo(item, 0, seconds));
        }
    }
}

// Free cells, those that the carried piece would cover, or the finished picture
void Game5Board::Color(std::optional<Cell> under)
{
    for (size_t i = 0; i < cells.size(); ++i) {
        const Game5Controller::Part& part = Controller.figure[i];
        const auto isUnder = [&](int piece, Cell corner) {
            return std::ranges::any_of(Controller.pieces[piece].parts, [&](const auto& one) {
                return Cell { corner.row + one.at.row, corner.column + one.at.column } == part.at;
            });
        };
        const bool isLight =
            (under && isUnder(carried, *under)) || (lit != none && isUnder(lit, Controller.pieces[lit].home));
        if (isTargetShown) {
            ShowBlock(cells[i], part.color);
            continue;
        }
        cells[i]->SetSprite(isLight ? light : normal);
        cells[i]->SetColor({});
        cells[i]->object->Child("Rim")->SetActive(false);
    }
}

// White ones need a rim on the white board and tray.
void Game5Board::ShowBlock(Ref<Picture> cell, ::Color color) const
{
    constexpr float pale = 0.9f;
    cell->SetSprite(block);
    cell->SetColor(color);
    cell->object->Child("Rim")->SetActive(std::min({ color.r, color.g, color.b }) > pale);
}

void Game5Board::ShowTarget(bool isShown)
{
    HOTFIX(isShown);
    isTargetShown = isShown;
    itemNode->SetActive(!isShown);
    itemNodeLayout->SetActive(!isShown);
    btnTarget->Find<Picture>()->SetSprite(isShown ? lookBack : look);
    Color({});
    onTarget();
}

// ---- The finger ----

void Game5Board::OnDown(int piece, const TouchEvent& touch)
{
    HOTFIX(piece, touch);
    if (!IsInput || carried != none)
        return;
    const Ref<Object> item = items.at(piece)->object;
    const bool wasPlaced = Controller.pieces[piece].at.has_value();
    if (wasPlaced && touch.under && touch.under->FindAbove<Game5Item>() != items[piece])
        return; // Its slot is empty.
    AudioManager::Instance()->PlayBeside("GameClick");
    carried = piece;
    finger = touch.finger;
    Controller.Lift(piece);
    Tween::StopAll(*item);
    item->SetIndex(-1);
    item->SetAngle(0);
    item->Child("Shadows")->SetActive(true);
    held = wasPlaced ? item->WorldAt().Flat() - touch.at : Vec2 {}; // A mere tap moves nothing.
    ScaleTo(item, 1, 0.1f);
    OnMove(touch);
}

void Game5Board::OnMove(const TouchEvent& touch)
{
    if (carried == none || touch.finger != finger)
        return;
    const Game5Controller::Piece& piece = Controller.pieces[carried];
    const Ref<Object> item = items[carried]->object;
    item->SetWorldAt(touch.at + held);
    const Vec2 corner { item->At().x / gridSize + float(Controller.columns - piece.columns) / 2,
        float(Controller.rows - piece.rows) / 2 - item->At().y / gridSize };
    target = Controller.Near(carried, corner);
    Color(target);
}

void Game5Board::OnUp(const TouchEvent& touch)
{
    HOTFIX(touch);
    if (carried == none || touch.finger != finger)
        return;
    const int piece = carried;
    if (target) {
        Controller.Drop(piece, *target);
        AudioManager::Instance()->PlayBeside("GameAddGrid");
    }
    Color({});
    items[piece]->object->Child("Shadows")->SetActive(false);
    carried = none;
    Settle(piece);
}

void Game5Board::Settle(int piece)
{
    constexpr float glides = 0.15f;
    ShowSecondRow();
    Rest(piece, glides);
    Tell();
    onDrop();
    if (!Controller.ChangeDone())
        return;
    IsInput = false;
    onDone(bursts + backComes + seen);
    Start(OverAnimPlay());
}

void Game5Board::OnHelp()
{
    HOTFIX();
    const auto waits = std::ranges::find_if(Controller.pieces, [](const auto& piece) { return !piece.at; });
    if (!IsInput || carried != none || waits == Controller.pieces.end())
        return;
    constexpr float glides = 0.15f;
    const int helped = int(waits - Controller.pieces.begin());
    for (const int other : Controller.InWay(helped)) {
        Controller.Lift(other);
        Rest(other, glides);
    }
    Drop(helped, waits->home);
}

void Game5Board::Drop(int piece, Cell corner)
{
    HOTFIX(piece, corner);
    if (!IsInput || carried != none || !Controller.Fits(piece, corner))
        return;
    Controller.Drop(piece, corner);
    AudioManager::Instance()->PlayBeside("GameAddGrid");
    items.at(piece)->object->SetIndex(-1);
    Settle(piece);
}

void Game5Board::UnDrop(int piece)
{
    HOTFIX(piece);
    if (!IsInput || carried != none)
        return;
    Controller.Lift(piece);
    Settle(piece);
}

void Game5Board::Rest(int piece, float seconds)
{
    const Ref<Object> item = items.at(piece)->object;
    const std::optional<Cell> at = Controller.pieces[piece].at;
    MoveTo(item, at ? Middle(piece, *at) : SlotOf(piece), seconds);
    if (at)
        Sequence(ScaleTo(item, 1.08f, seconds), ScaleTo(item, 1, 0.1f));
    else
        ScaleTo(item, itemScale, seconds);
}

Vec2 Game5Board::Middle(int piece, Cell corner) const
{
    const Game5Controller::Piece& one = Controller.pieces[piece];
    return { (float(corner.column) + float(one.columns - Controller.columns) / 2) * gridSize,
        (float(Controller.rows - one.rows) / 2 - float(corner.row)) * gridSize };
}

Vec2 Game5Board::SlotOf(int piece) const
{
    const Ref<Object> slot = slots[piece];
    return itemNode->ToOwn(slot->ToWorld(slot->Area().Centre())).Flat();
}

float Game5Board::LowerEdge() const { return itemNodeLayout->Corners()[0].y; }

bool Game5Board::IsSecondRowFree() const
{
    HOTFIX();
    const size_t columns = size_t(itemNodeLayout->Find<Grid>()->columns);
    return std::ranges::all_of(
        Controller.pieces | std::views::drop(columns), [](const auto& piece) { return piece.at.has_value(); });
}

void Game5Board::ShowSecondRow()
{
    for (const Ref<Object>& slot : slots | std::views::drop(itemNodeLayout->Find<Grid>()->columns))
        slot->SetActive(!IsSecondRowFree());
}

void Game5Board::LightHome(bool isLit)
{
    HOTFIX(isLit);
    const auto next = std::ranges::find(items, true, [](const Ref<Game5Item>& item) { return item->fitsHome; });
    lit = isLit && next != items.end() ? int(next - items.begin()) : none;
    Color({});
}

Ref<Game5Item> Game5Board::Next() const
{
    HOTFIX();
    const auto next = std::ranges::find(items, true, [](const Ref<Game5Item>& item) { return item->fitsHome; });
    return next == items.end() ? nullptr : *next;
}

Ref<Game5Item> Game5Board::InWay() const
{
    HOTFIX();
    for (const Ref<Game5Item>& item : items)
        if (const std::vector<int> others = Controller.InWay(item->number); !item->isPlaced && !others.empty())
            return items[others.front()];
    return nullptr;
}

void Game5Board::Tell()
{
    for (int i = 0; i < int(items.size()); ++i) {
        const Game5Controller::Piece& piece = Controller.pieces[i];
        Game5Item& item = *items[i];
        item.isPlaced = piece.at.has_value();
        item.isHome = piece.at == piece.home;
        Game5Controller without = Controller; // It is not in its own way.
        without.Lift(i);
        item.fitsHome = !item.isHome && without.Fits(i, piece.home);
        item.home = itemNode->ToWorld(Middle(i, piece.home)).Flat();
        item.slot = itemNode->ToWorld(SlotOf(i)).Flat();
    }
}

// ---- The end ----

// The finished picture comes in a frame, with its back to the child, and turns over.
Routine Game5Board::OverAnimPlay()
{
    HOTFIX_ROUTINE();
    RightAnim->SetActive(true);
    AudioManager::Instance()->PlayBeside("GameRight");
    if (const Ref<Liangliang> liangliang = Liangliang::Near(*object))
        liangliang->Feel(Mood::Glad, 4);
    WAIT(Seconds(bursts));
    const Ref<Object> picture = itemNode->Copy(root);
    picture->SetAt({});
    back->SetScale(0);
    front->SetScale(0);
    OverAnim->SetActive(true);
    AudioManager::Instance()->PlayBeside("Appear");
    ScaleTo(back, 1, backComes).With(Ease::Pop);
    WAIT(Seconds(backComes));
    AudioManager::Instance()->PlayBeside("Flip");
    constexpr Vec3 edge { 0, 1, 1 };
    Sequence(ScaleTo(back, edge, 0.1f), ScaleTo(front, 1, 0.1f).From(edge));
    AudioManager::Instance()->PlayTempSound(Controller.AnswerName, folder); // A child that cannot read hears its name.
    WAIT(Seconds(seen));
    onOver();
}

void Game5Item::SetRight()
{
    HOTFIX();
    ShowRight(true);
}

void Game5Item::SetNormal()
{
    HOTFIX();
    ShowRight(false);
}
