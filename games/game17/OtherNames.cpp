#include "for-modules/OtherNames.h"
#include "games/game17/Game17Node.h"

OTHER_NAMES(Game17Node) = {
    { "Game17Node.Refresh", [](Ref<Game17Node> game) { game->RoundStart(); }, "RoundStart" },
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
    { "Game17Node.GetHP", // so many taps one of this kind takes; 0: there is no such kind
        [](Ref<Game17Node> game, int kind) {
            const bool isKnown = kind >= 0 && kind < int(game->itemTf.size());
            return isKnown ? std::max(int(game->itemTf[size_t(kind)]->Left().size()), 1) : 0;
        } },
    { "Game17Node.GetSpeed", // so many seconds one of this kind falls in this round
        [](Ref<Game17Node> game, int kind) { return Game17Controller::GetSpeed(game->Round(), kind); } },
    { "Game17Node.Dayel", // later, unless all is cleared before
        [](Ref<Game17Node> game, float seconds, Then then) {
            game->streams.push_back(game->After(seconds, std::move(then)));
        } },
};
OTHER_NAMES(Game17Item) = {
    { "Game17Item.OnDown", [](Ref<Game17Item> item) { ++item->fingers; } }, // A finger holds it until OnUP.
    { "Game17Item.OnUP", // as a tap on this balloon, which may have burst already
        [](Ref<Game17Item> item, int balloon) {
            item->fingers = std::max(item->fingers - 1, 0);
            if (item->IsThorn())
                return item->onTapped(item, nullptr);
            const Ref<Object> tapped = item->balloons->Children().at(size_t(balloon));
            if (std::ranges::count(item->Left(), tapped) > 0)
                item->onTapped(item, tapped);
        } },
    { "Game17Item.Die", // All that it hangs from bursts at once, and it counts as one tap.
        [](Ref<Game17Item> item) {
            if (!item->isFalling)
                return;
            const std::vector<Ref<Object>> left = item->Left();
            for (size_t i = 1; i < left.size(); ++i)
                item->Pop(left[i]);
            item->onTapped(item, left.empty() ? Ref<Object>() : left.front());
        } },
    { "Game17Item.OnItemCaEnd", // It has come down.
        [](Ref<Game17Item> item) {
            item->isFalling = false;
            item->onLanded(item);
        } },
};
