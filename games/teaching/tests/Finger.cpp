/*
 * Plays taps and drags of a finger on a scene that is advanced by hand, and checks how long they
 * take, where the finger ends and whether the end callback comes. The fixture makes a new finger
 * for each test, and PlayUntil runs frames until the callback sets the flag.
 */
#include "games/teaching/FingerTeaching.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include <gtest/gtest.h>

struct Finger : testing::Test {
    ~Finger() override { Scene::EndRun(); }
    static float PlayUntil(const bool& isOver)
    {
        // isOver is a reference, so a change made by the callback within a frame ends the loop.
        // The limit of 10 seconds stands for an end that does not come.
        float seconds = 0;
        for (; !isOver && seconds < 10; seconds += 0.02f)
            Scene::Frame(0.02);
        return seconds;
    }
    static Ref<FingerTeaching> Make()
    {
        const Ref<Object> made =
            Template::Read("Finger size=10,10 FingerTeaching fingerMoveAnim=. fingerState=Hand\n"
                           "  + CommonAnimation point=yes pointTime=0.5\n"
                           "  Hand size=10,10 CommonAnimation scale=yes scaleList=\"1 0.85\" scaleTime=0.2\n"
                           "    + CommonAnimation scale=yes scaleList=\"0.85 1\" scaleTime=0.2\n",
                "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
        made->SetParent(Scene::Root());
        return made->Find<FingerTeaching>();
    }
    Ref<FingerTeaching> finger = Make();
};

TEST_F(Finger, TapsAndDragsAsOftenAsAsked)
{
    bool isOver = false;
    const auto end = [&] { isOver = true; };
    finger->PlayClick({ 40, 50, 0 }, 2, end);
    EXPECT_NEAR(PlayUntil(isOver), 0.8f, 0.2f);
    EXPECT_EQ(finger->object->LocalAt().x, 40);

    isOver = false;
    finger->PlayDrag({ 0, 0, 0 }, { 100, 0, 0 }, 2, end);
    EXPECT_NEAR(PlayUntil(isOver), 1.8f, 0.3f);
    EXPECT_EQ(finger->object->LocalAt().x, 100);

    isOver = false;
    finger->PlayClick(0, end);
    // No frame has been played yet: with a count of 0 the callback must come within PlayClick
    // itself.
    EXPECT_TRUE(isOver);
    isOver = false;
    finger->PlayClick(-1, end);
    EXPECT_GE(PlayUntil(isOver), 10);
}
