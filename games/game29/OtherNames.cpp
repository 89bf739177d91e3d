/*
 * Ties names given as text to small functions on the game and its map. Those that take a cell go
 * through Draw, so they are ignored like a finger's touch while the game is not Interactable.
 */
#include "for-modules/OtherNames.h"
#include "games/game29/Game29Node.h"

// Some names share one call, since the controller itself decides whether a cell lengthens the
// stroke or cuts it. PlayExitAnim passes success, which skips the pause for wrongAnim.
OTHER_NAMES(Game29Node) = {
    { "Game29Node.Down", [](Ref<Game29Node> game, int cell) { game->Draw(cell, true); } },       // a finger touches it,
    { "Game29Node.EnterItem", [](Ref<Game29Node> game, int cell) { game->Draw(cell, false); } }, // or comes to it
    { "Game29Node.SetLine", [](Ref<Game29Node> game, int cell) { game->Draw(cell, false); } },
    { "Game29Node.PlayEnterAnim", [](Ref<Game29Node> game, Then then) { game->PlaySceneAnimation(true, true, then); } },
    { "Game29Node.PlayExitAnim", [](Ref<Game29Node> game, Then then) { game->PlaySceneAnimation(false, true, then); } },
    { "Game29Node.RemoveAfterTarget", [](Ref<Game29Node> game, int cell) { game->Draw(cell, true); } },
    { "Game29Node.CheckResult",
        [](Ref<Game29Node> game) {
            // Kept before ShowWon runs, so the answer is the state that was found.
            const bool isWon = game->game29DataModel.IsWon();
            if (isWon && game->Interactable) // Once for each board
                game->ShowWon();
            return isWon;
        } },
};
// Both need a map that has had its Init. Before it the index is -1: GetSprite returns that, and
// at() throws in GetColor.
OTHER_NAMES(Game29MapManager) = {
    { "Game29MapManager.GetSprite", [](Ref<Game29MapManager> map) { return map->index; } }, // of that creature's looks
    { "Game29MapManager.GetColor", // of the creature on this board
        [](Ref<Game29MapManager> map) { return map->looks.at(size_t(map->index)).color; } },
};
