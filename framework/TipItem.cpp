#include "framework/TipItem.h"
#include "framework/InputUtils.h"
#include "framework/Invitation.h"
#include "framework/MultilingualManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"

COMPONENT(TipItem, Component)

void TipItem::Init(std::string_view describe, float wait, std::function<void()> sure, std::function<void()> cancel,
    std::string_view sureText, std::string_view cancleText)
{
    HOTFIX(describe, wait, sure, cancel, sureText, cancleText);
    describeTxt->SetText(MultilingualManager::GetTextDescribeFromId(describe));
    if (sureBtnText)
        sureBtnText->SetText(sureText);
    if (cancleBtnText)
        cancleBtnText->SetText(cancleText);
    sureAction = std::move(sure);
    cancelAction = std::move(cancel);
    if (btnSure)
        Invitation::Invite(btnSure, ""); // What the last one said
    object->SetActive(true);
    ++opened;

    const float seconds = wait > 0 ? wait : waitTime;
    const Ref<TipManager> manager = TipManager::Instance();
    manager->Stop(delayClose);
    if (seconds > 0)
        delayClose = manager->AfterReal(seconds, [tip = Ref(this)] {
            if (tip)
                tip->Close(true);
        });
}

void TipItem::Started()
{
    HOTFIX();
    object->SetAt({});
    object->SetSize({});
    object->SetScale(1);

    const auto answer = [this](std::function<void()>& action) {
        const auto call = std::exchange(action, nullptr);
        object->SetActive(false);
        if (call)
            call();
    };
    UIUtils::OnClick(btnClose, [this] { Close(true); });
    UIUtils::OnClick(btnSure, [=, this] { answer(sureAction); });
    UIUtils::OnClick(btnCancel, [=, this] { answer(cancelAction); });
}

// A finger that lands closes a message that would go by itself, and still does what it means to do.
void TipItem::Update()
{
    HOTFIX();
    if (tipType == TipType::SimpleTip && InputUtils::HasLanded())
        Close(true);
}

void TipItem::Close(bool isImplementCallBack)
{
    HOTFIX(isImplementCallBack);
    if (!object->IsShown())
        return;
    // The answer may open this tip anew, or another one, which closes this one again.
    const auto call = std::exchange(tipType == TipType::ChooseTip ? cancelAction : sureAction, nullptr);
    const int before = opened;
    if (isImplementCallBack && call)
        call();
    if (opened == before)
        object->SetActive(false);
}
