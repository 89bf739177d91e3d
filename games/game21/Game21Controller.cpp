/*
 * Keeps the state of a kitchen and decides what each action does to it; nothing here draws or
 * plays a sound. LoadGame() draws the foods on offer and fills the menus from them. A pot then
 * goes from Empty to Full by AddFood2Pen(), to Cooking by Light(), and to Done and Failed by
 * Advance(), until TakeOut() and ClearPen() make it Empty again. The menus are matched by content,
 * so no two open ones may ask for the same dish. Next() reads the same state to propose a step.
 */
#include "games/game21/Game21Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>

using Foods = Game21Controller::Foods;
using enum Game47PenStatu;

static bool Has(const Foods& foods, int food) { return std::ranges::find(foods, food) != foods.end(); }
static bool HasAll(const Foods& foods, const Foods& wanted)
{
    // True if nothing is wanted, so an empty pot fits any menu.
    return std::ranges::all_of(wanted, [&](int food) { return Has(foods, food); });
}
static bool AreSame(const Foods& one, const Foods& other) { return std::ranges::is_permutation(one, other); }

void Game21Controller::LoadGame(int penCount, int foodCategory, Foods ingres, float time)
{
    HOTFIX(penCount, foodCategory, ingres, time);
    selections.resize(foodCount);
    std::iota(selections.begin(), selections.end(), 0);
    std::ranges::shuffle(selections, Random());
    // The shuffled numbers 0 to 7 are cut off here, so the foods on offer are random and none
    // comes twice.
    selections.resize(size_t(std::clamp(foodCategory, 1, foodCount)));
    menuIngres = std::move(ingres);
    cookTime = time;
    pens.assign(size_t(std::clamp(penCount, 1, 6)), {});
    selectPenIndex = 0;
    // All menus are empty before the first is drawn, so NewMenu() compares with those already
    // filled.
    menus.assign(pens.size(), {});
    // One of the first two entries is the size: { 2, 4 } gives 2 or 4 foods. There must be at
    // least one entry.
    for (Foods& menu : menus)
        menu = NewMenu(menuIngres.at(Random::Below(std::min(2, int(menuIngres.size())))));
}

// ---- Menus ----

Foods Game21Controller::NewMenu(int count)
{
    // The search needs a limit, as there may be no dish left: with 2 foods on offer there is a
    // single dish of two, and a second menu of that size stays empty.
    constexpr int attempts = 301;
    Foods menu = selections;
    for (int i = 0; i < attempts; ++i) {
        std::ranges::shuffle(menu, Random());
        const Foods candidate(menu.begin(), menu.begin() + std::min(count, int(menu.size())));
        if (CheckMenuDuplicate(candidate) == none)
            return candidate;
    }
    return {}; // All dishes are on the other menus.
}

bool Game21Controller::CanBecome(const Foods& foods) const
{
    HOTFIX(foods);
    return std::ranges::any_of(menus, [&](const Foods& menu) { return !menu.empty() && HasAll(menu, foods); });
}

int Game21Controller::CheckMenuDuplicate(const Foods& foods, bool isClear)
{
    HOTFIX(foods, isClear);
    const auto same = std::ranges::find_if(menus, [&](const Foods& menu) { return AreSame(menu, foods); });
    if (same == menus.end())
        return none;
    // The menu keeps its place in the list, so the index stays good until RefreshMenu() fills it
    // again.
    if (isClear)
        same->clear();
    return int(same - menus.begin());
}

void Game21Controller::RefreshMenu(int menu)
{
    HOTFIX(menu);
    menus.at(menu).clear();
    menus.at(menu) = NewMenu(Random::Between(menuIngres.at(0), menuIngres.at(menuIngres.size() > 1 ? 1 : 0)));
}

// ---- Pots ----

bool Game21Controller::Select(int pen)
{
    HOTFIX(pen);
    const Game47PenStatu now = pens.at(pen).CurrentStatu;
    // False for the pot that is selected already, by which a caller can tell a second tap from a
    // first.
    if (pen == selectPenIndex || (now != Empty && now != Full))
        return false;
    selectPenIndex = pen;
    return true;
}

