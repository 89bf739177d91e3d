#include "framework/TipItem.h"
#include "framework/MultilingualManager.h"
#include "framework/TipManager.h"
#include "widgets/UiEventListener.h"

COMPONENT(TipItem, Component)

void TipItem::Init(std::string_view describe, float wait, std::function<void()> sure, std::function<void()> cancel,
    std::string_view sureText, std::string_view cancleText)
{
    describeTxt->SetText(MultilingualManager::GetTextDescribeFromId(describe));
    if (sureBtnText)
        sureBtnText->SetText(sureText);
    if (cancleBtnText)
        cancleBtnText->SetText(cancleText);
    sureAction = std::move(sure);
    cancelAction = std::move(cancel);
    object->SetActive(true);

    if (wait > 0)
        waitTime = wait;
    const Ref<TipManager> manager = TipManager::Instance();
    manager->Stop(delayClose);
    if (waitTime > 0)
        delayClose = manager->AfterReal(waitTime, [tip = Ref(this)] {
            if (tip)
                tip->Close(true);
        });
}

void TipItem::Started()
{
    object->SetAt({});
    object->SetSize({});
    object->SetScale(1);

    const auto on = [this](Ref<Object> button, std::function<void()> deed) {
        if (button)
            UiEventListener::Get(button, "ButtonClick")->onClick.Set(this, [deed](Ref<Object>) { deed(); });
    };
    const auto answer = [this](const std::function<void()>& action) {
        const auto call = action; // It may open this tip anew with other actions.
        object->SetActive(false);
        if (call)
            call();
    };
    if (tipType == TipType::SimpleTip)
        on(background, [this] { Close(true); });
    on(btnClose, [this] { Close(true); });
    on(btnSure, [=, this] { answer(sureAction); });
    on(btnCancel, [=, this] { answer(cancelAction); });
}

void TipItem::Close(bool isImplementCallBack)
{
    if (!object->IsShown())
        return;
    const auto call = tipType == TipType::ChooseTip ? cancelAction : sureAction;
    if (isImplementCallBack && call)
        call();
    object->SetActive(false);
}
