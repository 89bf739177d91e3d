/*
 * Checks three parts that show results: the height of a question, the arrow and share of a change,
 * and colours derived from one main colour. Each is built from a template, given its values and
 * then read back from the objects it changed.
 */
#include "for-modules/DeepAbilityItem.h"
#include "for-modules/MainColorSelectableSubscriber.h"
#include "for-modules/TextWithSprite.h"
#include "stage/Control.h"
#include "widgets/tests/Made.h"
#include <gtest/gtest.h>

struct Reports : testing::Test {
    ~Reports() override { Scene::EndRun(); }
};

TEST_F(Reports, AQuestionIsAsHighAsWhatItHolds)
{
    const Ref<Object> made = Make(R"(
Ask  size=600,10 TextWithSprite vadioAnim=Speaker playingObj=Speaker parsingObj=Still seqAnim=Still
  Text     size=600,80 Label text=?
  Image    Picture
  Speaker  size=100,100 Picture
  Still    Picture SequenceAnimation
)");
    const Ref<TextWithSprite> ask = made->Find<TextWithSprite>();
    const float words = made->Child("Text")->Find<Label>()->PreferredHeight();
    ask->SetData("?", Sprite::Of(std::make_unique<Texture>(Pixels(300, 200))));
    // The 40 is the default textImageSpace and the 200 the height of the picture. The width stays
    // as it was.
    EXPECT_EQ(made->Size(), Vec2(600, words + 40 + 30 + 200));
    EXPECT_EQ(made->Child("Image")->At().y, -(words + 40 + 30));
    ask->SetData("?", {});
    // Without a picture only its own height falls away, and the space above it stays.
    EXPECT_EQ(made->Size().y, words + 40 + 30);
    EXPECT_FALSE(made->Child("Image")->IsActive());
}

TEST_F(Reports, AChangeHasAnArrowAndAShare)
{
    const Ref<Object> made =
        Make("Item DeepAbilityItem upObj=U downObj=D noChangeObj=N valueTxt=V\n  U\n  D\n  N\n  V Label\n");
    // The first entry names its tuple type, from which the others in braces take theirs.
    for (const auto& [share, arrow, text] :
        { std::tuple(0.12f, "U", "12%"), { -0.5f, "D", "-50%" }, { 0, "N", "0%" } }) {
        made->Find<DeepAbilityItem>()->SetShare(share);
        for (const char* one : { "U", "D", "N" })
            EXPECT_EQ(made->Child(one)->IsActive(), std::string_view(one) == arrow) << share;
        EXPECT_EQ(made->Child("V")->Find<Label>()->Text(), text);
    }
}

TEST_F(Reports, ColoursFollowTheAssessment)
{
    const Ref<Object> made = Make(R"(
All
  Face   Picture MainColorSubscriber t=0.5 lerpR=no lerpG=no target=#000000 alpha=0.5
  Go     Picture color=#FFFFFF80 Button MainColorSelectableSubscriber
)");
    MainColorSubscriber::SetAll(*made, { 0.5f, 0.5f, 1 });
    // Red and green are not blended and stay 0.5. Blue goes halfway from 1 to 0, and alpha comes
    // from the template.
    EXPECT_EQ(made->Child("Face")->Find<Picture>()->color, (Color { 0.5f, 0.5f, 0.5f, 0.5f }));
    const Ref<Object> button = made->Child("Go");
    // The button keeps its own alpha, hexadecimal 80. Its pressed colour is 0.8 times the main
    // one.
    EXPECT_EQ(button->Find<Picture>()->color, (Color { 0.5f, 0.5f, 1, 128 / 255.f }));
    EXPECT_EQ(*static_cast<Color*>(infoOf<Button>.FindField("pressedColor")->In(button->Find<Button>().Get())),
        (Color { 0.4f, 0.4f, 0.8f }));
}
