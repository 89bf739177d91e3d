/*
 * Shows the kitchen and turns taps into calls to its rules. A click handler first asks the rules,
 * which may refuse, and then lets the pots be drawn from the new state by Show(), which also
 * raises onChanged. Update() lets time pass in the rules and reacts to pots whose state has
 * changed. Pots, menus and foods are kept in the same order here as in the rules, so one index
 * serves for both. Steps that take time, such as serving a dish or changing a menu, are finished
 * in delayed calls. IsPlay stops both taps and time.
 */
#include "games/game21/Game21MapManager.h"
#include "framework/AudioManager.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game21MapManager, Component)

using enum Game47PenStatu;
// 4 are laid out as 2 and 2, 5 as 2 and 3, and 6 as 3 and 3.
static int InLowerRow(int count) { return count > 5 ? 3 : 2; } // of two rows

static void Play(std::string_view sound) { AudioManager::Instance()->PlayBeside(sound); }

void Game21MapManager::LoadGame(int penCount, int foodCategory, std::vector<int> menuIngres, float cookTime)
{
    HOTFIX(penCount, foodCategory, menuIngres, cookTime);
    // This also resets the rules, so it has to come before they are loaded; the Init methods then
    // build what the rules have drawn.
    Clear();
    rules.LoadGame(penCount, foodCategory, std::move(menuIngres), cookTime);
    InitFoodSelection();
    InitPen();
    InitMenu();
    if (HasTwoViews()) {
        UiEventListener::Get(_switchRightBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Switch(true); });
        UiEventListener::Get(_switchLeftBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Switch(false); });
    }
    Show();
}

void Game21MapManager::Clear()
{
    HOTFIX();
    StopAll(); // A dish may still be on its way.
    // The exchange empties the member first, so nobody finds a destroyed object in it.
    for (const Ref<Object>& food : std::exchange(foods, {}))
        food->Destroy();
    for (const Ref<Game21PenItem>& pen : std::exchange(pens, {}))
        pen->object->Destroy();
    for (const Ref<Game21MenuItem>& menu : std::exchange(menus, {}))
        menu->object->Destroy();
    rules = {};
}

void Game21MapManager::InitFoodSelection()
{
    HOTFIX();
    constexpr float widest = 286;
    constexpr int inOneRow = 5;
    if (rules.selections.empty())
        return;
    // Up to 5 foods lie in one row; 7 get 4 columns and so two rows.
    const int count = int(rules.selections.size()), columns = count <= inOneRow ? count : (count + 1) / 2;
    if (columns < count && !HasTwoViews()) { // Two rows want more room.
        const Ref<Object> offer = _foodSelParent->object->Parent();
        offer->SetSize({ offer->Size().x, 420 });
        offer->SetAt({ 0, -460 });
        // The room is measured just below and has to follow from the new size.
        Layout::Now(offer);
    }
    const Vec2 room = _foodSelParent->object->Area().Size(), gap = _foodSelParent->spacing;
    const int rows = (count + columns - 1) / columns;
    _foodSelParent->columns = columns;
    // The gaps are taken off before the room is shared: 4 columns in 1000 with gaps of 20 are
    // (1000 - 60) / 4 = 235 wide. Few foods stop at the widest size.
    _foodSelParent->cell = { std::min(widest, (room.x - gap.x * float(columns - 1)) / float(columns)),
        (room.y - gap.y * float(rows - 1)) / float(rows) };
    for (const int food : rules.selections) {
        const Ref<Object> made = _foodTemplate->Copy(_foodSelParent->object);
        made->SetActive(true);
        made->Child("Food")->Find<Picture>()->SetSprite(_lstFoodIcon.at(food));
        UiEventListener::Get(made)->onClick.Set(this, [this, food](Ref<Object>) { FoodClick(food); });
        foods.push_back(made);
    }
}

void Game21MapManager::InitPen()
{
    HOTFIX();
    constexpr float near = 345, far = 403, besideTwo = 864, besideThree = 1080;
    const int count = int(rules.pens.size()), lower = penRows.size() == 1 ? count : InLowerRow(count);
    for (int i = 0; i < count; ++i) {
        const Ref<Object> row = penRows[i < lower ? 0 : 1];
        // The place starts anew in the upper row: of 5 pots, number 3 has place 1 in a row of 3.
        const int inRow = i < lower ? lower : count - lower, place = i < lower ? i : i - lower;
        if (penRows.size() > 1)
            row->SetSize({ inRow == 2 ? besideTwo : besideThree, row->Size().y });
        const Ref<Game21PenItem> pen = _penTemplate->object->Copy(row)->Find<Game21PenItem>();
        pen->object->SetActive(true);
        // The row is centred on 0: three pots stand at -345, 0 and 345, two at -201.5 and 201.5,
        // and a single one at 0.
        pen->object->SetAt({ (float(place) - float(inRow - 1) / 2) * (inRow == 2 ? far : near), 0 });
        UiEventListener::Get(pen->object)->onClick.Set(this, [this, i](Ref<Object>) { PenClick(i); });
        UiEventListener::Get(pen->btnFire)->onClick.Set(this, [this, i](Ref<Object>) { FireClick(i); });
        // The handlers above have captured i, so the pots must be added in the order of the rules.
        pens.push_back(pen);
    }
}

