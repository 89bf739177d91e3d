#include "stage/Label.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "utils/show_fps.h"
#include <gtest/gtest.h>

TEST(ShowFps, StaysOverEverythingAndTellsTheRate)
{
    Screen::Open({ .width = 540, .height = 960, .hasWindow = false });
    Object::New("App", Scene::Root())->Add<show_fps>();
    Scene::Frame(0.1);
    Object::New("Later", Scene::Root());
    const Ref<Object> label = Scene::Find("FPS");
    EXPECT_EQ(label->Find<Label>()->Text(), "FPS:0.00");

    for (int i = 0; i < 65; ++i)
        Scene::Frame(1 / 64.);
    EXPECT_EQ(label->Find<Label>()->Text(), "FPS:64.00");
    EXPECT_EQ(label->Index(), Scene::Root()->ChildCount() - 1);
    EXPECT_LT((Screen::ToPixel(label->Corners()[1].Flat()) - Vec2(20, 20)).Length(), 0.01f);
    Scene::EndRun();
    Screen::Close();
}
