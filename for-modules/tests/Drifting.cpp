/*
 * Moves one object frame by frame and checks floaters, turns towards a target and the waves shown
 * while something is heard. The steps have a fixed length, so that speed times step gives the
 * bounds the tests expect. The scene is shared, hence each test finishes with Scene::EndRun.
 */
#include "for-modules/AudioAnim.h"
#include "for-modules/EngineUtils.h"
#include "for-modules/Floater.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

using namespace Orix::EngineCoreModule::AI;

struct Drifting : testing::Test {
    ~Drifting() override { Scene::EndRun(); }
    Ref<Object> object = Object::New("Object", Scene::Root());
};

TEST_F(Drifting, FloatersDriftAroundTheirPlaceAndComeBack)
{
    object->SetAt({ 30, 40 });
    const Ref<CircleFloater2D> floater = object->Add<CircleFloater2D>();
    // With steps of 0.1 seconds this allows 5 units a frame, which is the bound below with a
    // little room for rounding.
    floater->speed = 50;
    Scene::Frame(0.1);
    EXPECT_EQ(object->At(), Vec2(30, 40)); // without a radius

    floater->radius = 20;
    float furthest = 0;
    // Fifty seconds are enough to come near the edge of the circle, whatever way the drift takes.
    for (int i = 0; i < 500; ++i) {
        const Vec2 before = object->At();
        Scene::Frame(0.1);
        EXPECT_LE((object->At() - before).Length(), 5.001f);
        furthest = std::max(furthest, (object->At() - Vec2 { 30, 40 }).Length());
    }
    EXPECT_GT(furthest, 15);
    EXPECT_LT(furthest, 20.001f);

    // The parent moves by 500, so the place at 30 on the screen becomes 30 - 500 = -470 below it.
    // Switching the object off puts it back there.
    object->Parent()->SetAt({ 500, 0 });
    floater->SetSpace(Space::Self); // Its place is that on the screen still.
    object->SetActive(false);
    EXPECT_EQ(object->At(), Vec2(-470, 40));
}

TEST_F(Drifting, AFlatRectangleIsALine)
{
    const Ref<RectFloater2D> floater = object->Add<RectFloater2D>();
    floater->speed = 50;
    // Left and right are equal, which leaves only the height to drift in.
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

TEST_F(Drifting, TurnsTowardsItsTarget)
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
    // Twenty frames could turn it by 180 degrees, but it stops at the target.
    EXPECT_NEAR(turnFor(20, towardsLeft).z, 90, 0.01f);
    EXPECT_NEAR(turnFor(30, [&] { LookAwayUI(object, { -100, 0 }, 90); }).z, 270, 0.01f);

    // Forty frames allow a full turn of 360 degrees, enough from any angle.
    turnFor(40, [&] { LookTowards3D(object, { 0, -100 }, { 0, 0, 1 }, 90); });
    const Vec3 forward = object->World().z;
    EXPECT_NEAR(forward.y, -1, 0.001f);
    EXPECT_EQ(FullHierarchy(nullptr), "[WARNING] This transform is null!");
    EXPECT_EQ(FullHierarchy(object), Scene::Root()->name + "/Object");
}

TEST_F(Drifting, WavesComeOneAfterTheOtherWhileSomethingIsHeard)
{
    const Ref<Object> near = Object::New("Near", object), far = Object::New("Far", object);
    far->SetActive(false);
    const Ref<AudioAnim> waves = object->Add<AudioAnim>();
    waves->Play();
    waves->Play(); // another sound
    // One digit for each tenth of a second tells how many waves are shown: none, one, both, and
    // again from none. The second Play must not disturb this.
    std::string seen;
    for (int i = 0; i < 7; ++i) {
        seen += std::to_string(near->IsActive() + far->IsActive());
        for (int frame = 0; frame < 4; ++frame)
            Scene::Frame(0.025);
    }
    EXPECT_EQ(seen, "0120120");
    waves->Stop();
    // Stop brings back what was shown before Play, with Far switched off.
    EXPECT_TRUE(near->IsActive());
    EXPECT_FALSE(far->IsActive());
}
