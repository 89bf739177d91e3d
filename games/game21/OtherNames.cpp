/*
 * Ties names written as text to actions on a kitchen or a pot. Where an entry changes which pot is
 * chosen, it does so in the rules first and calls Show after that, so the picture is drawn from
 * the new choice. The second table stands under Game21Node because its LoadGame takes the numbers
 * from the round of the node above the kitchen.
 */
#include "for-modules/OtherNames.h"
#include "games/game21/Game21Node.h"

OTHER_NAMES(Game21MapManager) = {
    { "Game21MapManager.LeftClick", [](Ref<Game21MapManager> kitchen) { kitchen->Switch(false); } }, // to the menus
    { "Game21MapManager.RightClick", [](Ref<Game21MapManager> kitchen) { kitchen->Switch(true); } }, // to the pots
    { "Game21MapManager.DelClick", [](Ref<Game21MapManager> kitchen, int pen) { kitchen->ClearPen(pen); }, "ClearPen" },
    { "Game21MapManager.CheckIfHasSelect",
        [](Ref<Game21MapManager> kitchen) { return kitchen->rules.selectPenIndex != Game21Controller::none; } },
    { "Game21MapManager.ChangeSelectPen", // to the first empty pot, if there is one
        [](Ref<Game21MapManager> kitchen) {
            // The search compares each pot's CurrentStatu, and the distance from the beginning is
            // its index: with Cooking, Empty it is 1. With no empty pot, or if Select refuses,
            // nothing is redrawn.
            const auto& pens = kitchen->rules.pens;
            const auto next = std::ranges::find(pens, Game47PenStatu::Empty, &Game21Controller::Pen::CurrentStatu);
            if (next != pens.end() && kitchen->rules.Select(int(next - pens.begin())))
                kitchen->Show();
        } },
    { "Game21MapManager.OnSelect",
        [](Ref<Game21MapManager> kitchen, int pen) {
            // Show runs here whatever Select answers.
            kitchen->rules.Select(pen);
            kitchen->Show();
        } },
    { "Game21MapManager.DeSelect", // no pot takes foods
        [](Ref<Game21MapManager> kitchen) {
            kitchen->rules.selectPenIndex = Game21Controller::none;
            kitchen->Show();
        } },
    { "Game21MapManager.SetInfo", // So many seconds a dish cooks.
        [](Ref<Game21MapManager> kitchen, float seconds) { kitchen->rules.cookTime = std::max(seconds, 0.1f); } },
    { "Game21MapManager.AddFoodSel", // one more food on offer
        [](Ref<Game21MapManager> kitchen, int food) {
            std::vector<int>& offered = kitchen->rules.selections;
            // A number outside 0 to foodCount - 1, or a food already on offer, is turned away
            // before anything changes, so this entry never adds a duplicate.
            if (food < 0 || food >= Game21Controller::foodCount || std::ranges::count(offered, food) > 0)
                return;
            offered.push_back(food);
            // The exchange empties kitchen->foods before the first object is destroyed, so
            // InitFoodSelection starts from an empty list and not from destroyed objects.
            for (const Ref<Object>& old : std::exchange(kitchen->foods, {}))
                old->Destroy();
            kitchen->InitFoodSelection();
        } },
    { "Game21MapManager.AnimEnter",
        [](Ref<Game21MapManager> kitchen, Then then) {
            constexpr float comes = 0.5f;
            kitchen->AnimEnter();
            // The caller goes on half a second after the start, by the clock; nothing here asks
            // whether the animation has ended.
            kitchen->After(comes, std::move(then));
        } },
    { "Game21MapManager.CheckMenuDuplicate",
        [](Ref<Game21MapManager> kitchen, std::vector<int> foods, std::optional<bool> isClear) {
            // An isClear that is left out counts as false.
            return kitchen->rules.CheckMenuDuplicate(foods, isClear.value_or(false));
        } },
    { "Game21PenItem.EnterAnim", "Hop" },
};
OTHER_NAMES(Game21Node) = {
    { "Game21MapManager.LoadGame", // as the level wants it
        [](Ref<Game21MapManager> kitchen) {
            // The kitchen has to lie below a Game21Node, since the round is looked up from there.
            const Game21Round& round = kitchen->object->FindAbove<Game21Node>()->Round();
            kitchen->LoadGame(round.mapSize, round.foodCategory, round.menuIngredients, float(round.cookingTime));
        } },
};
