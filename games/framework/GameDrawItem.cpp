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
    id = std::stoi(row["ID"].Text());
    level = std::stoi(row["RoundId"].Text());
    icon->SetSprite(SingleGameManager::Instance().GetDrawSprite(std::stoi(row["IconID"].Text()) - 1));
}

void GameDrawItem::Click()
{
    HOTFIX();
    if (!*Choose)
        return;
    if (!OfflineManager::Instance()->IsOffline())
        *Choose = false;
    SingleGameManager::Instance().RequestStartGame(protocol::GAME_MODE_FREE, id, level, -1, -1);
}
