/*
 * Remembers the game's number and shows its icon; at zero or below the picture stays as it was.
 */
#include "for-modules/EvaQuestionGameDisplay.h"
#include "games/framework/SingleGameManager.h"

COMPONENT(EvaQuestionGameDisplay, Component)

void EvaQuestionGameDisplay::SetData(int id)
{
    HOTFIX(id);
    gameId = id;
    if (gameId > 0)
        GameDisplay->SetSprite(SingleGameManager::Instance().GetGameIcon(std::to_string(gameId)));
}
