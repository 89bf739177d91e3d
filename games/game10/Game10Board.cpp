/*
 * Shows the things of Controller on shelves and in a tray, and turns taps and drags into moves.
 * Controller holds the truth about where each thing is: a handler changes it first, then Arrange
 * sends the pieces to match. Items and places are known by their index, which is the same here and
 * in Controller. PreviousClickedItem is the thing chosen by a tap and dragged the one under a
 * finger; both are none at rest. Load comes first, since the other methods work on the lists it
 * fills.
 */
#include "games/game10/Game10Board.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"
#include "stage/Input.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game10Item, Component)
COMPONENT(Game10Board, Component)

static void Sound(std::string_view name) { AudioManager::PlayCommon(name); }

void Game10Item::Appear(float delay)
{
    HOTFIX(delay);
    object->SetActive(true);
    // Only the icon is scaled, because Arrange scales the thing itself; the two sizes multiply and
    // do not overwrite each other.
    ScaleTo(icon, 1, 0.4f).From(0.f).After(delay).With(Ease::Pop);
}

void Game10Item::Disappear()
{
    HOTFIX();
    Tween::StopAll(*icon->object); // It may jump for joy.
    // A jump that was cut short would leave the icon beside its middle.
    icon->object->SetAt({});
    ScaleTo(icon, 0, 0.3f).With(Ease::In);
}

// ---- The board ----

void Game10Board::Load(int rowCount)
{
    HOTFIX(rowCount);
    // Controller must already hold the things of the new round, as their number decides the tray
    // and the pieces.
    const int count = int(Controller.items.size());
    layout = layouts.at(rowCount - 1);
    // The first tray that fits wins, so the order of trays matters. For 7 things, one of 4 columns
    // and 2 rows has pockets enough, and is taken if its height is within the layout's room.
    pockets = *std::ranges::find_if(
        trays, [&](const Game10Tray& one) { return one.columns * one.rows >= count && one.height <= layout.room; });
    // The layout depends on rowCount alone, so shelves built for as many rows can stay, with their
    // listeners. The tray depends on the number of things and is built anew each time.
    if (std::ssize(places) != rowCount * Game10Controller::columns)
        BuildShelves(rowCount);
    BuildTray();
    buttons->SetAt(layout.buttons);
    liangliang->object->SetAt(layout.liangliang);
    liangliang->object->SetSize({ layout.width, layout.width * 7 / 6 });

    UIUtils::DestroyChildren(itemsContainer);
    items.clear();
    // Both are indexes into the old list. Arrange would skip a piece if dragged still named one.
    PreviousClickedItem = dragged = none;
    for (int item = 0; item < count; ++item)
        AddItem(item);
    Arrange(0);
    // Arrange may have shown the submit button if the board is still interactive; a new load
    // starts without any.
    ShowButton(nullptr);
}

void Game10Board::BuildShelves(int count)
{
    UIUtils::DestroyChildren(shelvesContainer);
    shelvesContainer->SetAt({ 0, layout.shelves });
    shelvesContainer->SetSize({ shelvesContainer->Size().x, layout.pitch * float(count) });
    places.clear();
    for (int row = 0; row < count; ++row) {
        const Ref<Object> shelf = shelfTemplate->Copy(shelvesContainer);
        shelf->SetAt({ 0, -layout.pitch * float(row) });
        shelf->SetActive(true);
        for (const Ref<Object>& place : shelf->Children()) {
            // The index is taken before the place is added, so it is the place's own. Counting
            // runs on from shelf to shelf: with 4 places on each, the second shelf starts at 4.
            UiEventListener::Get(place)->onDown.Add(
                this, [this, at = int(places.size())](Ref<Object>) { OnGridDown(at); });
            places.push_back(place);
        }
    }
}

void Game10Board::BuildTray()
{
    tray->SetAt({ 0, layout.tray });
    tray->SetSize({ tray->Size().x, pockets.height });
    UIUtils::DestroyChildren(tray);
    for (int i = 0; i < pockets.columns * pockets.rows; ++i) {
        const Ref<Object> pocket = pocketTemplate->Copy(tray);
        pocket->SetSize({ pockets.side, pockets.side });
        pocket->SetAt(PocketAt(i));
        pocket->SetActive(true);
    }
}

