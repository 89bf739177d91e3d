#include "pages/evaluation/DeepEvaMenuPanel.h"
#include "widgets/UiEventListener.h"

COMPONENT(DeepEvaMenuPanel, Component)

void DeepEvaMenuPanel::Created()
{
    UiEventListener::Get(JoinBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { JoinBtnClick(); });
    UiEventListener::Get(CloseBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { onClose(); });
}

void DeepEvaMenuPanel::JoinBtnClick()
{
    HOTFIX();
    onJoin();
}