bool Game21Controller::AddFood2Pen(int food)
{
    HOTFIX(food);
    if (selectPenIndex == none)
        return false;
    Pen& pen = pens.at(selectPenIndex);
    // Without doubles, a dish of four holds four different foods, just as the menus do.
    if (Has(pen.foods, food) || std::ssize(pen.foods) == largestDish)
        return false;
    pen.foods.push_back(food);
    pen.CurrentStatu = Full;
    return true;
}

bool Game21Controller::Light(int pen)
{
    HOTFIX(pen);
    if (pens.at(pen).CurrentStatu != Full)
        return false;
    pens.at(pen).CurrentStatu = Cooking;
    pens.at(pen).time = 0;
    if (selectPenIndex == pen) {
        // The search starts at the first pot, not behind this one. If no pot is empty nothing is
        // selected, and AddFood2Pen() refuses foods until ClearPen() or Select() changes that.
        const auto next = std::ranges::find(pens, Empty, &Pen::CurrentStatu);
        selectPenIndex = next == pens.end() ? none : int(next - pens.begin());
    }
    return true;
}

int Game21Controller::TakeOut(int pen)
{
    HOTFIX(pen);
    // Advance() passes over this state, so a dish taken out can't burn. Its foods stay in the pot
    // until ClearPen().
    pens.at(pen).CurrentStatu = Success;
    return CheckMenuDuplicate(pens.at(pen).foods, true);
}

void Game21Controller::ClearPen(int pen)
{
    HOTFIX(pen);
    pens.at(pen) = {};
    if (selectPenIndex == none)
        selectPenIndex = pen;
}

void Game21Controller::Advance(float seconds)
{
    HOTFIX(seconds);
    for (Pen& pen : pens) {
        if (pen.CurrentStatu != Cooking && pen.CurrentStatu != Done)
            continue;
        pen.time += seconds;
        // With 3 and 3.1 seconds a dish is done from 3 on and burnt from 6.1 on. One very long
        // step can lead from Cooking straight to Failed.
        pen.CurrentStatu = pen.time < cookTime ? Cooking : pen.time < cookTime + burnTime ? Done : Failed;
    }
}

// ---- A good cook ----

bool Game21Controller::IsCooked(const Foods& menu) const
{
    return std::ranges::any_of(pens, [&](const Pen& pen) {
        return (pen.CurrentStatu == Cooking || pen.CurrentStatu == Done) && AreSame(pen.foods, menu);
    });
}

Game21Controller::Step Game21Controller::Next() const
{
    // What is done comes before what is burnt, as it would burn too if it had to wait.
    for (const Game47PenStatu urgent : { Done, Failed })
        for (size_t i = 0; i < pens.size(); ++i)
            if (pens[i].CurrentStatu == urgent)
                return { Step::APen, int(i) };
    if (selectPenIndex == none) {
        // A full pot counts as well: it may have been left unlit when another one was selected.
        const auto free = std::ranges::find_if(
            pens, [](const Pen& pen) { return pen.CurrentStatu == Empty || pen.CurrentStatu == Full; });
        return free == pens.end() ? Step {} : Step { Step::APen, int(free - pens.begin()) };
    }
    const Foods& foods = pens.at(selectPenIndex).foods;
    for (const Foods& menu : menus) {
        // A menu whose dish is on the fire is passed over, so the next pot is filled for another
        // guest. With menus { 1, 2 } and { 3 } and a 1 in the pot, 2 is missing; once it is in,
        // the fire comes next.
        if (menu.empty() || IsCooked(menu) || !HasAll(menu, foods))
            continue;
        const auto missing = std::ranges::find_if(menu, [&](int food) { return !Has(foods, food); });
        return missing == menu.end() ? Step { Step::Fire, selectPenIndex } : Step { Step::Food, *missing };
    }
    return foods.empty() ? Step {} : Step { Step::APen, selectPenIndex }; // Nobody wants that: it is thrown away.
}