// From the middle of the tray
Vec2 Game10Board::PocketAt(int index) const
{
    constexpr float edge = 8; // The tray's lower edge is thicker.
    const float step = pockets.side + pockets.gap;
    // With 4 columns, 2 rows, a side of 90 and a gap of 10, the step is 100. Index 5 is column 1
    // of row 1, so x is (1 - 1.5) * 100 = -50 and y is (0.5 - 1) * 100 + 8 = -42.
    return { (float(index % pockets.columns) - float(pockets.columns - 1) / 2) * step,
        (float(pockets.rows - 1) / 2 - float(index / pockets.columns)) * step + edge };
}

void Game10Board::AddItem(int item)
{
    const Ref<Object> made = itemTemplate->Copy(itemsContainer);
    // Load adds the things in order, so this position equals the index that the listeners below
    // capture.
    items.push_back(made->Find<Game10Item>());
    items.back()->icon->SetSprite(definedTextures.at(Controller.items[item].texture));
    const auto hears = UiEventListenerContainDrag::Get(made);
    hears->onClick.Add(this, [=, this](Ref<Object>) { OnClick(item); });
    hears->onDragStart.Add(this, [=, this](Ref<Object>, const TouchEvent&) { OnDragStart(item); });
    hears->onDrag.Add(this, [=, this](Ref<Object>, const TouchEvent& touch) { OnDrag(item, touch); });
    hears->onDragEnd.Add(this, [=, this](Ref<Object>, const TouchEvent& touch) { OnDragEnd(item, touch); });
}

// Everything goes where it belongs now, but for what a finger holds.
void Game10Board::Arrange(float seconds)
{
    for (int item = 0; item < std::ssize(items); ++item) {
        if (item == dragged)
            continue;
        const Ref<Object> piece = items[item]->object;
        const int place = Controller.items.at(item).place;
        const bool stands = place != none;
        // The order in waiting decides the pocket, so when one thing leaves, those behind it move
        // up. For a thing on a shelf the index is not used.
        const int index = int(std::ranges::find(Controller.waiting, item) - Controller.waiting.begin());
        const Vec2 at = stands ? itemsContainer->ToOwn(places.at(place)->WorldAt()).Flat()
                               : itemsContainer->ToOwn(tray->ToWorld(tray->Area().Centre() + PocketAt(index))).Flat();
        const float step = pockets.side + pockets.gap, scale = stands ? 1 : pockets.side * fills / iconSize;
        Tween::StopAll(*piece);
        // Dividing by the scale cancels it, so a waiting piece covers a full step and leaves no
        // dead gap between pockets. At a scale of 0.5 and a step of 100 the size is 200, which
        // appears as 100.
        piece->SetSize(stands ? places[place]->Size() : Vec2 { step, step } / scale);
        MoveTo(piece, at, seconds);
        ScaleTo(piece, scale, seconds);
    }
    ShowPlaces();
    if (Interactable)
        ShowButton(Controller.CanSubmit() ? submitText : nullptr);
}

void Game10Board::ShowItems()
{
    HOTFIX();
    float delay = 0;
    // Only things on the shelves appear. The exchange hands out the old delay and stores the next,
    // so they start at 0, 0.1, 0.2 and so on.
    for (int item = 0; item < std::ssize(items); ++item)
        if (Controller.items.at(item).place != none)
            items[item]->Appear(std::exchange(delay, delay + 0.1f));
}

void Game10Board::HideItems()
{
    HOTFIX();
    for (const Ref<Game10Item>& item : items)
        item->Disappear();
}

void Game10Board::Deal()
{
    HOTFIX();
    Controller.Shuffle();
    // The pieces take their shuffled pockets at once, before they grow, so that no one sees them
    // travel.
    Arrange(0);
    float delay = 0;
    for (const int item : Controller.waiting)
        items.at(item)->Appear(std::exchange(delay, delay + 0.05f));
}

