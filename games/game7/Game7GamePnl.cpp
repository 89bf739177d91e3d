#include "games/game7/Game7GamePnl.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game7GamePnl, Component)

static void Sound(std::string_view name) { AudioManager::PlayCommon(name); }

void Game7GamePnl::Created()
{
    for (int i = 0; i < numsTf->ChildCount(); ++i)
        HearNumeral(i + 1);
}

// ---- The board ----

void Game7GamePnl::CreateMap(bool hasLines)
{
    HOTFIX(hasLines);
    const int side = Controller.palaceNum;
    UIUtils::DestroyChildren(itemParent->object);
    UIUtils::DestroyChildren(lineParent);
    items.clear();
    CurrentItem = none;
    mistakes = 0;
    LetGo();
    const float width = (900 + itemParent->spacing.x) / float(side), step = width + itemParent->spacing.x;
    itemParent->cell = { width, width };
    itemParent->columns = side;
    for (int cell = 0; cell < Controller.Count(); ++cell) {
        const Ref<Object> made = itemTemplate->Copy(itemParent->object);
        made->SetActive(true);
        items.push_back(made->Find<Game7Item>());
        items.back()->Init(Colors.at(Controller.groupIndex[cell]), Controller.isInnate[cell]);
        if (const int numeral = Controller.inputNum[cell])
            items.back()->ShowNum(Sprites.at(numeral - 1));
        HearItem(cell);

        const Vec2 corner { float(cell % side + 1) - float(side) / 2, float(side) / 2 - float(cell / side + 1) };
        const auto isOther = [&](int other) {
            return hasLines && Controller.groupIndex[cell] != Controller.groupIndex[other];
        };
        if (cell % side + 1 < side && isOther(cell + 1))
            AddLine((corner + Vec2 { 0, 0.5f }) * step, { 0, step });
        if (cell / side + 1 < side && isOther(cell + side))
            AddLine((corner - Vec2 { 0.5f, 0 }) * step, { step, 0 });
    }
    itemParent->SetOn(true);
    Layout::Now(itemParent->object);
    itemParent->SetOn(false); // The chosen one comes to the front.
    for (int i = 0; i < numsTf->ChildCount(); ++i)
        numsTf->ChildAt(i).SetActive(i < side);
}

void Game7GamePnl::AddLine(Vec2 middle, Vec2 size)
{
    const Ref<Object> line = lineTemplate->Copy(lineParent);
    line->SetAt(middle);
    line->SetSize(line->Size() + size);
    line->SetActive(true);
}

void Game7GamePnl::PlayItemAnim()
{
    HOTFIX();
    for (const Ref<Game7Item>& item : items)
        item->PlayItemAnim();
}

// The nearest one that may be filled: fingers let go a little beside it.
int Game7GamePnl::CellAt(Vec2 canvas) const
{
    int nearest = none;
    float reach = 0.8f * itemParent->cell.x;
    for (int cell = 0; cell < Controller.Count(); ++cell) {
        const float away = (items.at(cell)->object->WorldAt().Flat() - canvas).Length();
        if (!Controller.isInnate[cell] && away < reach) {
            reach = away;
            nearest = cell;
        }
    }
    return nearest;
}

void Game7GamePnl::ShowFrames(int hovered)
{
    for (int cell = 0; cell < Controller.Count(); ++cell)
        items.at(cell)->SetFixImg(cell == CurrentItem || cell == hovered);
    for (const int front : { CurrentItem, hovered })
        if (front != none)
            items[front]->object->SetIndex(-1);
}

// All numerals dance among stars.
float Game7GamePnl::Celebrate(std::string_view voice)
{
    HOTFIX(voice);
    constexpr float landing = 0.2f, all = 1;
    After(landing, [this, voice = std::string(voice)] {
        Sound(voice);
        for (const Ref<Game7Item>& item : items) {
            item->Dance();
            item->ChangRightCount();
        }
        if (const Ref<Liangliang> liangliang = Liangliang::Near(*object))
            liangliang->Feel(Mood::Glad, all - landing);
    });
    return all;
}

Ref<Object> Game7GamePnl::Next() const
{
    HOTFIX();
    const int next = Controller.Next();
    if (next == none)
        return nullptr;
    return next == CurrentItem ? numsTf : items.at(next)->object;
}

// ---- Fingers ----

void Game7GamePnl::PickUp(int numeral, const TouchEvent& touch)
{
    carrier = touch.finger;
    DragImg->SetSprite(Sprites.at(numeral - 1));
    DragImg->object->SetActive(true);
    Carries(touch);
}

// Whether it is this finger that carries a numeral, which then follows it.
bool Game7GamePnl::Carries(const TouchEvent& touch)
{
    if (touch.finger != carrier)
        return false;
    DragImg->object->SetWorldAt({ touch.at.x, touch.at.y, 0 });
    return true;
}

void Game7GamePnl::LetGo()
{
    carrier = none;
    DragImg->object->SetActive(false);
}

