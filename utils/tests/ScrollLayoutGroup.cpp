#include "utils/ScrollLayoutGroup.h"
#include "stage/Scene.h"
#include <gmock/gmock.h>

using Orix::EngineCoreModule::UI::ScrollLayoutGroup;
using testing::ElementsAre;

struct ScrollRow : testing::Test {
    ScrollRow()
    {
        row->align = { 0.5f, 0.5f };
        for (int i = 0; i < 3; ++i)
            Object::New("Child", row->object);
    }
    ~ScrollRow() override { Scene::EndRun(); }

    std::vector<float> Places(float Vec3::*axis)
    {
        Scene::Frame(0.01);
        std::vector<float> places;
        for (const Ref<Object> child : row->object->Children())
            places.push_back(child->LocalAt().*axis);
        return places;
    }
    Ref<ScrollLayoutGroup> row = Object::New("Row", Scene::Root())->Add<ScrollLayoutGroup>();
};

TEST_F(ScrollRow, StandsAroundItsIndex)
{
    row->SetCenterIndex(1);
    EXPECT_THAT(Places(&Vec3::x), ElementsAre(-100, 0, 100));
    row->SetCenterIndex(1.5f);
    EXPECT_THAT(Places(&Vec3::x), ElementsAre(-150, -50, 50));
    EXPECT_THAT(Places(&Vec3::y), ElementsAre(0, 0, 0));

    row->object->Child("Child")->SetActive(false);
    EXPECT_EQ(row->LayoutChildrenCount(), 2);
    row->SetLayoutChildToCenter(row->object->Children()[2]);
    EXPECT_EQ(row->CenterIndex(), 1);
    EXPECT_THROW(row->GetLayoutChildIndex(nullptr), std::invalid_argument);
    EXPECT_THROW(row->GetLayoutChildIndex(Scene::Root()), std::invalid_argument);
}

TEST_F(ScrollRow, RunsDownwardsToo)
{
    row->horizontal = false;
    row->padding = { .bottom = 10, .top = 20 };
    row->object->SetSize({ 100, 130 });
    EXPECT_THAT(Places(&Vec3::y), ElementsAre(-5, -135, -265));
}
