#include "account/LoginChooseTipPanl.h"
#include "account/LoginPage.h"
#include "framework/RuntimeTool.h"
#include "framework/UIUtils.h"

COMPONENT(LoginChooseTipPanl, Component)

void LoginChooseTipPanl::Started()
{
    HOTFIX();
    UIUtils::OnClick(cancelBtn, [this] { object->SetActive(false); });
    UIUtils::OnClick(confirmBtn, [this] {
        *LoginPage::numberToEnter = phone->inputPhone->Text();
        LoginPage::isOldNumLogin = true;
        LoginPage::IsManuallyLogin = true;
        RuntimeTool::ExitLogin();
    });
}
