#include "pages/home/GameListItemGroup.h"
#include "framework/AudioManager.h"
#include "framework/DisplayTexts.h"
#include "framework/Doors.h"
#include "games/framework/SingleGameManager.h"
#include "pages/home/GameListItem.h"
#include "stage/HotFix.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(GameListItemGroup, Component)

namespace {
struct Look {
    int ability;
    size_t icon, color; // places in the lists
};
}
static constexpr Look looks[] = {
    { 10, 0, 0 },
    { 20, 4, 6 },
    { 30, 2, 4 },
    { 40, 3, 8 },
    { 50, 1, 2 },
    { 60, 5, 10 },
};

void GameListItemGroup::Init()
{
    HOTFIX();
    title->SetText(data.gameTypeName);
    if (const auto look = std::ranges::find(looks, data.gameTypeId, &Look::ability); look != std::end(looks)) {
        icon->SetSprite(icons.at(look->icon));
        plaque->colorLeft = colors.at(look->color);
        plaque->colorRight = colors.at(look->color + 1);
        plaque->Refresh();
        RuntimeTool::WriteOnBrainColor(*title, data.gameTypeId, title->outline);
    }
    BindHelp();

    noGames->SetActive(data.gameIds.empty());
    items->SetActive(!data.gameIds.empty());
    for (const int id : data.gameIds) {
        const Ref<Object> item = itemTemplate->Copy(items);
        item->SetActive(true);
        listItems.push_back(item->Find<GameListItem>());
        listItems.back()->Init(id);
    }
}

void GameListItemGroup::BindHelp()
{
    UiEventListener::Get(help)->onClick.Set(this, [this](Ref<Object>) {
        AudioManager::PlayCommon(fmt::format("Ability_{}", data.gameTypeId));
        Doors::abilityHelp(data.gameTypeId);
    });
}

bool GameListItemGroup::ChoseGame(int gameId)
{
    HOTFIX(gameId);
    const int wanted = gameId ? gameId : SingleGameManager::Instance().gameId;
    const auto item = std::ranges::find(listItems, wanted, [](const auto& one) { return one->gameId; });
    if (item == listItems.end())
        return false;
    (*item)->ChooseGame();
    return true;
}

void GameListItemGroup::ShowProgress(int gameId, int done, int all)
{
    HOTFIX(gameId, done, all);
    for (const Ref<GameListItem>& item : listItems)
        if (item->gameId == gameId)
            item->ShowProgress(done, all);
}
