#include "for-modules/OtherNames.h"
#include "games/game37/Game37MapManager.h"

static void ShowLine(Ref<Game37Item>, Ref<Object> line, bool isShown) // one of the cell's `lines`
{
    if (line)
        line->SetActive(isShown);
}

OTHER_NAMES(Game37MapManager) = {
    { "Game37Item.SetSelectStatu", // A way goes on from here.
        [](Ref<Game37Item> item) {
            const Ref<Game37MapManager> map = item->object->FindAbove<Game37MapManager>();
            const int cell = int(std::ranges::find(map->AllItems, item) - map->AllItems.begin());
            item->Light();
            std::erase(map->selectItems, cell);
            map->selectItems.push_back(cell);
        } },
    { "Game37Item.SetExitStatu", ShowLine },
    { "Game37Item.SetEnterStatu", ShowLine },
    { "Game37Item.SetEnterAndExit", // The way comes in here, out of the last cell by that line.
        [](Ref<Game37Item> item, Ref<Object> lastExit, Ref<Object> enter) {
            constexpr float pause = 0.5f;
            ShowLine(item, lastExit, true);
            item->AfterReal(pause, [item, enter] { ShowLine(item, enter, true); });
            const Ref<Game37MapManager> map = item->object->FindAbove<Game37MapManager>();
            map->Mark(int(std::ranges::find(map->AllItems, item) - map->AllItems.begin()));
        } },
    { "Game37Item.ClearSelectStatu", "Darken" },
    { "Game37MapManager.CheckResult", // The ball is at the house.
        [](Ref<Game37MapManager> map) {
            if (map->isPlaying)
                map->ComeHome();
        } },
};
