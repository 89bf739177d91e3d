#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"

enum class TipType { ChooseTip, AlertTip, SimpleTip };
CHOICES(TipType, ChooseTip, AlertTip, SimpleTip)

class TipItem : public Component {
public:
    FIELDS(describeTxt, background, btnSure, btnCancel, btnClose, tipType, waitTime, sureBtnText, cancleBtnText)
    METHODS(Init, Close)
    STATE(sureAction, cancelAction, delayClose, opened)

    void Init(std::string_view describe, float waitTime = 0, std::function<void()> sureAction = nullptr,
        std::function<void()> cancelAction = nullptr, std::string_view sureText = "确定",
        std::string_view cancleText = "取消");
    void Close(bool isImplementCallBack = false);
    void Started() override;
    void Update() override;
    double Rests() const override { return untilWoken; }
    TipType tipType = TipType::SimpleTip;

private:
    Ref<Label> describeTxt, sureBtnText, cancleBtnText;
    Ref<Object> background, btnSure, btnCancel, btnClose;
    float waitTime = 0;
    std::function<void()> sureAction, cancelAction;
    RoutineRef delayClose;
    int opened = 0; // how often; an answer may open it anew
};
