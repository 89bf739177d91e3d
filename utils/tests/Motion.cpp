#include "stage/Scene.h"
#include "utils/WaitForUtils.h"
#include <gtest/gtest.h>

struct Walker : Component {
    Routine Walk()
    {
        WAIT(WaitForUtils::MoveTo(object, { 0, 0 }, { 100, 0 }, 0.25f));
        isThere = true;
        WAIT(WaitForUtils::WaitForSecond(0.15f));
        isRested = true;
    }
    bool isThere = false, isRested = false;
};
COMPONENT(Walker, Component)

struct Motion : testing::Test {
    ~Motion() override { Scene::EndRun(); }
    Ref<Object> object = Object::New("Object", Scene::Root());
};

TEST_F(Motion, MovesInAStraightLineToTheEnd)
{
    const Ref<Walker> walker = object->Add<Walker>();
    walker->Start(walker->Walk());
    for (const float x : { 40, 80, 100 }) {
        EXPECT_FALSE(walker->isThere);
        Scene::Frame(0.1);
        EXPECT_NEAR(object->WorldAt().x, x, 0.001f);
    }
    EXPECT_TRUE(walker->isThere);

    Clock::scale = 0;
    for (int i = 0; i < 5; ++i)
        Scene::Frame(0.1);
    EXPECT_FALSE(walker->isRested);
    Clock::scale = 1;
    Scene::Frame(0.1);
    Scene::Frame(0.1);
    EXPECT_TRUE(walker->isRested);

    EXPECT_THROW(WaitForUtils::MoveTo(object, {}, {}, 0), std::out_of_range);
    EXPECT_THROW(WaitForUtils::MoveTo({ object }, std::vector<Vec3>(2), std::vector<Vec3>(1), 1), std::logic_error);
}
