#include "for-modules/LittleFunc.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/TheOnly.h"

COMPONENT(LittleFuncBase, Component)
COMPONENT(LittleFuncManager, Component)

void LittleFuncBase::IntoOnline() { HOTFIX(); }

void LittleFuncBase::IntoOutLine()
{
    HOTFIX();
    TipManager::OpenTip(TipType::SimpleTip, "30012000490");
}

void LittleFuncBase::ExitOnline() { HOTFIX(); }
void LittleFuncBase::ExitOutLine() { HOTFIX(); }

Ref<LittleFuncManager> LittleFuncManager::Instance() { return TheOnly<LittleFuncManager>(); }
