/*
 * Opens with a function and a number, and on the tap of its button hides itself and hands the
 * number to the function.
 */
#include "account/RemainderTips.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"

COMPONENT(RemainderTips, Component)

void RemainderTips::Created()
{
    UIUtils::OnClick(loginOldAccountBtn, [this] { LoginOldAccountBtnClick(); });
}

void RemainderTips::OpenTips(std::function<void(int type)> tapped, int number)
{
    HOTFIX(tapped, number);
    callback = std::move(tapped);
    type = number;
    object->SetActive(true);
}

void RemainderTips::LoginOldAccountBtnClick()
{
    HOTFIX();
    object->SetActive(false); // first: the answer may open it anew
    // Calling an empty std::function would throw.
    if (callback)
        callback(type);
}
