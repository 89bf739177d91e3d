#pragma once
#include "account/DressedFigure.h"
#include "account/UserInfoModel.h"
#include "framework/Node.h"
#include "pages/wardrobe/HeadItem.h"
#include "stage/Sound.h"

namespace protocol {
class Msg_S2C;
class RequestBuySKU_S2C;
}

enum class AudioPlayType { None = 0, ConfirmBuyAd = 2, GoldNotEnough = 3 };

// The dress-up room: the child's picture, 亮亮's suit and the wallpaper behind it. What is worn stands in the profile,
// what is owned on the server, which also takes the coins. Lists that the template lacks are left out.
class DressUpNode : public Node {
public:
    FIELDS(headIcon, Bg, Name, goldTxt, goldBgRect, goldObj, figure, Click, Tx, TxRoot, photoBtn, boxBtn, item, lists)
    METHODS(BindListen, InitHeadInfo, ChackItemChooseSendMsg, SendMessageReserUserInfo, RequestBuySKUC2S, SayTooDear,
        RefreshRequestBuySKU, RequestRefreshClientCacheC2S, RequestFinishBuySKUS2C, InitBuyHeadInfo, RefreshSimpleInfo,
        RefreshGoldInfo, ClickAnim, AudioPlayStatus, OnRefused)
    STATE(knowsOwned, allItems, chosen, confirmBuyAd)

    void UIAdapt() override;
    void Init() override;
    void Open() override;
    void Close(bool isActiveClose = true) override;

    virtual void BindListen();
    void InitHeadInfo();
    void ChackItemChooseSendMsg(int index);
    void SendMessageReserUserInfo(int skuId, int skuType = HeadItem::Avatar);
    void RequestBuySKUC2S(int skuId);
    void SayTooDear();
    void RefreshRequestBuySKU(const protocol::RequestBuySKU_S2C& answer);
    void RequestRefreshClientCacheC2S();
    void RequestFinishBuySKUS2C(const protocol::Msg_S2C& msg);
    void InitBuyHeadInfo(const std::vector<int>& skuIds);
    void RefreshSimpleInfo(const SimpleUserInfoModel& info);
    void RefreshGoldInfo(int64_t goldNum);
    void ClickAnim(Ref<Object> tapped);
    void AudioPlayStatus(AudioPlayType type);
    void OnRefused(int errorCode); // a purchase

    bool knowsOwned = false; // Until then nothing is for sale: it may be the child's.

protected:
    void ListenToUser();
    virtual void PlayOwn(std::string_view sound); // of the room itself
    Ref<Object> goldObj;

private:
    void RequestOwned();
    void FindOutWhetherBought(int skuId);
    void Greet(Vec3 at);                   // 亮亮 hops in sparkles.
    std::string WornOf(int skuType) const; // what the profile says, else what is free

    std::vector<Ref<HeadItem>> allItems; // in the order of the table
    int chosen = 0;                      // The type of what was tapped last; it is heard when it is worn.

    Ref<Picture> headIcon, Bg;
    Ref<Label> Name, goldTxt;
    Ref<Object> goldBgRect, Click, Tx, TxRoot, photoBtn, boxBtn;
    Ref<DressedFigure> figure;
    Ref<HeadItem> item;             // the template of all
    std::vector<Ref<Object>> lists; // of avatars, suits and wallpapers
    Ref<Sound> confirmBuyAd;        // what is said of a purchase
};