void Game7GamePnl::HearNumeral(int numeral)
{
    const auto hears = UiEventListenerContainDrag::Get(&numsTf->ChildAt(numeral - 1));
    hears->onClick.Add(this, [=, this](Ref<Object>) { ItemNumClick(numeral); });
    hears->onDragStart.Add(this, [=, this](Ref<Object>, const TouchEvent& touch) {
        if (!IsOpen() || carrier != none)
            return;
        Sound("GameClick");
        PickUp(numeral, touch);
    });
    hears->onDrag.Add(this, [=, this](Ref<Object>, const TouchEvent& touch) {
        if (Carries(touch))
            ShowFrames(CellAt(touch.at));
    });
    hears->onDragEnd.Add(this, [=, this](Ref<Object>, const TouchEvent& touch) {
        if (!Carries(touch))
            return;
        LetGo();
        ShowFrames();
        if (const int cell = CellAt(touch.at); cell != none && Interactable)
            Enter(cell, numeral);
        else if (numsTf->Area().Contains(numsTf->OnPlane(touch.at)))
            ItemNumClick(numeral); // The finger only slipped.
    });
}

void Game7GamePnl::HearItem(int cell)
{
    const Ref<Game7Item> item = items[cell];
    UiEventListener::Get(item->WrongImg)->onClick.Add(this, [=, this](Ref<Object>) {
        if (!Interactable)
            return;
        Sound("GameDelete");
        Remove(cell);
    });
    if (Controller.isInnate[cell])
        return;
    const auto hears = UiEventListenerContainDrag::Get(item->object);
    hears->onClick.Add(this, [=, this](Ref<Object>) { ItemClick(cell); });
    hears->onDrag.Add(this, [=, this](Ref<Object>, const TouchEvent& touch) {
        const int numeral = Controller.inputNum.at(cell);
        const bool hasSlipped = (touch.at - touch.pressedAt).Length() < Touch::slips;
        if (Carries(touch) || !Interactable || carrier != none || numeral == 0 || hasSlipped)
            return;
        PickUp(numeral, touch);
        Remove(cell);
    });
    hears->onDragEnd.Add(this, [=, this](Ref<Object>, const TouchEvent& touch) {
        if (!Carries(touch))
            return ItemClick(cell); // The finger only slipped.
        LetGo();
        Sound("GameDelete");
    });
}

void Game7GamePnl::ItemClick(int cell)
{
    HOTFIX(cell);
    if (!Interactable)
        return;
    Sound("GameClick");
    Choose(cell);
    onChosen();
}

void Game7GamePnl::Choose(int cell)
{
    HOTFIX(cell);
    if (cell < none || cell >= std::ssize(items))
        throw std::out_of_range("there is no such cell");
    CurrentItem = cell;
    ShowFrames();
}

void Game7GamePnl::ItemNumClick(int numeral)
{
    HOTFIX(numeral);
    if (!IsOpen())
        return;
    if (CurrentItem != none)
        return Enter(std::exchange(CurrentItem, none), numeral);
    for (int cell = 0; cell < Controller.Count(); ++cell) // Here it can go.
        items.at(cell)->SetFixImg(Controller.inputNum[cell] == 0 || Controller.IsClash(cell));
    constexpr float seconds = 0.6f;
    After(seconds, [this] { ShowFrames(); });
}

// ---- Numerals come and go ----

void Game7GamePnl::Enter(int cell, int numeral)
{
    HOTFIX(cell, numeral);
    const Ref<Game7Item> item = items.at(cell);
    item->ShowNum(Sprites.at(numeral - 1));
    Controller.inputNum.at(cell) = numeral;
    ShowFrames();
    Sound("GameAddGrid");
    CheckClash();
    if (numeral == Controller.answerNum[cell]) {
        item->ChangRightCount();
        if (const Ref<Liangliang> liangliang = Liangliang::Near(*object))
            liangliang->Feel(Mood::Glad);
        if (Controller.IsClash(cell)) // An earlier mistake is in its way, and is mended next.
            Choose(Controller.Next());
    } else if (Controller.IsClash(cell)) {
        looking = Start(LookAgain(cell));
    }
    if (!RefreshGameResult())
        for (const int full : Controller.Completed(cell))
            items[full]->Dance();
}

bool Game7GamePnl::RefreshGameResult()
{
    HOTFIX();
    if (!Interactable || !Controller.IsWon())
        return false;
    Interactable = false;
    onWon();
    return true;
}

// The next numeral takes the place of the wrong one. Who only hammers waits longer than who looks, and who guesses
// again and again waits longer each time.
Routine Game7GamePnl::LookAgain(int cell)
{
    HOTFIX_ROUTINE(cell);
    constexpr float pale = 0.45f, fades = 0.2f;
    const int longest = Controller.palaceNum > 3 ? 6 : 3; // Boards of three are for the smallest children.
    const float pause = float(std::min(2 * ++mistakes, longest));
    Choose(cell);
    FadeTo(numsTf, pale, fades);
    WAIT(Looking(ShowAnswer(Answer::Wrong, items[cell]->object) + pause));
    FadeTo(numsTf, 1, fades);
}

bool Game7GamePnl::IsOpen() const { return Interactable && !looking.IsRunning(); }

void Game7GamePnl::Remove(int cell)
{
    HOTFIX(cell);
    items.at(cell)->ShowNum({});
    Controller.inputNum.at(cell) = 0;
    CheckClash();
}

void Game7GamePnl::CheckClash()
{
    HOTFIX();
    for (int cell = 0; cell < Controller.Count(); ++cell)
        items.at(cell)->ChangeClashStatu(Controller.IsClash(cell));
}
