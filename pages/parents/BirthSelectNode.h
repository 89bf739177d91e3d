#pragma once
#include "framework/Node.h"
#include "utils/Dates.h"
#include "widgets/DataContral.h"
#include "widgets/ScrollRectChildCenter.h"

// Three wheels for the child's birthday. They store nothing: who opened them gets the date.
class BirthSelectNode : public Node {
public:
    FIELDS(confirmBtn, yearContral, mouthContral, dayContral, yearCenter, mouthCenter, dayCenter)
    using Chosen = std::function<void(DateTime)>;

    static void Open(int64_t birthday, Chosen chosen); // now: milliseconds since 1970, 0: not known
    void Init() override;
    void IntoOutLine() override { IntoOnline(); }

private:
    void Turn(DateTime to);
    void ItemChanged(Ref<Object> entry, float away);
    void InitDayItemNum();
    void ConfirmBtnClick();

    Ref<Object> confirmBtn;
    Ref<DataContral> yearContral, mouthContral, dayContral;
    Ref<ScrollRectChildCenter> yearCenter, mouthCenter, dayCenter;
    Chosen chosen;
};
