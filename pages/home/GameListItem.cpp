#include "pages/home/GameListItem.h"
#include "framework/BundleManager.h"
#include "framework/CommonConfigManager.h"
#include "framework/DisplayTexts.h"
#include "framework/MultilingualManager.h"
#include "pages/home/Doors.h"
#include "pages/home/GameListPanl.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(GameListItem, Component)

void GameListItem::Init(int id)
{
    HOTFIX(id);
    gameId = id;
    const Json* games = CommonConfigManager::GetCacheData("GameConfig");
    if (const Json* game = games ? MiscUtils::MathJsonByIndex(*games, std::to_string(id), 0) : nullptr) {
        gameName->SetText(MultilingualManager::GetTextDescribeFromId((*game)[size_t(1)].Text()));
        icon->SetSprite(Sprite("GameDisPlay/" + game->TryGetString("GameDisplaySpriteFileName", "")));
        edge->SetColor(RuntimeTool::BrainColor(game->TryGetInt("GameAbilityMainType", 0))[1]);
    }
    UiEventListener::Get(object, "ButtonClick")->onClick.Set<&GameListItem::ChooseGame>(this);
}

void GameListItem::ShowProgress(int done, int all) { progress->SetText(fmt::format("{}/{}", done, all)); }

void GameListItem::ChooseGame()
{
    HOTFIX();
    if (!*GameListPanl::IsCanClick || !Doors::game)
        return;
    GameListPanl::IsCanClick = false;
    if (!Doors::game(gameId))
        GameListPanl::IsCanClick = true; // It did not open.
}
