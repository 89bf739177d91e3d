#include "stage/Scene.h"
#include "utils/EngineUtils.h"
#include "utils/Floater.h"
#include "utils/WaitForUtils.h"
#include <gtest/gtest.h>

using namespace Orix::EngineCoreModule::AI;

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

TEST_F(Motion, FloatersDriftAroundTheirPlaceAndComeBack)
{
    object->SetAt({ 30, 40 });
    const Ref<CircleFloater2D> floater = object->Add<CircleFloater2D>();
    floater->speed = 50;
    Scene::Frame(0.1);
    EXPECT_EQ(object->At(), Vec2(30, 40)); // without a radius

    floater->radius = 20;
    float furthest = 0;
    for (int i = 0; i < 500; ++i) {
        const Vec2 before = object->At();
        Scene::Frame(0.1);
        EXPECT_LE((object->At() - before).Length(), 5.001f);
        furthest = std::max(furthest, (object->At() - Vec2 { 30, 40 }).Length());
    }
    EXPECT_GT(furthest, 15);
    EXPECT_LT(furthest, 20.001f);

    object->SetActive(false);
    EXPECT_EQ(object->At(), Vec2(30, 40));
}

TEST_F(Motion, AFlatRectangleIsALine)
{
    const Ref<RectFloater2D> floater = object->Add<RectFloater2D>();
    floater->speed = 50;
    floater->rect = { .left = 5, .bottom = -30, .right = 5, .top = 30 };
    float lowest = 0, highest = 0;
    for (int i = 0; i < 500; ++i) {
        Scene::Frame(0.1);
        lowest = std::min(lowest, object->At().y);
        highest = std::max(highest, object->At().y);
    }
    EXPECT_NEAR(object->At().x, 5, 0.001f);
    EXPECT_GE(lowest, -30);
    EXPECT_LT(lowest, -20);
    EXPECT_LE(highest, 30);
    EXPECT_GT(highest, 20);
}

TEST_F(Motion, TurnsTowardsItsTarget)
{
    using namespace Util::EngineUtils;
    const auto turnFor = [&](int frames, auto turn) {
        for (int i = 0; i < frames; ++i) {
            Scene::Frame(0.1);
            turn();
        }
        return object->WorldAngles();
    };
    const auto towardsLeft = [&] { LookTowardsUI(object, { -100, 0 }, 90); }; // 9 degrees a frame
    EXPECT_NEAR(turnFor(5, towardsLeft).z, 45, 0.01f);
    EXPECT_NEAR(turnFor(20, towardsLeft).z, 90, 0.01f);
    EXPECT_NEAR(turnFor(30, [&] { LookAwayUI(object, { -100, 0 }, 90); }).z, 270, 0.01f);

    turnFor(40, [&] { LookTowards3D(object, { 0, -100 }, { 0, 0, 1 }, 90); });
    const Vec3 forward = object->World().z;
    EXPECT_NEAR(forward.y, -1, 0.001f);
    EXPECT_EQ(FullHierarchy(nullptr), "[WARNING] This transform is null!");
    EXPECT_EQ(FullHierarchy(object), Scene::Root()->name + "/Object");
}