void Game10Board::SetInteractable(bool value)
{
    HOTFIX(value);
    // A thing still in the hand goes back to the tray. dragged is cleared before Arrange, which
    // would otherwise leave that piece hanging where the finger was.
    if (dragged != none)
        Controller.ThrowItemBack(std::exchange(dragged, none));
    PreviousClickedItem = none;
    Interactable = value;
    Arrange(0.25f);
}

void Game10Board::ShowButton(Ref<Object> button)
{
    HOTFIX(button);
    // This must be read before the loop switches the buttons. Arrange asks for the button after
    // each move, and onReady should fire only when it comes into view. A null button hides them
    // all.
    const bool isNew = button && !button->IsActive();
    for (const Ref<Object>& one : buttons->Children())
        one->SetActive(one == button);
    if (isNew && layout.isNarrow)
        liangliang->Say("");
    if (isNew && button == submitText)
        onReady();
}

// ---- Fingers ----

// Whether there is more than one on the pieces. One that rests beside them blocks nobody.
bool Game10Board::IsCrowded() const
{
    // The finger that makes the tap or drag is counted too, so the limit is one and not none.
    return std::ranges::count_if(Input::Fingers(), [this](const Input::Held& finger) {
        const Ref<Object> taker = Input::TakerAt(finger.at, Input::Way::Tap);
        return taker && (taker->Find<Game10Item>() || std::ranges::find(places, taker) != places.end());
    }) > 1;
}

void Game10Board::Choose(int item)
{
    PreviousClickedItem = item;
    ShowPlaces();
    onMoved();
}

// Light behind the chosen thing, and where it can go; or where the one that a finger holds would go
void Game10Board::ShowPlaces(int hovered)
{
    for (int item = 0; item < std::ssize(items); ++item)
        items[item]->light->SetActive(item == PreviousClickedItem);
    for (int place = 0; place < std::ssize(places); ++place)
        places[place]->ChildAt(0).SetActive(
            (PreviousClickedItem != none || place == hovered) && Controller.IsFree(place));
}

void Game10Board::ThrowItemBack(int item)
{
    HOTFIX(item);
    Controller.ThrowItemBack(item);
    PreviousClickedItem = none;
    Arrange(0.3f);
    onMoved();
}

void Game10Board::OnClick(int item)
{
    HOTFIX(item);
    if (!Interactable)
        return;
    Sound("GameClick");
    // A tap on a thing that stands on a shelf takes it back to the tray; only a waiting one gets
    // chosen.
    if (Controller.items.at(item).place != none || IsCrowded())
        ThrowItemBack(item);
    else
        Choose(item);
}

void Game10Board::OnGridDown(int place)
{
    HOTFIX(place);
    if (!Interactable || PreviousClickedItem == none || IsCrowded())
        return;
    Sound("GameAddGrid");
    // The choice ends before Arrange runs, so its call of ShowPlaces puts the lights out.
    Controller.Put(std::exchange(PreviousClickedItem, none), place);
    Arrange(0.2f);
    onMoved();
}

void Game10Board::OnDragStart(int item)
{
    HOTFIX(item);
    // Decided at the start and kept for the whole gesture: OnDrag and OnDragEnd ignore the piece
    // until a new drag begins.
    items.at(item)->ErrorDuringDragging = !Interactable || IsCrowded();
}

void Game10Board::OnDrag(int item, const TouchEvent& touch)
{
    const Ref<Game10Item> piece = items[item];
    if (piece->ErrorDuringDragging || !Interactable)
        return;
    if (IsCrowded()) {
        // A second finger ends the drag for good, even if it is lifted again. dragged is cleared
        // first so that Arrange brings this piece back as well.
        piece->ErrorDuringDragging = true;
        dragged = none;
        return ThrowItemBack(item);
    }
    if (dragged == none && (touch.at - touch.pressedAt).Length() < Touch::slips)
        return; // It may be a tap.
    if (dragged == none) {
        // Set before Arrange, which then leaves this piece to the finger. The tween of an earlier
        // move is stopped below, or it would pull the piece away.
        dragged = item;
        PreviousClickedItem = none;
        Controller.TakeOut(item);
        Arrange(0.2f); // The others close the gap.
        Tween::StopAll(*piece->object);
        piece->object->SetIndex(-1);
        ScaleTo(piece, 1.1f, 0.15f);
    }
    piece->object->SetWorldAt({ touch.at.x, touch.at.y, 0 });
    ShowPlaces(NearestPlace(touch.at));
}

