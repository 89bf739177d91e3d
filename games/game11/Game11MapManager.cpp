#include "games/game11/Game11MapManager.h"
#include "framework/EternalAppObject.h"
#include "games/framework/GameMap.h"
#include "stage/HotFix.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game11MapManager, Component)

static const Table sizes { "Game11MapSizeConfig", GameMap::Columns(), GameMap::Check };

void Game11MapManager::Refresh(int mapId, int startingNumber, int eequidiffer)
{
    HOTFIX(mapId, startingNumber, eequidiffer);
    constexpr int game = 11;
    const GameMap map(game);
    const GameMapModel& size = map.GetTargetMapData(mapId);
    GameMap::SetGridLayoutGroupData(size, group);
    group->padding = {}; // The cards stand in the middle, however much room is left around them.
    object->SetSize(size.mapSize);
    constexpr float onTablets = 0.8f, highest = 1050; // There what is above and below needs the rest.
    if (*EternalAppObject::isPadScreen)
        object->SetScale(std::min(onTablets, highest / size.mapSize.y));

    const int cards = size.mapRow * size.mapColumn;
    rules.Deal(cards, startingNumber, eequidiffer);
    while (std::ssize(items) < cards)
        AddCard();
    for (int i = 0; i < std::ssize(items); ++i) {
        items[i]->object->SetActive(i < cards);
        if (i < cards)
            items[i]->Init(rules.numbers[i], rules.numbers[i] == startingNumber);
    }
    judgedUntil.assign(size_t(cards), 0);
}

void Game11MapManager::AddCard()
{
    const int card = int(items.size());
    const Ref<Object> made = itemTf->Copy(group->object);
    items.push_back(made->Find<Game11Item>());
    UiEventListener::Get(made)->onClick.Add(this, [this, card](Ref<Object>) {
        if (Clock::now >= judgedUntil[card])
            onTapped(card);
    });
}

bool Game11MapManager::Tap(int card)
{
    HOTFIX(card);
    constexpr float judging = 0.5f;
    judgedUntil.at(card) = Clock::now + judging;
    const bool isRight = rules.Tap(card);
    if (isRight)
        items[card]->SetRightEffect();
    return isRight;
}

Ref<Object> Game11MapManager::Next() const { return rules.IsDone() ? nullptr : items.at(rules.Next())->object; }
