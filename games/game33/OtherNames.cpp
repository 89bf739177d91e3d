/*
 * Ties names in text to actions of this game's list, its items and its main page. A name stands
 * either for a method under another name or for a small function that combines several calls.
 */
#include "for-modules/OtherNames.h"
#include "games/game33/Game33Canvas.h"
#include "games/game33/Game33ListPanl.h"
#include "games/game33/Game33Model.h"
#include "games/game33/Game33Node.h"
#include "games/game33/Game33SharePnl.h"

static const HotModule::Word names[] = {
    { "Game33ListItem.Click", [](Ref<Game33ListItem> item) { item->node->Open(item->index, item->object); } },
};
OTHER_NAMES(Game33ListPanl) = {
    { "Game33ListPanl.Init", "Create" },
    { "Game33ListPanl.isLock", // Both lists can be scrolled, or not.
        [](Ref<Game33ListPanl> panel, bool canScroll) {
            // True lets the lists scroll and false holds them still, whatever the name suggests.
            // Hidden lists are included, so one that is shown later behaves alike.
            for (const Ref<ScrollView>& list : panel->object->FindAllBelow<ScrollView>(Object::WithHidden))
                list->goesUpright = canScroll;
        } },
};
OTHER_NAMES(Game33Node) = {
    { "Game33Node.ClickLeft", [](Ref<Game33Node> game) { game->Browse(-1); } },
    { "Game33Node.ClickRight", [](Ref<Game33Node> game) { game->Browse(1); } },
    { "Game33Node.ListPanlClose",
        [](Ref<Game33Node> game) {
            game->ShowCards();
            game->panl->Close();
        } },
    { "Game33Node.GameExitPlay", "Save" }, // what is being painted
    { "Game33Node.SetFirshModel", // The picture in the middle of the row is as it was before anybody painted it.
        [](Ref<Game33Node> game) {
            // This overwrites what the child had painted in that picture; the row is shown after
            // it, from the new state.
            game->pictures->Save(game->index, game->pictures->AtFirst(game->index));
            game->ShowCards();
        } },
    { "Game33Node.PrintScreenAndShare",
        [](Ref<Game33Node> game) {
            // The painting is read from the open canvas, so there must be one, and an open panel
            // is not started a second time.
            if (game->canvas->IsPlaying && !game->sharePnl->IsOpen())
                game->sharePnl->OpenSharePnl(game->canvas->map->painting.Picture(),
                    game->pictures->AtFirst(game->index), game->NameOf(game->index));
        } },
};