void Game10Board::OnDragEnd(int item, const TouchEvent& touch)
{
    if (items[item]->ErrorDuringDragging || !Interactable)
        return;
    // The finger never went far enough for OnDrag to pick the thing up, so it is treated as a tap.
    if (dragged != item)
        return OnClick(item); // The finger only slipped.
    dragged = none;
    Sound("GameAddGrid");
    const int place = NearestPlace(touch.at);
    // No place within reach, or one that Put refuses, sends the thing back to the tray.
    if (place == none || !Controller.Put(item, place))
        Controller.ThrowItemBack(item);
    Arrange(0.2f);
    // Let go over the tray, the thing stays chosen, and a tap on a place can finish the move.
    // Choose calls onMoved itself, hence the else.
    if (IsOverTray(touch.at))
        Choose(item);
    else
        onMoved();
}

bool Game10Board::IsOverTray(Vec2 canvas) const { return tray->Area().Contains(tray->OnPlane(canvas)); }

int Game10Board::NearestPlace(Vec2 canvas) const
{
    HOTFIX(canvas);
    float reach = 300;
    int nearest = none;
    // Over the tray no place counts, however near. Elsewhere the nearest one closer than 300 wins:
    // at distances of 120 and 80 it is the second, at 300 or more none. On a tie the earlier place
    // stays.
    for (int place = 0; place < std::ssize(places) && !IsOverTray(canvas); ++place) {
        const float away = (places[place]->WorldAt().Flat() - canvas).Length();
        if (away < reach) {
            reach = away;
            nearest = place;
        }
    }
    return nearest;
}

// ---- Answers ----

Ref<Object> Game10Board::Next() const
{
    HOTFIX();
    if (submitText->IsActive())
        return submitText;
    const auto missing = std::ranges::find(Controller.items, false, &Game10Controller::Item::IsRight);
    // A chosen thing goes before the first one that is not right yet. If it still waits, the hint
    // is its right place, and otherwise the thing itself.
    const auto next = PreviousClickedItem != none ? Controller.items.begin() + PreviousClickedItem : missing;
    if (next == Controller.items.end() || !next->IsMemento())
        return nullptr;
    return next->place == none && PreviousClickedItem != none ? places[next->rightPlace]
                                                              : items[next - Controller.items.begin()]->object;
}

void Game10Board::ShowAnswers()
{
    HOTFIX();
    for (int item = 0; item < std::ssize(items); ++item)
        if (const Game10Controller::Item& one = Controller.items.at(item); one.place != none)
            ShowSign(one.IsRight() ? Answer::Right : Answer::Wrong, items[item]->icon->object);
}

void Game10Board::DropIncorrect()
{
    HOTFIX();
    for (int item = 0; item < std::ssize(items); ++item)
        if (const Game10Controller::Item& one = Controller.items.at(item); one.place != none && !one.IsRight()) {
            items[item]->object->SetIndex(-1);
            // Controller is brought up to date for all wrong things first; the one Arrange
            // afterwards moves them together, each to its final pocket.
            Controller.ThrowItemBack(item);
        }
    Arrange(0.45f);
}

// One after the other they jump for joy.
void Game10Board::Dance()
{
    HOTFIX();
    float delay = 0;
    // Going by place and not by item lets the jumps run along the shelves in order. An empty place
    // adds no delay, so the rhythm has no holes.
    for (int place = 0; place < std::ssize(places); ++place) {
        const auto item = std::ranges::find(Controller.items, place, &Game10Controller::Item::place);
        if (item == Controller.items.end())
            continue;
        JumpForJoy(items.at(item - Controller.items.begin())->icon->object, delay);
        delay += 0.09f;
    }
}
