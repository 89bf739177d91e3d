#include "games/framework/GameBackgroundObject.h"
#include "games/framework/GameExplode.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include <gtest/gtest.h>

struct Helpers : testing::Test {
    ~Helpers() override { Scene::EndRun(); }
    static Ref<Object> Make(std::string_view text)
    {
        const Ref<Object> made =
            Template::Read(text, "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
        made->SetParent(Scene::Root());
        return made;
    }
    static void Play(float seconds)
    {
        for (; seconds > 0; seconds -= 0.02f)
            Scene::Frame(0.02);
    }
};

TEST_F(Helpers, CloudsComeInAgainOnTheOtherSide)
{
    const Rect screen = Scene::Root()->Area();
    const Ref<Object> cloud = Make("Cloud size=100,60 GameBackgroundObject gameBackgroundObjectMoveType=UpDown "
                                   "speed=-100 speedAllowedRandomDelta=10\n");
    cloud->SetAt({ 7, screen.min.y - 29 });
    Play(0.1f);
    EXPECT_GT(cloud->At().y, screen.max.y);
    EXPECT_LE(cloud->At().y, screen.max.y + 30);
    EXPECT_EQ(cloud->At().x, 7);
}

TEST_F(Helpers, FirefliesWanderWithTheirHeadsFirst)
{
    const Ref<Object> fly = Make("Fly size=10,10 GameBackgroundObject gameBackgroundObjectMoveType=Freedom speed=-100 "
                                 "speedAllowedRandomDelta=10 rotateSpeed=360\n");
    Play(0.1f);
    const Vec2 before = fly->At();
    Play(0.2f);
    const Vec2 way = fly->At() - before;
    EXPECT_NEAR(way.Length(), 20, 4);
    const Vec2 up = fly->World().Turn({ 0, 1, 0 }).Flat();
    EXPECT_NEAR((up - way / way.Length()).Length(), 0, 0.01f);
}

TEST_F(Helpers, ABurstFliesApartEachTimeItIsShown)
{
    const Ref<Object> burst = Make("Burst active=no GameExplode caIt=Piece itemNum=4 radius=100 smallRadius=20\n"
                                   "  Piece active=no CommonAnimationNew point=yes scale=yes alpha=yes\n"
                                   "    - pointAnimationList playTime=1\n"
                                   "    - scaleAnimationList playTime=1\n"
                                   "    - alphaAnimationList playTime=1\n");
    for (int time = 0; time < 2; ++time) {
        burst->SetActive(true);
        ASSERT_EQ(burst->ChildCount(), 5);
        Play(0.25f);
        const Vec2 second = burst->ChildAt(2).At(); // at 90°
        EXPECT_NEAR(second.x, 0, 0.01f);
        EXPECT_NEAR(second.y, 60, 8);
        EXPECT_TRUE(burst->IsActive());
        Play(0.4f);
        EXPECT_FALSE(burst->IsActive());
    }
}
