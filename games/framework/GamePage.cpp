/*
 * Loads the game first, then pauses the native music and lastly calls onGame's listeners.
 */
#include "games/framework/GamePage.h"
#include "framework/NativeMusicTools.h"
#include "games/framework/SingleGameManager.h"

COMPONENT(GamePage, Page)

void GamePage::Init()
{
    HOTFIX();
    Page::Init();
    SingleGameManager::Instance().LoadGame();
    NativeMusicTools::PauseMusic();
    onGame();
}
