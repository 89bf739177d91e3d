#include "pages/assessments/TestHero.h"
#include "stage/Scene.h"

COMPONENT(TestHero, Component)

void TestHero::Created()
{
    HOTFIX();
    object->SetSize({ Scene::CanvasSize().x, object->Size().y });
    view->onMove.Add(this, [this](Vec2) { Follow(); });
    Follow();
}

void TestHero::Follow()
{
    constexpr float unseen = 40; // So far it still fills the row.
    bar->SetActive(view->content->At().y > unseen);
}
