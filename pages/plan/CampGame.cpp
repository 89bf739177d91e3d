#include "pages/plan/CampGame.h"
#include "games/framework/SingleGameManager.h"
#include <sstream>

COMPONENT(CampGame, Component)

void CampGame::Init(int gameId)
{
    HOTFIX(gameId);
    const SingleGameManager& games = SingleGameManager::Instance();
    const std::string id = std::to_string(gameId);
    icon->SetSprite(games.GetGameIcon(id));
    gameName->SetText(games.GetGameName(id));
    std::istringstream options(games.GetGameTrainOption(id));
    for (const Ref<Label>& ability : abs) {
        std::string option;
        const bool isThere = bool(std::getline(options, option, ','));
        ability->object->Parent()->SetActive(isThere);
        if (isThere)
            ability->SetText(games.GetGameTrainOptionName(option));
    }
}
