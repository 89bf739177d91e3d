/*
 * Keeps the level it is given and, at a tap, writes it into the shared SingleGameManager and opens
 * the game page without asking the server for a start.
 */
#include "pages/levels/LevelItem.h"
#include "framework/PageManager.h"
#include "games/framework/GamePage.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "widgets/UiEventListener.h"

COMPONENT(LevelItem, Component)

void LevelItem::InitData(const std::string& text, int game, int lv, int maxLevel, const std::string& name)
{
    HOTFIX(text, game, lv, maxLevel, name);
    levelText->SetText(text);
    gameId = game;
    level = lv;
    maxlevel = maxLevel;
    gameName = name;
}

void LevelItem::Started()
{
    HOTFIX();
    // The fields are read at the tap, so InitData may come before or after this. All of them are
    // handed over before the page opens, as the call that opens it carries none.
    UiEventListener::Get(object, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        SingleGameManager& games = SingleGameManager::Instance();
        games.gameId = gameId;
        games.level = level;
        games.gameName = gameName;
        games.gameMode = protocol::GAME_MODE_FREE;
        games.gameRecordId = 0; // The server does not know of it.
        PageManager::Instance->OpenPageWithLoading<GamePage>();
    });
}
