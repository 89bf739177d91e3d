#include "pages/assessments/TestHero.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"

COMPONENT(TestHero, Component)

void TestHero::Created()
{
    HOTFIX();
    Update();
    view->onMove.Add(this, [this](Vec2) { Follow(); });
    Follow();
}

void TestHero::Update()
{
    HOTFIX();
    if (const float wide = Scene::CanvasSize().x; object->Size().x != wide)
        object->SetSize({ wide, object->Size().y });
}

void TestHero::Follow()
{
    constexpr float unseen = 40; // So far it still fills the row.
    bar->SetActive(view->content->At().y > unseen);
}