void Game21MapManager::InitMenu()
{
    HOTFIX();
    const int count = int(rules.menus.size()), lower = menuRows.size() == 1 ? count : InLowerRow(count);
    for (int i = 0; i < count; ++i) {
        const Ref<Object> made = _menuTemplate->object->Copy(menuRows[i < lower ? 0 : 1]);
        made->SetActive(true);
        // ShowMenu() looks the card up in this list, so it has to be in there first.
        menus.push_back(made->Find<Game21MenuItem>());
        ShowMenu(i);
    }
    constexpr float below = 452;
    if (HasTwoViews()) // Six menus reach to where the way on is.
        _switchRightBtn->SetAt({ _switchRightBtn->At().x, _switchLeftBtn->At().y - (lower > 2 ? below : 0) });
}

void Game21MapManager::AnimEnter()
{
    HOTFIX();
    for (const Ref<Game21MenuItem>& menu : menus)
        menu->AnimEnter();
    for (const Ref<Game21PenItem>& pen : pens)
        pen->Hop();
}

void Game21MapManager::Show()
{
    HOTFIX();
    for (size_t i = 0; i < pens.size(); ++i)
        pens[i]->Show(rules.pens[i], int(i) == rules.selectPenIndex);
    // Listeners are told last, when the pots already look as the rules say.
    onChanged();
}

void Game21MapManager::ShowMenu(int menu)
{
    std::vector<Sprite> icons;
    for (const int food : rules.menus.at(menu))
        icons.push_back(_lstFoodIcon.at(food));
    menus.at(menu)->Show(icons);
    menus.at(menu)->AnimEnter();
}

// ---- Cooking ----

void Game21MapManager::Update()
{
    HOTFIX();
    if (!IsPlay)
        return;
    // A copy is needed, as Advance() changes the pots in place and the loop below looks for those
    // that have changed.
    const std::vector<Game21Controller::Pen> before = rules.pens;
    rules.Advance(Clock::step);
    bool isOther = false;
    for (size_t i = 0; i < pens.size(); ++i) {
        // The cooking time may be 0, and the lower limit keeps that from being a divisor. A dish
        // that is done stays at 1.
        pens[i]->SetProgress(std::min(rules.pens[i].time / std::max(rules.cookTime, 0.01f), 1.f));
        // It grows from 0 to 1 while the dish waits: with 3 seconds to cook and 3.1 to burn, it is
        // 0.5 at 4.55.
        pens[i]->Scorch(
            rules.pens[i].CurrentStatu == Done ? (rules.pens[i].time - rules.cookTime) / rules.burnTime : 0);
        const Game47PenStatu now = rules.pens[i].CurrentStatu;
        if (now == before[i].CurrentStatu)
            continue;
        isOther = true;
        // Time alone leads only to Done or Failed, so the other branch means burnt.
        if (now == Done) {
            Play("CookRemind");
            pens[i]->Hop();
        } else {
            onBurnt(pens[i]);
        }
    }
    if (isOther)
        Show();
}

void Game21MapManager::FoodClick(int food)
{
    HOTFIX(food);
    if (!IsPlay)
        return;
    Play("GameClick");
    // This may be none. AddFood2Pen() then refuses, and the index is not used below.
    const int pen = rules.selectPenIndex;
    const Sprite& icon = _lstFoodShadowIcon.at(food);
    if (!rules.AddFood2Pen(food))
        return;
    const size_t place = size_t(std::ranges::find(rules.selections, food) - rules.selections.begin());
    pens.at(pen)->AddFood(icon, place < foods.size() ? foods[place] : pens[pen]->object); // It need not be on offer.
    Show();
}

// Small children tap the pot, not the button: so that serves, too, and a dish that is wanted is never thrown away.
void Game21MapManager::PenClick(int pen)
{
    HOTFIX(pen);
    if (!IsPlay)
        return;
    if (pen < 0) { // No pot takes foods any more.
        rules.selectPenIndex = Game21Controller::none;
        return Show();
    }
    const Game21Controller::Pen& one = rules.pens.at(pen);
    switch (one.CurrentStatu) {
    case Empty:
    case Full:
        // A first tap selects the pot. A tap on the selected one lights it if a menu asks for just
        // these foods, makes it hop if something is still missing, and empties it if no menu can
        // be met any more.
        if (rules.Select(pen))
            Play("GameClick");
        else if (one.CurrentStatu == Full && rules.CheckMenuDuplicate(one.foods) != Game21Controller::none)
            return FireClick(pen);
        else if (one.CurrentStatu == Full)
            return rules.CanBecome(one.foods) ? pens.at(pen)->Hop() : ClearPen(pen);
        break;
    case Cooking:
        return pens.at(pen)->Hop();
    case Done:
        return TakeOut(pen);
    // The dish is already being judged, and TakeOut() will clear the pot. A second call would do
    // it all twice.
    case Success:
        return;
    case Failed:
        return ClearPen(pen);
    }
    Show();
}

