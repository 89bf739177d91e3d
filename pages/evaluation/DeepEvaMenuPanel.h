#pragma once
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

// The child is about to begin an evaluation.
class DeepEvaMenuPanel : public Component {
public:
    FIELDS(JoinBtn, CloseBtn)
    METHODS(JoinBtnClick, onJoin, onClose)

    void Created() override;
    void JoinBtnClick();
    Event<> onJoin, onClose;

private:
    Ref<Object> JoinBtn, CloseBtn;
};
