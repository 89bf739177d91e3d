#include "for-modules/LittleFunc.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"

COMPONENT(LittleFuncBase, Component)
COMPONENT(LittleFuncManager, Component)

void LittleFuncBase::IntoOutLine()
{
    HOTFIX();
    TipManager::OpenTip(TipType::SimpleTip, "30012000490");
}

Ref<LittleFuncManager> LittleFuncManager::Instance()
{
    static PerRun<Ref<LittleFuncManager>> instance;
    if (!*instance)
        instance = UIUtils::CreateSceneObject<LittleFuncManager>(Scene::Root());
    return *instance;
}
