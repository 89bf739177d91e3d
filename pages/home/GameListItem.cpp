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
    const OutLineGameManager::Model known = FreeLevels::Won(id); // as far as this device does, until the server says it
    if (const size_t won = known.oneStarLevels.size() + known.twoStarLevels.size() + known.threeStarLevels.size()) {
        FreeLevels levels;
        levels.ReadGroups(id);
        ShowProgress(int(won), levels.groups.empty() ? int(won) : levels.groups.back().maxLv);
    }
}

void GameListItem::ShowProgress(int done, int all)
{
    HOTFIX(done, all);
    progress->SetText(fmt::format("{}/{}", done, all));
}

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
