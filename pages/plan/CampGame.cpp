#include "pages/plan/CampGame.h"
#include "games/framework/SingleGameManager.h"
#include "utils/StringUtils.h"

COMPONENT(CampGame, Component)

void CampGame::Init(int gameId)
{
    HOTFIX(gameId);
    const SingleGameManager& games = SingleGameManager::Instance();
    const std::string id = std::to_string(gameId);
    icon->SetSprite(games.GetGameIcon(id));
    gameName->SetText(games.GetGameName(id));
    const std::vector<std::string> options = Util::StringUtils::Split(games.GetGameTrainOption(id), ',');
    for (size_t i = 0; i < abs.size(); ++i) {
        abs[i]->object->Parent()->SetActive(i < options.size());
        if (i < options.size())
            abs[i]->SetText(games.GetGameTrainOptionName(options[i]));
    }
}
