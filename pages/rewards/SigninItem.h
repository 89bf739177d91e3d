#pragma once
#include "stage/Fields.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

// One day of the calendar, a row of "SignGiftConfig"
struct SigninModal {
    FIELDS(dayIndex, giftType, giftId, giftCount)
    int dayIndex = 0, giftType = 0; // 1 gold, 2 avatar, 3 suit, 4 wallpaper
    std::string giftId;
    int64_t giftCount = 0;
};

class SigninItem : public Component {
public:
    FIELDS(signDayTxt, awardTxt, curBg, curDayLightBg, finishBg, awardIcon, goldAwardIcon, thing)
    METHODS(InitData, SetStatus, SetColor, SetIcon)
    STATE(signinModal, dayIndex)

    void InitData(const SigninModal& day);
    void SetStatus(int finishDay, int enableDay);
    void SetColor(bool isCur, bool isFinish);
    void SetIcon(int type);

    SigninModal signinModal;
    int dayIndex = 0;

private:
    Ref<Label> signDayTxt, awardTxt;
    Ref<Object> curBg, curDayLightBg, finishBg, thing; // thing: shown unless the gift is gold
    Ref<Picture> awardIcon;
    Sprite goldAwardIcon;
};
