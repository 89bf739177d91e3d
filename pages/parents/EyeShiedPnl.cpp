#include "pages/parents/EyeShiedPnl.h"
#include "framework/BundleManager.h"
#include "framework/EternalAppObject.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/Screenshots.h"
#include "stage/HotFix.h"

COMPONENT(EyeShiedPnl, Component)

static PerRun<Ref<Object>> instance;

bool EyeShiedPnl::IsOpen()
{
    HOTFIX_STATIC();
    return *instance && (*instance)->IsActive();
}

void EyeShiedPnl::OpenEyeShieldPnl(bool isShow)
{
    HOTFIX_STATIC(isShow);
    if (!*instance) {
        instance = BundleManager::GetSceneObject("EyeShiedPnl", "OtherSundry");
        if (!*instance)
            return;
        FrameworkNecessaryUtils::AttachAndReset(*instance, EternalAppObject::Instance->rootCanvas);
        UIUtils::LeaveOut(*instance);
    }
    (*instance)->SetActive(isShow);
}

void EyeShiedPnl::AfterUpdate()
{
    HOTFIX();
    if (object->Index() != object->Parent()->ChildCount() - 1)
        object->SetIndex(-1);
}
