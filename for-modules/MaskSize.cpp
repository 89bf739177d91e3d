#include "for-modules/MaskSize.h"
#include "stage/Scene.h"

COMPONENT(MaskSize, Component)

void MaskSize::Created()
{
    HOTFIX();
    constexpr float raised = 36;
    object->SetAreaSize(Scene::CanvasSize() * Vec2 { 1, 1.5f });
    object->SetLocalAt({ 0, raised, 0 });
    if (isBackGround)
        return;
    for (const Ref<Object>& child : object->Children())
        child->SetAt(child->At() - Vec2 { 0, raised });
}
