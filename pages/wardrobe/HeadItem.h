#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class DressUpNode;

// Something to wear or to stand before, a row of "HeadSkuConfig"
class HeadItem : public Component {
public:
    FIELDS(baseNode, chooseMark, goldBugObj, goldHaveObj, goldFreeObj, activeObj, headImg, goldNumTxt, Shadow, Frame,
        largeSize, SkuType, headSkuId, headSkuPrice, isFreePrice, isBuy)
    METHODS(InitData, InitBuyData, ChooseMarkShowOrNot, SetGoldObjShowStatus, ChooseOrBuyHead)
    STATE(isFromEvents)

    void Created() override;
    void InitData(int id, std::string_view headName, int price, int type, int currencyType);
    void InitBuyData(int skuId); // It is the child's from here on, if it bears this id.
    void ChooseMarkShowOrNot(bool isShown);
    void SetGoldObjShowStatus();
    void ChooseOrBuyHead(Ref<Object> tapped);

    enum { Avatar = 1, Suit, Wallpaper };
    int SkuType = 0, headSkuId = 0, headSkuPrice = 0;
    bool isFreePrice = false, isBuy = false, isFromEvents = false;
    Ref<Picture> headImg;

private:
    Ref<DressUpNode> baseNode;
    Ref<Object> chooseMark, goldBugObj, goldHaveObj, goldFreeObj, activeObj, Shadow, Frame;
    Ref<Label> goldNumTxt;
    Vec2 largeSize; // of what is no avatar
};
