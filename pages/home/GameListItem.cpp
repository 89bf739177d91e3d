#include "pages/home/GameListItem.h"
#include "framework/DisplayTexts.h"
#include "framework/Doors.h"
#include "games/framework/FreeLevels.h"
#include "games/framework/SingleGameManager.h"
#include "pages/home/GameListPanl.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(GameListItem, Component)

void GameListItem::Init(int id)
{
    HOTFIX(id);
    gameId = id;
    const SingleGameManager& games = SingleGameManager::Instance();
    const std::string key = std::to_string(id);
    if (const Sprite picture = games.GetGameIcon(key))
        icon->SetSprite(picture);
    gameName->SetText(games.GetGameName(key));
    edge->SetColor(RuntimeTool::BrainColor(std::atoi(games.GetGameAbilityIDByGameId(key).c_str()))[1]);
    UiEventListener::Get(object, "ButtonClick")->onClick.Set<&GameListItem::ChooseGame>(this);
    if (const int won = FreeLevels::Won(id).historyMaxLevel) { // as far as this device knows, until the server says it
        FreeLevels levels;
        levels.ReadGroups(id);
        ShowProgress(won, levels.groups.empty() ? won : levels.groups.back().maxLv);
    }
}

void GameListItem::ShowProgress(int done, int all) { progress->SetText(fmt::format("{}/{}", done, all)); }

void GameListItem::ChooseGame()
{
    HOTFIX();
    if (!*GameListPanl::IsCanClick || !Doors::game)
        return;
    SingleGameManager::Instance().enterModalType = EnterModalType::NormalEnter;
    GameListPanl::IsCanClick = false;
    if (!Doors::game(gameId))
        GameListPanl::IsCanClick = true; // It did not open.
}
