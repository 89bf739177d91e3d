#pragma once
#include "framework/Node.h"
#include "utils/Dates.h"
#include "widgets/DataContral.h"
#include "widgets/ScrollRectChildCenter.h"

// Three wheels for the child's birthday. They store nothing: who opened them gets the date. Modules open them by name:
// then the screen below that asks for it gets the date, or else the child itself.
class BirthSelectNode : public Node {
public:
    FIELDS(confirmBtn, yearContral, mouthContral, dayContral, yearCenter, mouthCenter, dayCenter)
    METHODS(ItemChanged, InitDayItemNum, ConfirmBtnClick, dataTimeChange)
    STATE(chosen)
    using Chosen = std::function<void(DateTime)>;

    static inline PerRun<int64_t> dataTimeChange { 0 }; // what was chosen last, in milliseconds since 1970
    static void Open(int64_t birthday, Chosen chosen);  // now: milliseconds since 1970, 0: not known
    void Init() override;
    void Open() override;
    void IntoOutLine() override;

private:
    void Turn(int64_t birthday);
    void ItemChanged(Ref<Object> entry, float away);
    void InitDayItemNum();
    void ConfirmBtnClick();

    Ref<Object> confirmBtn;
    Ref<DataContral> yearContral, mouthContral, dayContral;
    Ref<ScrollRectChildCenter> yearCenter, mouthCenter, dayCenter;
    Chosen chosen;
};
