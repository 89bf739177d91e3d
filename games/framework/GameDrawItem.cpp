/*
 * Fills a picture from a row of the drawings' table and starts its game in free mode on a tap. All
 * items share Choose, so a tap on one blocks the others until the manager tells that the game has
 * not started.
 */
#include "games/framework/GameDrawItem.h"
#include "games/framework/SingleGameManager.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameDrawItem, Component)

void GameDrawItem::Created()
{
    UiEventListener::Get(object)->onClick.Add<&GameDrawItem::Click>(this);
    SingleGameManager::Instance().onNotStarted.Add(this, [] { *Choose = true; });
}

void GameDrawItem::Init(const Json& row)
{
    HOTFIX(row);
    id = row.TryGetInt("ID", 0);
    level = row.TryGetInt("RoundId", 0);
    // IconID 1 asks for sprite 0; a row without the column asks for -1.
    icon->SetSprite(SingleGameManager::Instance().GetDrawSprite(row.TryGetInt("IconID", 0) - 1));
}

void GameDrawItem::Click()
{
    HOTFIX();
    if (!*Choose)
        return;
    // Without a network the flag stays true, and the next tap gets through as well.
    if (!OfflineManager::Instance()->IsOffline())
        *Choose = false;
    SingleGameManager::Instance().RequestStartGame(protocol::GAME_MODE_FREE, id, level, -1, -1);
}
