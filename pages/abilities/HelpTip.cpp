#include "pages/abilities/HelpTip.h"
#include "framework/DataManager.h"
#include "framework/DisplayTexts.h"
#include "games/framework/SingleGameManager.h"
#include "stage/Layout.h"

using MoreTrainHelpAbilityItem = MoreTrainHelp::AbilityItem;
COMPONENT(MoreTrainHelpAbilityItem, Component)
COMPONENT(HelpTip, SecondaryWindow)

void MoreTrainHelp::AbilityItem::Init()
{
    HOTFIX();
    titleText->SetText(ability);
}

void HelpTip::Open()
{
    HOTFIX();
    object->SetActive(true);
    RefreshView();
}

void HelpTip::RefreshView()
{
    HOTFIX();
    if (!data)
        return;
    iconBg->SetSprite(Sprite("GameAbility/" + data->iconId_L));
    colorBg->SetColor(data->color1);
    titleText->SetText(data->title);
    RuntimeTool::WriteOnBrainColor(*titleText, std::atoi(data->iconId_L.c_str() + 2), 14);
    trainDesText->SetText(data->helpDes);
    if (abilityGroupContent->ChildCount())
        return;
    const float oneLine = abilityGroupContent->Size().y;
    for (const std::string& id : data->abilityGroupIds) {
        const Ref<Object> made = abilityItem->object->Copy(abilityGroupContent);
        made->SetActive(true);
        const auto item = made->Find<MoreTrainHelp::AbilityItem>();
        item->ability = SingleGameManager::Instance().GetGameTrainOptionName(id);
        item->Init();
    }
    const Ref<Object> card = abilityGroupContent->Parent();
    Layout::Now(card);
    card->SetSize(card->Size() + Vec2 { 0, abilityGroupContent->Size().y - oneLine }); // for as many as there are
}
