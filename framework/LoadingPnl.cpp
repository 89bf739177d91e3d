#include "framework/LoadingPnl.h"
#include "framework/BundleManager.h"
#include "framework/PageManager.h"
#include "net/Signs.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/Touch.h"

COMPONENT(LoadingPnl, Component)

static PerRun<Ref<LoadingPnl>> instance;

static const Filler cover(Signs::cover, [](float delay) { LoadingPnl::OpenLoadingPnl("", delay); });
static const Filler uncover(Signs::uncover, LoadingPnl::CloseLoading);
static const Filler onButton(Signs::onButton, LoadingPnl::OnButton);

Ref<LoadingPnl> LoadingPnl::Make(std::string_view name, Ref<Object> parent)
{
    const Ref<Object> made = BundleManager::GetSceneObject(name, "OtherSundry");
    if (!made)
        return nullptr;
    made->SetActive(false);
    made->SetParent(parent);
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
    HOTFIX_STATIC(describe, delayShowTime);
    if (!*instance)
        instance = Make("LoadingPnl", PageManager::Instance->object);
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
    panel->delayClose = panel->AfterReal(4, CloseLoading);
}

void LoadingPnl::CloseLoading()
{
    HOTFIX_STATIC();
    if (const Ref<LoadingPnl> panel = *instance)
        panel->object->SetActive(false);
}

Ref<Object> LoadingPnl::OnButton()
{
    HOTFIX_STATIC();
    Ref<Object> tapped = Touch::Clicked();
    if (tapped && !tapped->IsShown())
        tapped = nullptr; // the answer to a tip, which is gone now
    const Ref<Object> over = tapped ? tapped : PageManager::Instance->object;
    const Ref<LoadingPnl> sign = Make("WaitSign", over);
    if (!sign)
        return nullptr;
    sign->object->Find<Picture>()->takesTaps = bool(tapped);
    if (tapped) { // Else the button below would take them.
        const Ref<Touch> touch = Touch::On(sign->object);
        for (Event<const TouchEvent&>* taken : { &touch->onClick, &touch->onPress })
            taken->Add(sign.Get(), [](const TouchEvent&) {});
    }
    const Vec2 room = over->Area().Size();
    sign->main->SetScale(std::min({ 1.f, room.x / sign->main->Size().x, room.y / sign->main->Size().y }));
    sign->main->SetActive(false);
    sign->object->SetActive(true);
    sign->AfterReal(0.5f, [main = sign->main] { main->SetActive(true); });
    return sign->object;
}
