#include "framework/LoadingPnl.h"
#include "framework/BundleManager.h"
#include "framework/PageManager.h"

COMPONENT(LoadingPnl, Component)

static PerRun<Ref<LoadingPnl>> instance;

Ref<LoadingPnl> LoadingPnl::Make()
{
    const Ref<Object> made = BundleManager::GetSceneObject("LoadingPnl", "OtherSundry");
    if (!made)
        return nullptr;
    made->SetActive(false);
    made->SetParent(PageManager::Instance->object);
    made->Stretch();
    made->SetScale(1);
    return made->Find<LoadingPnl>();
}

void LoadingPnl::Enabled() { Start(TurnRing()); }

// From light to light, as a clock goes.
Routine LoadingPnl::TurnRing()
{
    for (int light = 0;; light = (light + 1) % 12) {
        ring->SetAngle(-30 * float(light));
        WAIT(RealSeconds(0.09f));
    }
}

void LoadingPnl::OpenLoadingPnl(std::string_view describe, float delayShowTime)
{
    if (!*instance)
        instance = Make();
    const Ref<LoadingPnl> panel = *instance;
    if (!panel)
        return;
    panel->main->SetActive(false);
    panel->object->SetActive(true);
    panel->object->SetIndex(-1);
    panel->describeTxt->object->Parent()->SetActive(!describe.empty());
    panel->describeTxt->SetText(describe);

    panel->Stop(panel->delayShow);
    panel->delayShow = panel->AfterReal(delayShowTime, [main = panel->main] { main->SetActive(true); });
    panel->Stop(panel->delayClose);
    panel->delayClose = panel->AfterReal(10, CloseLoading);
}

void LoadingPnl::CloseLoading()
{
    if (const Ref<LoadingPnl> panel = *instance)
        panel->object->SetActive(false);
}
