#include "pages/abilities/GameItem.h"
#include "framework/DataManager.h"
#include "framework/DisplayTexts.h"
#include "framework/TipManager.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameItem, Component)

GameItem::GameItem() = default;
GameItem::~GameItem() = default;

void GameItem::Init()
{
    HOTFIX();
    UiEventListener::Get(btnStartGame, "ButtonClick")->onClick.Set<&GameItem::StartGame>(this);
    RefreshView();
}

void GameItem::RefreshView()
{
    HOTFIX();
    if (!data)
        return;
    const SingleGameManager& games = SingleGameManager::Instance();
    const std::string id = std::to_string(data->gameid());
    const Color color = RuntimeTool::BrainColor(std::atoi(games.GetGameAbilityIDByGameId(id).c_str()))[1];
    ground->SetColor(color);
    dot->SetColor(color);
    icon->SetSprite(games.GetGameIcon(id));
    titleText->SetText(games.GetGameName(id));
    desText->SetText(games.GetGameAbilityIDByGameIdName(id));
    finishState->SetActive(data->isfinish());
    noStartState->SetActive(!data->isfinish());
}

void GameItem::StartGame()
{
    HOTFIX();
    const auto current = DataManager::Instance().curTaskGame;
    if (current && current->isfinish())
        TipManager::OpenTip(TipType::AlertTip, "ABILITY_TRAINED_TODAY");
    else
        TipManager::OpenTip(TipType::SimpleTip, "30000300676", 2);
}
