#include "account/DressedFigure.h"
#include "account/UserInfoModel.h"
#include "framework/CommonConfigManager.h"
#include "stage/HotFix.h"
#include "utils/MiscUtils.h"
#include "widgets/Decorations.h"

COMPONENT(DressedFigure, Component)

void DressedFigure::Started()
{
    HOTFIX();
    Wear(UserInfoModel::Instance().simple.Suit);
    UserInfoModel::Instance().userSimpleInfoChange.Add(
        this, [this](const SimpleUserInfoModel& info) { Wear(info.Suit); });
}

void DressedFigure::Wear(std::string_view suitId)
{
    HOTFIX(suitId);
    const std::vector<int> ids = SuitIds();
    bool isDressed = false;
    for (size_t i = 0; i < Suits.size(); ++i) {
        const bool isWorn = i < ids.size() && std::to_string(ids[i]) == suitId;
        Suits[i]->SetActive(isWorn);
        isDressed |= isWorn;
    }
    DefaultSuit->SetActive(!isDressed);
}

void DressedFigure::AnimPlay()
{
    HOTFIX();
    if (const Ref<SuitsPlay> shown = object->FindBelow<SuitsPlay>())
        shown->AnimPlay();
}

std::vector<int> DressedFigure::SuitIds()
{
    HOTFIX_STATIC();
    std::vector<int> ids;
    if (const Json* items = CommonConfigManager::GetCacheData("HeadSkuConfig"))
        for (const Json* suit : MiscUtils::MathJsonsByIndex(*items, "2", "Type"))
            ids.push_back(suit->TryGetInt("SKUId", -1));
    return ids;
}
