#pragma once
#include "framework/Node.h"
#include "pages/rewards/BoxGift.h"
#include "pages/rewards/PrizeHistory.h"
#include "utils/ScrollLayoutGroup.h"

class CommonAnimation;
struct UserOtherInfoModel;
namespace protocol {
class Msg_S2C;
}

// Lucky coins are spent on draws, and earned by tasks. The server draws; the machine turns meanwhile.
class BoxNode : public Node {
public:
    FIELDS(LuckyCoin, DrawOne, DrawFive, One, OneGift, OneGiftDes, Five, FiveUp, FiveDown, General, Other, boxGifts,
        ShowIcon, text, StarsAnim, Flows, All1, All2, BallAnim, GetLocky, Panel, arrows, LockyMask, boxTaskItems,
        History, topItme, ticker, Firstbox02, Firstbox03, Firstbox04)
    METHODS(SetModel, BindListen, SendRequestFirstBox, RequestUserAction, ReflashLuckyCoin, Chenge, Drow, DrowOver,
        PlayAnim, Anim, AutoScroll, SetShowIcon, Highlight, MarkOwned, Send, SetTask, SendUser, FirstBtn, GoTo,
        OnRefused)
    STATE(PrizeList, Cur, drawn, draw, open, isTurning, won, isFirst, isShow)

    void Init() override;
    void Open() override;
    void Close(bool isActiveClose = true) override;
    void PhysicClose() override;
    void EnterAnimationEndAction() override;

    void SetModel();
    void BindListen();
    void SendRequestFirstBox();
    void RequestUserAction(const protocol::Msg_S2C& msg);
    void ReflashLuckyCoin(int64_t coins);
    void Chenge(const UserOtherInfoModel& account);
    void Drow(int count);
    void DrowOver(const protocol::Msg_S2C& msg);
    Routine PlayAnim(int count);
    Routine Anim();
    Routine AutoScroll();
    void SetShowIcon(const std::string& id);
    void Highlight(Ref<BoxGift> tapped);
    void HearOwned(const protocol::Msg_S2C& answer);
    void MarkOwned(const std::vector<int>& owned); // These can't be won any more.
    void Send();                                   // asks for the coin tasks
    void SetTask(const protocol::Msg_S2C& msg);
    void SendUser(); // asks for the balances
    void FirstBtn();
    void GoTo(int taskId); // where that is done
    void OnRefused();

private:
    void TogglePanel();
    void AskOwned();
    void AskHistory(std::function<void(const protocol::Msg_S2C&)> then, std::function<void()> lost = nullptr);
    void FindOutWhatWasDrawn(std::function<void()> nothing);
    void ShowWon(const std::vector<std::string>& ids);
    Routine ShowPrizes();
    void RestStars();
    Routine PointAtDraw();
    void PointAtCoins();

    std::vector<PrizeHistory> PrizeList;
    std::vector<Ref<BoxGiftItem>> Cur; // the last five prizes
    int drawn = -1;                    // how many prizes the child has won so far; −1: not known yet
    int draw = 0;                      // the number of the newest draw
    int open = 0;                      // how many prizes it is for, as long as nobody knows what became of it
    bool isTurning = false;
    Ref<Object> won; // the panel that shows the prizes; none: there are none
    bool isFirst = false, isShow = false;

    Ref<Label> LuckyCoin, OneGiftDes, text;
    Ref<Object> DrawOne, DrawFive, One, Five, FiveUp, FiveDown, BallAnim, GetLocky, Panel, arrows, LockyMask, History;
    Ref<Picture> OneGift, ShowIcon;
    Ref<BoxGiftItem> General, Other; // templates of what is won
    std::vector<Ref<BoxGift>> boxGifts;
    std::vector<Ref<CommonAnimation>> StarsAnim;
    std::vector<Ref<Object>> Flows;
    Ref<CommonAnimation> All1, All2;
    std::vector<Ref<BoxTaskItem>> boxTaskItems;
    Ref<Label> topItme;
    Ref<Orix::EngineCoreModule::UI::ScrollLayoutGroup> ticker;
    Ref<Object> Firstbox02, Firstbox03, Firstbox04;
};
