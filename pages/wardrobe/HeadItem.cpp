#include "pages/wardrobe/HeadItem.h"
#include "framework/AudioManager.h"
#include "framework/EternalAppObject.h"
#include "framework/TipManager.h"
#include "pages/wardrobe/DressUpNode.h"
#include "utils/Preferences.h"
#include "widgets/UiEventListener.h"

COMPONENT(HeadItem, Component)

void HeadItem::Created() { UiEventListener::Get(object, "ButtonClick")->onClick.Add<&HeadItem::ChooseOrBuyHead>(this); }

void HeadItem::InitData(int id, std::string_view headName, int price, int type, int currencyType)
{
    HOTFIX(id, headName, price, type, currencyType);
    constexpr int forGold = 1, fromEvents = 2;
    object->name = std::to_string(id);
    SkuType = type;
    headSkuId = id;
    headSkuPrice = price;
    isFreePrice = price == 0 && currencyType == forGold;
    goldNumTxt->SetText(std::to_string(price));
    Shadow->SetActive(type == Avatar);
    Frame->SetActive(type == Wallpaper);
    isFromEvents = currencyType == fromEvents;
    headImg->SetSprite(BundleManager::GetSprite(headName, *EternalAppObject::headSpriteAb));
    if (type != Avatar)
        headImg->object->SetSize(largeSize);
    SetGoldObjShowStatus();
}

void HeadItem::InitBuyData(int skuId)
{
    HOTFIX(skuId);
    isBuy |= skuId == headSkuId;
    SetGoldObjShowStatus();
}

void HeadItem::ChooseMarkShowOrNot(bool isShown)
{
    HOTFIX(isShown);
    chooseMark->SetActive(isShown);
}

void HeadItem::SetGoldObjShowStatus()
{
    HOTFIX();
    const bool isForSale = !isFreePrice && !isBuy && baseNode->knowsOwned;
    goldHaveObj->SetActive(isBuy);
    goldFreeObj->SetActive(isFreePrice);
    activeObj->SetActive(isForSale && isFromEvents);
    goldBugObj->SetActive(isForSale && !isFromEvents);
}

// What is the child's already was put on by the room.
void HeadItem::ChooseOrBuyHead(Ref<Object> tapped)
{
    HOTFIX(tapped);
    if (!isFreePrice && !isBuy && !baseNode->knowsOwned)
        return TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN");
    if (isFromEvents && !isBuy) {
        AudioManager::Instance()->PlayTempSound("ActivityExclusiveDress");
        TipManager::OpenTip(TipType::AlertTip, "80000800108");
        return;
    }
    Preferences::SetText("DressUpNodeGuide", "DressUpNodeGuideAcess");
    if (isFreePrice || isBuy)
        return;
    if (headSkuPrice > UserInfoModel::Instance().other.goldNum) // The server would say it after the question.
        return baseNode->SayTooDear();
    const auto buy = [room = baseNode, id = headSkuId] {
        if (room)
            room->RequestBuySKUC2S(id);
    };
    const auto leave = [room = baseNode] {
        if (room)
            room->AudioPlayStatus(AudioPlayType::None);
    };
    TipManager::OpenTip(TipType::ChooseTip, "30013000330", 0, buy, leave);
    baseNode->AudioPlayStatus(AudioPlayType::ConfirmBuyAd);
}
