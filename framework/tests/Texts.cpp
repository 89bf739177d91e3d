#include "framework/ConfigHandler.h"
#include "framework/DataManager.h"
#include "framework/DisplayTexts.h"
#include "framework/Screenshots.h"
#include "framework/TextureTools.h"
#include "net/protocol/messages.pb.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include <gtest/gtest.h>

TEST(DisplayTexts, ReadAsPeopleSayThem)
{
    const std::pair<int, const char*> numbers[] = { { 0, "" }, { 10, "十" }, { 15, "十五" }, { 20, "二十" },
        { 101, "一百零一" }, { 110, "一百一十" }, { 1011, "一千零一十一" }, { 10010, "一万零一十" },
        { 12345, "一万二千三百四十五" } };
    for (const auto& [number, text] : numbers)
        EXPECT_EQ(MiscUtils::NumToString(number), text);
    const std::pair<int64_t, const char*> counts[] = { { 999, "999" }, { 1500, "2千+" }, { 2500, "2千+" },
        { 35000, "4万+" }, { 123456789, "1.23亿" } };
    for (const auto& [number, text] : counts)
        EXPECT_EQ(MiscUtils::NumToString(number), text);

    EXPECT_EQ(MiscUtils::GetStringLengthByGBK("ab小满"), 6);
    EXPECT_EQ(MiscUtils::ReduceStringToLength("一二三四五六", 8), "一二三...");
    EXPECT_EQ(MiscUtils::ReduceStringToLength("一二三四", 8), "一二三四");
    EXPECT_EQ(MiscUtils::StrToColor("255,0,0", ','), (Color { 1, 0, 0 }));
    EXPECT_EQ(MiscUtils::StrToColor("255,0", ','), Color());
    EXPECT_NEAR(MiscUtils::VectorAngle({ 1, 0 }, { 0, 1 }), -90, 0.001);
    EXPECT_TRUE(RuntimeTool::IsRightTelNum("13800001234"));
    EXPECT_FALSE(RuntimeTool::IsRightTelNum("1380000123"));
    EXPECT_TRUE(RuntimeTool::InputPassOnEndEdit("abc 12"));
}

TEST(TextureTools, TurnAndShrink)
{
    Pixels image { 3, 3, std::vector<uint8_t>(36) };
    for (int i = 0; i < 9; ++i)
        image.rgba[size_t(i) * 4] = uint8_t(i * 10);
    EXPECT_EQ(MiscUtils::RotateTexture(image, 0).rgba, image.rgba);
    EXPECT_EQ(MiscUtils::RotateTexture(image, 90).rgba[4], 50); // what was on the right comes up
    const Pixels half = MiscUtils::ScaleTextureBilinear(image, 0.5f);
    EXPECT_EQ(half.width, 2);
    EXPECT_EQ(half.rgba[4], 20);
}

TEST(Screenshots, SlicesMakeOnePicture)
{
    EXPECT_EQ(UIUtils::SplitHeights(4800, 1920, 1920), (std::vector<float> { 1920, 1920, 960 }));
    const auto slice = [](int width, int height, uint8_t value) {
        return Pixels { width, height, std::vector<uint8_t>(size_t(width) * height * 4, value) };
    };
    const Pixels joint = UIUtils::JointScreen({ slice(2, 1, 1), slice(1, 2, 2) });
    EXPECT_EQ(joint.width, 2);
    EXPECT_EQ(joint.height, 3);
    EXPECT_EQ(joint.rgba[0], 1);
    EXPECT_EQ(joint.rgba[8], 2);
    EXPECT_EQ(joint.rgba[12], 0); // beside the narrower one
}

TEST(ConfigHandler, GivesEveryTargetTheSameLook)
{
    const Ref<Object> board = Template::Read("Board ConfigHandler themeIndex=1\n"
                                             "  - configs target=Cell component=Picture\n"
                                             "    - themes values=\"color=#FFFFFF isOn=yes\"\n"
                                             "    - themes values=\"color=#FF0000 takesTaps=no isOn=no\"\n"
                                             "    - themes values=\"color=#00FF00\"\n"
                                             "  - configs target=Cell\n"
                                             "    - themes values=\"size=10,10\"\n"
                                             "    - themes values=\"size=20,20\"\n"
                                             "  Cell Picture\n",
        "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
    board->SetParent(Scene::Root());
    const Ref<ConfigHandler> handler = board->Find<ConfigHandler>();
    const Ref<Object> cell = board->Child("Cell");
    EXPECT_EQ(cell->Find<Picture>()->color, (Color { 1, 0, 0 }));
    EXPECT_EQ(cell->Size(), (Vec2 { 20, 20 }));
    EXPECT_FALSE(cell->Find<Picture>()->IsActive());
    EXPECT_EQ(handler->ValidThemeCount(), 2);
    EXPECT_THROW(handler->SetThemeIndex(-1), std::out_of_range);
    handler->SetThemeIndex(0);
    EXPECT_EQ(cell->Size(), (Vec2 { 10, 10 }));
    EXPECT_TRUE(cell->Find<Picture>()->IsActive());
    handler->SetThemeIndex(1);
    EXPECT_FALSE(cell->Find<Picture>()->IsActive()) << "while it is shown";
    Scene::EndRun();
}

TEST(DataManager, SortsAbilitiesByAge)
{
    DataManager& data = DataManager::Instance();
    data.LoadTrainJson();
    DataManager::Abilities* abilities = data.GetGroupAbilityForAge(6);
    ASSERT_TRUE(abilities && !abilities->empty());
    for (const auto& [id, ability] : *abilities) {
        EXPECT_TRUE(ability.minAge <= 6 && 6 <= ability.maxAge) << id;
        EXPECT_FALSE(ability.title.empty() || ability.title.starts_with("3")) << id; // the words, not their number
    }
    EXPECT_EQ(data.GetGroupAbilityForAge(-1), nullptr);
    EXPECT_EQ(DataManager::GetStarMantar(3), "超越95%同龄的小朋友");
    EXPECT_EQ(DataManager::GetStarMantar(7), "超越0%同龄的小朋友");
}
