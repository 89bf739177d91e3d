#include "for-modules/OtherNames.h"
#include "games/game17/Game17Node.h"

OTHER_NAMES(Game17Node) = {
    { "Game17Node.Refresh", [](Ref<Game17Node> game) { game->RoundStart(); } },
    { "Game17Node.CreatItem", // one of this kind, and another one each `period` seconds; each falls for `seconds`
        [](Ref<Game17Node> game, int kind, float period, float seconds) {
            game->streams.push_back(game->Start(game->Drop({ kind, 0, period, seconds })));
        } },
    { "Game17Node.Clear", // an empty sky, into which nothing falls
        [](Ref<Game17Node> game) {
            for (const RoutineRef& stream : std::exchange(game->streams, {}))
                game->Stop(stream);
            for (const std::vector<Ref<Game17Item>>& kind : game->items)
                for (const Ref<Game17Item>& item : kind) {
                    item->isFalling = false;
                    item->object->SetActive(false);
                }
            for (const std::vector<Ref<Object>>& kind : game->shownEffects)
                for (const Ref<Object>& effect : kind)
                    effect->SetActive(false);
            game->controller = {};
        } },
    { "Game17Item.OnUP", // as a tap on one of the balloons that are left
        [](Ref<Game17Item> item, int balloon) {
            item->onTapped(item, item->IsThorn() ? Ref<Object>() : item->Left().at(size_t(balloon)));
        } },
    { "Game17Item.OnItemCaEnd", // It has come down.
        [](Ref<Game17Item> item) {
            item->isFalling = false;
            item->onLanded(item);
        } },
};
