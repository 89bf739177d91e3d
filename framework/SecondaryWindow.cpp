#include "framework/SecondaryWindow.h"
#include "framework/InputUtils.h"
#include "widgets/UISwitchAnimation.h"
#include "widgets/UiEventListener.h"

COMPONENT(SecondaryWindow, Component)

void SecondaryWindow::Enabled()
{
    if (switchAnimation)
        switchAnimation->PlayEnterAnimation(nullptr);
    UIAdapt();
}

void SecondaryWindow::Disabled() { InputUtils::ProhibitDeviceBack = false; } // It may have kept the key for itself.

void SecondaryWindow::UIAdapt()
{
    HOTFIX();
    if (m_Main)
        m_Main->SetEdges({ 0, 0 }, { 0, -30 });
}

void SecondaryWindow::Started()
{
    HOTFIX();
    const auto closeOn = [this](Ref<Object> button) {
        UiEventListener::Get(button, "ButtonClick")->onClick.Add(this, [this](Ref<Object> go) { Close(go); });
    };
    if (isClickMaskClose && maskLayer)
        closeOn(maskLayer);
    if (btnClose)
        closeOn(btnClose);
}

void SecondaryWindow::Close(Ref<Object> go)
{
    HOTFIX(go);
    onClose();
    const auto hide = [window = Ref(this)] {
        if (window)
            window->object->SetActive(false);
    };
    if (switchAnimation && switchAnimation->ValidEnterAnimation())
        switchAnimation->PlayExitAnimation(hide);
    else
        hide();
}
