#include "framework/TipManager.h"
#include "framework/BundleManager.h"
#include "framework/EternalAppObject.h"
#include "framework/LoadingPnl.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"

COMPONENT(TipManager, Component)

static PerRun<Ref<TipManager>> instance;

static std::string_view NameOf(TipType type) { return Value<TipType>::names[int(type)]; }

Ref<TipManager> TipManager::Instance()
{
    if (!*instance) {
        const Ref<Object> object = Object::New("TipManager", EternalAppObject::Instance->rootCanvas);
        object->Stretch();
        *instance = object->Add<TipManager>();
    }
    return *instance;
}

void TipManager::OpenTip(TipType tipType, std::string_view describe, float waitTime, std::function<void()> sureAction,
    std::function<void()> cancelAction, std::string_view sureText, std::string_view cancleText)
{
    HOTFIX_STATIC(tipType, describe, waitTime, sureAction, cancelAction, sureText, cancleText);
    const Ref<TipManager> manager = Instance();
    manager->object->SetIndex(-1);
    const Ref<TipItem> tip = manager->GetOrCreateTip(tipType);
    if (!tip)
        return;
    manager->CloseTargetTip(manager->GetCurrentShowTip());
    manager->CloseAllTip(); // The answer to that one may have opened another.
    tip->Init(describe, waitTime, std::move(sureAction), std::move(cancelAction), sureText, cancleText);
    tip->object->SetActive(true);
    LoadingPnl::CloseLoading();
}

Ref<TipItem> TipManager::GetOrCreateTip(TipType tipType)
{
    HOTFIX(tipType);
    Ref<Object> tip = object->Child(NameOf(tipType));
    if (!tip) {
        tip = BundleManager::GetSceneObject(NameOf(tipType), "Tips");
        if (!tip)
            return nullptr;
        tip->SetActive(false);
        tip->SetParent(object);
    }
    tip->SetActive(false);
    return tip->Find<TipItem>();
}

Ref<TipItem> TipManager::GetCurrentShowTip()
{
    HOTFIX();
    return object->FindBelow<TipItem>();
}

void TipManager::CloseTargetTip(Ref<TipItem> tip)
{
    HOTFIX(tip);
    if (tip)
        tip->Close(true);
}

void TipManager::CloseTipByType(TipType tipType)
{
    HOTFIX(tipType);
    if (const Ref<Object> tip = object->Child(NameOf(tipType)))
        tip->Find<TipItem>()->Close(false);
}

void TipManager::CloseAllTip()
{
    HOTFIX();
    for (const Ref<TipItem>& tip : object->FindAllBelow<TipItem>())
        tip->Close(false);
}