void Game21MapManager::FireClick(int pen)
{
    HOTFIX(pen);
    if (!IsPlay)
        return;
    const Game47PenStatu now = rules.pens.at(pen).CurrentStatu;
    // A pot on the fire or past it is treated as if it had been tapped itself. That can't go round
    // in circles, as PenClick() comes back here only with a full pot.
    if (now != Full)
        return now == Empty ? void() : PenClick(pen);
    rules.Light(pen);
    Play("GameAddPen");
    Show();
}

void Game21MapManager::TakeOut(int pen)
{
    constexpr float judged = 1;
    // The rules clear the menu at once, so an equal dish from another pot is not served to the
    // same guest while this one is on its way.
    const int menu = rules.TakeOut(pen);
    if (menu != Game21Controller::none)
        Serve(pen, menu);
    Show();
    onTakenOut(pens.at(pen), menu);
    // The pot stays as it is for a second, longer than the 0.7 seconds of the flight, and takes
    // foods again only after that. The rules and the picture of the pot are cleared together.
    After(judged, [this, pen, menu] {
        rules.ClearPen(pen);
        pens.at(pen)->ClearPen();
        if (menu != Game21Controller::none)
            RefreshMenu(menu);
        Show();
    });
}

// What was cooked flies to who has asked for it.
void Game21MapManager::Serve(int pen, int menu)
{
    const Ref<Object> from = pens.at(pen)->body->object, card = menus.at(menu)->object;
    const Ref<Object> dish = from->Copy(object);
    dish->SetWorldAt(from->WorldAt());
    // In the view of the pots the menu is out of sight, so the dish flies straight up from its pot
    // instead.
    const Vec3 guest = card->IsShown() ? card->WorldAt() : Vec3 { from->WorldAt().x, 1100 };
    MoveWorldTo(dish, guest, serving).With(Ease::InOut);
    // The copy lives only for the flight and goes when it has shrunk.
    ScaleTo(dish, 0.45f, serving).Then(this, [dish] { dish->Destroy(); });
}

void Game21MapManager::ClearPen(int pen)
{
    HOTFIX(pen);
    Play("GameWrong");
    rules.ClearPen(pen);
    pens.at(pen)->ClearPen();
    Show();
}

void Game21MapManager::RefreshMenu(int menu)
{
    HOTFIX(menu);
    constexpr float goes = 0.1f;
    menus.at(menu)->AnimExit();
    // The wait is as long as the card takes to shrink, so its foods change unseen.
    After(goes, [this, menu] {
        rules.RefreshMenu(menu);
        ShowMenu(menu);
        // No pot has changed, so listeners are told without a full Show(), as the next step may be
        // another one now.
        onChanged();
    });
}

Ref<Object> Game21MapManager::Next() const
{
    HOTFIX();
    const Game21Controller::Step next = rules.Next();
    // While the pots are out of sight, the way to them comes first. Switch() hides that button at
    // the start of the slide, so until the pots have arrived there is nothing to tap.
    if (HasTwoViews() && penView->At().x != 0) // It is away, or on its way.
        return _switchRightBtn->IsActive() ? _switchRightBtn : nullptr;
    switch (next.what) {
    case Game21Controller::Step::Nothing:
        return nullptr;
    case Game21Controller::Step::APen:
        return pens[next.which]->body->object;
    case Game21Controller::Step::Fire:
        return pens[next.which]->btnFire;
    case Game21Controller::Step::Food:
        // Menus are drawn from the foods on offer, so the food is found, and its place there is
        // its place here.
        return foods[std::ranges::find(rules.selections, next.which) - rules.selections.begin()];
    }
    return nullptr;
}

// ---- Two views ----

void Game21MapManager::Switch(bool toPens)
{
    HOTFIX(toPens);
    constexpr float seconds = 0.2f, away = 1800;
    // A tap during the slide is ignored: after a switch at 10.0 the next one counts from 10.2 on.
    if (!HasTwoViews() || Clock::now < slidesUntil)
        return;
    slidesUntil = Clock::now + double(seconds);
    // The views lie side by side, 1800 apart: the menus leave to the left while the pots come in
    // from the right, and the other way round.
    MoveTo(menuView, { toPens ? -away : 0, 0 }, seconds);
    MoveTo(penView, { toPens ? 0 : away, 0 }, seconds);
    _switchRightBtn->SetActive(!toPens);
    _switchRightBtn->Child("Beckon")->SetActive(false); // It is known now.
    _switchLeftBtn->SetActive(toPens);
    onSwitched(toPens);
}
