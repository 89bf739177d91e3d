#include "account/LoginChooseTipPanl.h"
#include "account/LoginPage.h"
#include "account/UserInfoModel.h"
#include "framework/RuntimeTool.h"
#include "framework/UIUtils.h"
#include "utils/Preferences.h"

COMPONENT(LoginChooseTipPanl, Component)

void LoginChooseTipPanl::Started()
{
    HOTFIX();
    UIUtils::OnClick(cancelBtn, [this] { object->SetActive(false); });
    UIUtils::OnClick(confirmBtn, [this] {
        Preferences::SetText(UserInfoModel::accountKey, phone->inputPhone->Text());
        LoginPage::isOldNumLogin = true;
        LoginPage::IsManuallyLogin = true;
        RuntimeTool::ExitLogin();
    });
}
