#pragma once
#include "framework/Node.h"
#include "framework/SecondaryWindow.h"
#include "pages/rewards/SigninItem.h"

namespace protocol {
class CommonResult_S2C;
class Msg_S2C;
}

// The daily sign-in: seven days with a gift each. The server knows which one is open, and hands the gifts out.
class SigninNode : public Node {
public:
    FIELDS(signinBtn, finishiSigninBtn, signContents, signFinishPanl, getTxt, awartIcon, goldAwardIcon,
        littleGoldAwardIcon, boxGoldAwardIcon, lastAward, awartSprite, mFirstSignIn, happy, cheering)
    METHODS(BtnClick, InitBaseInfo, InitListInfo, PayOut, RequestPageStatusC2SSignin, RequestPageStatusS2C,
        InitItemStatus, SetBtnStatus, CurDaySigninItem, SigninSuccess, SetFinishPanlInfo, SetIcon, OnSignedIn)
    STATE(signinJson, signinModals, items, finishSignDay, enableSignDay, knowsOwned, isSigning)

    void Init() override;
    void Open() override;

    void BtnClick();
    void InitBaseInfo();
    void InitListInfo();
    void PayOut(const std::vector<int>& owned); // What the child has already is given in coins.
    void RequestPageStatusC2SSignin();
    void RequestPageStatusS2C(const protocol::Msg_S2C& msg);
    void InitItemStatus(int finishDayNum, int enableDayNum);
    void SetBtnStatus(bool isFinish);
    Ref<SigninItem> CurDaySigninItem(int enableDayNum);
    void SigninSuccess();
    void SetFinishPanlInfo(const SigninModal& day);
    void SetIcon(const SigninModal& day);

    void OnSignedIn(const protocol::CommonResult_S2C& result);

private:
    void SetWayOut(bool isOpen); // the close button and the back key
    void HearOwned(const protocol::Msg_S2C& answer);
    void OnTaken();

    std::optional<Json> signinJson;
    std::vector<SigninModal> signinModals;
    std::vector<Ref<SigninItem>> items; // one for each row, or none
    int finishSignDay = 0, enableSignDay = 0;
    bool knowsOwned = false;
    bool isSigning = false; // It is not known yet whether the server has signed today.

    Ref<Object> signinBtn, finishiSigninBtn, signContents, signFinishPanl, lastAward, mFirstSignIn;
    Ref<Object> happy, cheering; // 亮亮 before and after
    Ref<Label> getTxt;
    Ref<Picture> awartIcon;
    Sprite goldAwardIcon, littleGoldAwardIcon, boxGoldAwardIcon;
    std::vector<Sprite> awartSprite; // of what can be worn, by their names
};

// The panel that tells what the child has got
class SignFinishPanl : public SecondaryWindow { };
