#include "for-modules/OtherNames.h"
#include "games/game37/Game37MapManager.h"

static const HotModule::Word names[] = {
    { "Game37Item.SetSelectStatu", [](Ref<Game37Item> cell) { cell->Light(); } },
    { "Game37Item.ClearSelectStatu", [](Ref<Game37Item> cell) { cell->Darken(); } },
};
