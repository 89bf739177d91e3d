/*
 * Checks pictures fitted to the screen, angles around a circle of four points, a list that asks
 * for pages, and result marks that are used again. Templates and lists are built in each test, and
 * taps, drags and direct calls drive them. The expected sizes belong to a screen of 1080 by 1920.
 */
#include "for-modules/AngleCalculator.h"
#include "for-modules/ResultPool.h"
#include "for-modules/ScaleEqually.h"
#include "for-modules/ScrollRectPaged.h"
#include "widgets/tests/Lists.h"
#include "widgets/tests/Made.h"
#include <gtest/gtest.h>

struct Screens : testing::Test {
    ~Screens() override { Scene::EndRun(); }
};

TEST_F(Screens, PicturesCoverTheirFrame)
{
    const Ref<Object> picture = Make("Photo Picture ScaleEqually");
    picture->Find<Picture>()->SetSprite(Sprite::Of(std::make_unique<Texture>(Pixels(1000, 500))));
    const struct {
        LayoutType type;
        Vec2 size, at;
    } cases[] {
        { LayoutType::Center, { 3840, 1920 }, { 0, 0 } },
        { LayoutType::Left, { 3840, 1920 }, { 1380, 0 } },
        { LayoutType::Right, { 3840, 1920 }, { -1380, 0 } },
        { LayoutType::TopFull, { 1080, 540 }, { 0, 690 } },
    };
    for (const auto& [type, size, at] : cases) {
        picture->Find<ScaleEqually>()->ForceAdapt(type);
        EXPECT_EQ(picture->Size(), size);
        EXPECT_EQ(picture->At(), at);
    }
}

TEST_F(Screens, AnglesAreCountedFromAnyPointAndEitherWay)
{
    std::string text =
        "Panel AngleCalculator origins=Origins/* standardClockwise=SC operationClockwise=OC add90=A\n"
        "  + add180=B subtract90=C subtract180=D reset=R standardWay=SW operationWay=OW debugText=Debug\n";
    // Every key point has four labels, whose names end in its number. The rows read below are put
    // together from these.
    for (int i = 0; i < 4; ++i)
        text += fmt::format("  - keyPoints _textS0=S{0} _textS1=T{0} _textO0=O{0} _textO1=U{0}\n", i);
    text += "  Origins ToggleGroup\n";
    for (int i = 0; i < 4; ++i)
        text += fmt::format("    {} Toggle group=Origins\n", i);
    for (const char* toggle : { "SC", "OC" })
        text += fmt::format("  {} Toggle\n", toggle);
    for (const char* button : { "A", "B", "C", "D", "R" })
        text += fmt::format("  {} Button\n", button);
    for (const char* label : { "SW", "OW", "Debug" })
        text += fmt::format("  {} Label\n", label);
    for (int i = 0; i < 4; ++i)
        text += fmt::format("  S{0} Label\n  T{0} Label\n  O{0} Label\n  U{0} Label\n", i);
    const Ref<Object> panel = Make(text);
    Frames(0.05f);
    const auto row = [&](const std::string& kind) {
        std::string all;
        for (int i = 0; i < 4; ++i)
            all += panel->Child(kind + std::to_string(i))->Find<Label>()->Text() + " ";
        return all;
    };
    EXPECT_EQ(row("S"), "0 90 180 270 ");
    // The first point has two names, 0 and 360.
    EXPECT_EQ(row("T"), "360 90 180 270 ");
    // With the second point as origin, each angle loses 90, and 0 becomes 270.
    panel->Child("Origins/1")->Find<Toggle>()->Set(true);
    EXPECT_EQ(row("S"), "270 0 90 180 ");
    panel->Child("SC")->Find<Toggle>()->Set(true);
    EXPECT_EQ(row("S"), "270 180 90 360 ");
    panel->Child("A")->Find<Button>()->onClick();
    panel->Child("D")->Find<Button>()->onClick();
    // Adding 90 and taking away 180 makes -90 for each point, so 0 turns into 270 and 90 into 0.
    EXPECT_EQ(row("O"), "270 0 90 180 ");
    EXPECT_EQ(panel->Child("Debug")->Find<Label>()->Text(), "+90-180");
    panel->Child("R")->Find<Button>()->onClick();
    EXPECT_EQ(row("O"), "0 90 180 270 ");
}

TEST(ScrollRectPaged, AsksOnceForEachPage)
{
    List<Column, ScrollRectPaged> list(10, { 300, 500 }, { 300, 100 });
    int pages = 0;
    bool isHintShown = false;
    list.view->SetActions([&] { ++pages; }, [&](bool isShown) { isHintShown = isShown; });
    list.view->SetPart({ 0, 0 });
    Frames(0.1f);
    // Drags far enough to ask for a page, then waits a second for the list to come to rest.
    const auto pull = [&] {
        Drag({}, { 0, 400 }, 0.4f, 0.1f);
        Frames(1);
    };
    // Too short a pull, so no page is asked for.
    Drag({}, { 0, 30 }, 0.2f);
    EXPECT_EQ(pages, 0);
    pull();
    pull();
    EXPECT_EQ(pages, 1); // The page has not come yet.
    EXPECT_FALSE(isHintShown);
    // Only after this may the next pull ask again.
    list.view->PageLoadComplete();
    pull();
    EXPECT_EQ(pages, 2);
}

TEST_F(Screens, MarksAreUsedAgainWhenTheyAreDone)
{
    const Ref<ResultPool> pool =
        Make("Pool ResultPool Result_Clone=Mark\n  Mark active=no ResultBase\n")->Find<ResultPool>();
    pool->ShowResult(pool->object, true, nullptr);
    pool->ShowResult(true, {}, {}, nullptr);
    // The template and two marks, one from each form of ShowResult.
    ASSERT_EQ(pool->object->ChildCount(), 3);
    // A mark that has died is free, so the next result takes it and no fourth child appears.
    pool->object->ChildAt(1).Find<ResultBase>()->Die();
    pool->ShowResult(pool->object, false, nullptr);
    EXPECT_EQ(pool->object->ChildCount(), 3);
    EXPECT_TRUE(pool->object->ChildAt(1).IsShown());
}
