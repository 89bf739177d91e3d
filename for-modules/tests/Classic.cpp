/*
 * Plays a small tutorial for game 12 from bundles written here as text, and a bubble that stands
 * by itself. The tutorial tests open GameTeachingNode through Open, then tap at places on the
 * screen and let frames pass, so the numbers in the templates and in the taps must agree.
 */
#include "for-modules/GameTeachStep.h"
#include "for-modules/GameTeachWrongTips.h"
#include "games/teaching/tests/Tutorials.h"
#include "widgets/CommonAnimation.h"

struct Classic : Tutorials {
    Classic()
    {
        Bundle("prefab/gameteaching/game12/gameeval12teaching", "X fill=0\n");
        // Look is the step shown first and End the one it leads to. Again lies at -300, Done at
        // 300 and Skip at 600, which is where the tests tap.
        Bundle("prefab/gameteaching/game12/game12teaching", R"(
X            fill=0 BaseGameTeaching btn_Skip=Skip StepNode=Steps
  Steps      fill=0
    Look     fill=0 GameTeachStep trigger=Steps/Look nextTips=Steps/Look/Hand nextStep=Steps/End
      + Picture
      Hand   CommonAnimation angle=yes angleList="0,0,0 0,0,9 0,0,0" angleTime=0.2
    End      fill=0 active=no GameTeachEnd Go=. tipsAnim=Steps/End/Words rePlayAnim=Steps/End/Again
      + teachEndAnim=Steps/End/Done
      Words  CommonAnimation scale=yes scaleList="0 1" scaleTime=0.2
      Again  at=0,-300 size=100,100 Picture
        + CommonAnimation
      Done   at=0,300 size=100,100 Picture
        + CommonAnimation
  Skip       at=0,600 size=100,100 Picture
)");
    }
    static Ref<Object> Open(bool isOverPlayGame, GameTeachingTypeEnum type)
    {
        GameTeachingNode::OpenGameTeaching(12, isOverPlayGame, type);
        // Gives the tutorial a moment to appear before its place is looked up.
        Frames(0.1f);
        return NodeManager::GetNode<GameTeachingNode>()->object->Child("Tutorial");
    }
};

TEST_F(Classic, StepsLeadToAReplayOrTheEnd)
{
    const Ref<Object> place = Open(false, GameTeachingTypeEnum::Normal);
    // Looks the part up at each call, and one that is not there counts as not shown.
    const auto shows = [&](const char* part) {
        const Ref<Object> found = place->Child(std::string("Game12Teaching/Steps/") + part);
        return found && found->IsShown();
    };
    const Ref<CommonAnimation> hand = place->Child("Game12Teaching/Steps/Look/Hand")->Find<CommonAnimation>();
    EXPECT_TRUE(hand->IsPlaying());
    Frames(1);
    EXPECT_FALSE(hand->IsPlaying());
    // The hand rests between its rounds, so it has stopped after a second and moves again about
    // 3.3 seconds after the opening.
    Frames(2.2f);
    EXPECT_TRUE(hand->IsPlaying()); // asks again

    // The first round taps Again and must find Look shown once more. The second taps Done, which
    // closes the node.
    for (const float button : { -300.f, 300.f }) {
        EXPECT_TRUE(shows("Look"));
        Tap({});
        EXPECT_FALSE(shows("Look"));
        EXPECT_TRUE(shows("End/Words"));
        EXPECT_FALSE(shows("End/Again"));
        // Words takes 0.2 seconds to grow, and the buttons are tapped only after that.
        Frames(0.3f);
        Tap({ 0, button });
    }
    EXPECT_FALSE(NodeManager::GetNode<GameTeachingNode>());
}

TEST_F(Classic, OnlyATutorialBeforeAGameStaysOpen)
{
    Ref<Object> place = Open(true, GameTeachingTypeEnum::Normal);
    // Skip ends the tutorial, but as it was opened with true the node has to be closed by hand.
    Tap({ 0, 600 });
    const Ref<GameTeachingNode> node = NodeManager::GetNode<GameTeachingNode>();
    ASSERT_TRUE(node);
    node->Close();
    Frames(0.2f);

    place = Open(true, GameTeachingTypeEnum::Eval);
    // Loading a second time must replace the tutorial in its place, so there is still one child.
    NodeManager::GetNode<GameTeachingNode>()->LoadGameTeaching(12);
    ASSERT_EQ(place->ChildCount(), 1);
    EXPECT_EQ(place->ChildAt(0).name, "GameEval12Teaching");
    GameTeachingNode::CloseGameTeaching(true);
    EXPECT_FALSE(NodeManager::GetNode<GameTeachingNode>());
}

TEST_F(Classic, ABubbleFitsItsTextAndWaitsForATap)
{
    const Ref<GameTeachWrongTips> bubble = Make(R"(
Bubble     size=400,400 active=no GameTeachWrongTips ScaleAnim=Frame farme=Frame txt_content=Frame/Text
  + Picture
  Frame    CommonAnimation scale=yes scaleList="0 1" scaleTime=0.2
    Text   MultilingualText size=40 lineHeight=50 takesTaps=no
)")
                                               ->Find<GameTeachWrongTips>();
    int told = 0;
    std::string text;
    for (int i = 0; i < 40; ++i)
        text += "看";
    bubble->Show([&] { ++told; }, text);
    // Forty characters of size 40 give a frame of 680 by 170.
    EXPECT_EQ(bubble->farme->Size(), (Vec2 { 17 * 40, 3 * 40 + 50 }));
    // The bubble is still growing here, so this tap must neither close it nor be counted in told.
    Tap({}); // too early
    Frames(1);
    EXPECT_TRUE(bubble->object->IsShown());
    EXPECT_EQ(bubble->farme->Scale().x, 1);
    Tap({});
    Frames(0.3f);
    EXPECT_FALSE(bubble->object->IsShown());
    EXPECT_EQ(told, 1);
}
