#include "pages/abilities/AbilityItem.h"
#include "account/NewGuideManager.h"
#include "framework/DataManager.h"
#include "framework/NodeManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/abilities/MoreTrainNode.h"
#include "widgets/UiEventListener.h"

COMPONENT(AbilityItem, Component)

void AbilityItem::Init()
{
    HOTFIX();
    UiEventListener::Get(btnEnter, "ButtonClick")->onClick.Set<&AbilityItem::BtnEnter>(this);
    RefreshView();
}

void AbilityItem::RefreshView()
{
    HOTFIX();
    if (!data)
        return;
    icon->SetSprite(Sprite("GameAbility/" + data->iconid_S));
    btnEnter->Find<Picture>()->SetColor(data->color2);
    titleText->SetText(data->title);
}

void AbilityItem::BtnEnter()
{
    HOTFIX();
    DataManager::Instance().curAbilityData = data;
    if (NodeManager::OpenFloatNode<MoreTrainNode>()) // Without a network it says why not.
        NewGuideManager::Instance().SendMessageUserAction(protocol::ACTION_EVERY_RECOMMEND);
}
