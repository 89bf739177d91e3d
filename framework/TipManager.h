#pragma once
#include "framework/TipItem.h"

// The app's message boxes: a question, an alert or a plain message, over everything else; at most one is shown.
class TipManager : public Component {
public:
    METHODS(Instance, OpenTip, GetOrCreateTip, GetCurrentShowTip, CloseTargetTip, CloseTipByType, CloseAllTip)

    static Ref<TipManager> Instance();

    // `describe` is the id of a text, or a text itself. A positive waitTime (real seconds) closes the tip by itself.
    static void OpenTip(TipType tipType, std::string_view describe, float waitTime = 0,
        std::function<void()> sureAction = nullptr, std::function<void()> cancelAction = nullptr,
        std::string_view sureText = "确定", std::string_view cancleText = "取消");

    Ref<TipItem> GetOrCreateTip(TipType tipType);
    Ref<TipItem> GetCurrentShowTip();
    void CloseTargetTip(Ref<TipItem> tip); // with its callback
    void CloseTipByType(TipType tipType);
    void CloseAllTip(); // without callbacks
};
