/*
 * Shows three guides, ForceTeaching, TalkTeaching and TextTeaching, and checks what they display
 * and that a tap closes them. Each guide is built from a short template, and one counter, taps,
 * collects the calls they make.
 */
#include "for-modules/ForceTeaching.h"
#include "for-modules/TalkTeaching.h"
#include "for-modules/TextTeaching.h"
#include "widgets/UiEventListener.h"
#include "widgets/tests/Made.h"
#include <gtest/gtest.h>

struct Guides : testing::Test {
    ~Guides() override { Scene::EndRun(); }
    // Calls the listener directly, without regard to place or visibility, so a second tap truly
    // tests that a closed guide no longer answers.
    static void Tap(Ref<Object> object) { UiEventListener::Get(object)->onClick(object); }
    int taps = 0;
};

TEST_F(Guides, ForceTeachingLeavesOneRectangle)
{
    const Ref<Object> guide = Make("Guide fill=0 active=no ForceTeaching masks=Top,Left,Bottom,Right Option=Option\n"
                                   "  Top\n  Left pivot=0,0.5\n  Bottom\n  Right pivot=1,0.5\n  Option\n");
    // The target's middle lies at 60 + 40 = 100 and 50. It thus reaches from 0 to 200 across and
    // from 0 to 100 upwards.
    const Ref<Object> group = Make("Group at=60,0\n  Target at=40,50 size=200,100\n");
    guide->Find<ForceTeaching>()->ShowOption(group->Child("Target"), [&] { ++taps; });

    const Vec2 half = Scene::Root()->Area().Size() / 2;
    const auto area = [&](const char* name) { return guide->Child(name)->Area().Size(); };
    EXPECT_EQ(guide->Child("Option")->At(), (Vec2 { 100, 50 }));
    // The masks fill what the target leaves: above 100, below 0, left of 0 and right of 200. The
    // two at the sides are only as high as the target.
    EXPECT_EQ(area("Top").y, half.y - 100);
    EXPECT_EQ(area("Bottom").y, half.y);
    EXPECT_EQ(area("Left"), (Vec2 { half.x, 100 }));
    EXPECT_EQ(area("Right"), (Vec2 { half.x - 200, 100 }));
    EXPECT_EQ(guide->Child("Right")->LocalAt(), (Vec3 { half.x, 50 }));

    Tap(guide->Child("Option"));
    Tap(guide->Child("Option"));
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(guide->IsActive());
}

TEST_F(Guides, TalkAndTextCloseAtATap)
{
    const Ref<Object> bubble =
        Make("Talk active=no TalkTeaching maskLayer=Mask talkNode=Bubble talkContent=Bubble/Text\n"
             "  Mask\n  Bubble\n    Text MultilingualText\n");
    // The false leaves the mask hidden.
    bubble->Find<TalkTeaching>()->ShowTalk("hello", false, [&] { ++taps; });
    EXPECT_FALSE(bubble->Child("Mask")->IsActive());
    EXPECT_EQ(bubble->Child("Bubble/Text")->Find<MultilingualText>()->Text(), "hello");
    Tap(bubble);
    Tap(bubble);
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(bubble->IsActive());

    const Ref<Object> hint =
        Make("Hint TextTeaching content=Text clicker=Clicker\n  Text MultilingualText\n  Clicker\n");
    hint->Find<TextTeaching>()->SetID("here");
    EXPECT_EQ(hint->Child("Text")->Find<MultilingualText>()->Text(), "here");
    hint->Find<TextTeaching>()->CallBack = [&] { ++taps; };
    Tap(hint->Child("Clicker"));
    Tap(hint->Child("Clicker")); // A hidden hint does not listen.
    // One tap from the bubble and one from the hint, as the counter runs on.
    EXPECT_EQ(taps, 2);
    EXPECT_FALSE(hint->IsActive());
}
