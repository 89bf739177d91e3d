/*
 * Lays out texts with Lines::Lay and checks where lines break, which tags take effect and what
 * happens when the room is too small. The later tests put a Label into a scene, with a small style
 * table and text lookup supplied by the fixture, and check how it combines style and own values,
 * when it reports changes, and that its pixels stay the same however it got to its place.
 */
#include "stage/Label.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/text/Style.h"
#include <gtest/gtest.h>

static std::vector<std::string> LinesOf(const Lines& laid)
{
    std::vector<std::string> lines;
    for (const Lines::Line& line : laid.lines)
        lines.push_back(laid.shown.substr(line.from, line.to - line.from)
            + (line.end > line.first && laid.isCut && &line == &laid.lines.back() ? "…" : ""));
    return lines;
}

TEST(Text, BreaksWhereTheLanguageAllowsIt)
{
    struct Case {
        std::string_view text;
        float characters; // Chinese ones have room in a line
        std::vector<std::string> lines;
    };
    // At size 10 a Chinese character is 10 wide, so 4 means a width of 40. The height of 0 does
    // not limit the number of lines here. A line break at the end opens one more empty line, and
    // an empty text still has one line.
    for (const Case& at :
        std::initializer_list<Case> {
            { "今天去找萤火虫", 4, { "今天去找", "萤火虫" } },
            { "今天去找。萤火虫", 4, { "今天去", "找。萤火", "虫" } }, // No line begins with a full stop …
            { "今天去《森林》", 4, { "今天去", "《森林》" } },         // … or ends with an opening mark.
            { "她说：“好吧！”走了", 6, { "她说：“好", "吧！”走了" } },
            { "glow one by one", 5, { "glow one", "by one" } },                    // Words stay whole,
            { "Llanfairpwllgwyngyll", 4, { "Llanfai", "rpwllg", "wyngyl", "l" } }, // unless a line has no room for one.
            { "红灯\u00a0绿", 3, { "红", "灯\u00a0绿" } },
            { "第一行\n\n第三行\n", 9, { "第一行", "", "第三行", "" } },
            { "", 4, { "" } },
        })
        EXPECT_EQ(LinesOf(Lines::Lay(at.text, { .size = 10, .lineHeight = 12 }, { at.characters * 10, 0 })), at.lines);
}

TEST(Text, ACentredTextIsEvenAndKeepsItsPhrases)
{
    struct Case {
        std::string_view text;
        std::vector<std::string> lines;
    };
    // The width of 112 holds eleven characters. Filling each line would split the twelve numerals
    // 11 and 1, but balancing makes it 6 and 6. A sentence of ten stays whole in spite of its
    // comma, and the one with the book title breaks 4 and 8, before the opening mark, rather than
    // evenly.
    for (const Case& at : std::initializer_list<Case> {
             { "一二三四五六七八九十一二", { "一二三四五六", "七八九十一二" } },
             { "没有网络，暂时打不开。请连接网络后再试一次吧！",
                 { "没有网络，暂时打不开。", "请连接网络后", "再试一次吧！" } },
             { "思维力好的孩子，遇到难题会一步一步想，数学和拼搭都更拿手。",
                 { "思维力好的孩子，", "遇到难题会一步一步想，", "数学和拼搭都更拿手。" } },
             { "动脑筋，找到好办法。", { "动脑筋，找到好办法。" } },
             { "先读一读《大家的新约定》", { "先读一读", "《大家的新约定》" } },
         })
        EXPECT_EQ(
            LinesOf(Lines::Lay(at.text, { .size = 10, .lineHeight = 12, .isBalanced = true }, { 112, 0 })), at.lines);
}

TEST(Text, TagsAreFollowedAndOnlyTags)
{
    const Color red { 1, 0, 0 };
    // The size and colour are those of the last glyph, so they show whether a tag still holds at
    // the end: an unclosed one does, a closed one does not. A closing tag without an opening one,
    // an unknown name and a size that is no number stay in the text as they are.
    struct Case {
        std::string_view text, shown;
        float lastSize;
        Color lastColor;
    };
    for (const Case& at : std::initializer_list<Case> {
             { "基础<size=36>三岁</size>", "基础三岁", 36, {} },
             { "<color=#FF0000>A<b>b</b></color>", "Ab", 10, red },
             { "<color=red>红", "红", 10, red },
             { "3<5 </b><L>7</L><size=x>", "3<5 </b><L>7</L><size=x>", 10, {} },
             { "<color=red>红</color>灯", "红灯", 10, {} },
         }) {
        const Lines& laid = Lines::Lay(at.text, { .size = 10, .lineHeight = 12 }, {});
        EXPECT_EQ(laid.shown, at.shown);
        EXPECT_EQ(laid.glyphs.back().size, at.lastSize) << at.text;
        EXPECT_EQ(laid.glyphs.back().color, at.lastColor) << at.text;
    }
}

TEST(Text, WhatIsTooLongIsCutOrShrunk)
{
    const Writing writing { .size = 10, .lineHeight = 12 };
    const Lines& cut = Lines::Lay("今天我们一起去找萤火虫", writing, { 40, 30 }, Fit::Cut);
    // The box has room for four characters a line and two lines, as 2 * 12 fits into 30 and 3 * 12
    // does not. The ellipsis needs room as well, so only three characters stand before it.
    EXPECT_EQ(LinesOf(cut), (std::vector<std::string> { "今天我们", "一起去…" }));
    EXPECT_LE(cut.width, 40);
    EXPECT_FALSE(Lines::Lay("今天我们一起去", writing, { 40, 30 }, Fit::Cut).isCut);

    const Lines& shrunk = Lines::Lay("今天我们一起去找萤火虫", writing, { 40, 30 }, Fit::Shrink);
    EXPECT_LE(shrunk.width, 40.1f);
    EXPECT_LE(shrunk.height, 30.1f);
    EXPECT_EQ(shrunk.shown, "今天我们一起去找萤火虫");
    // Keeps it from shrinking more than it must: at size 8, with the line height in step, five
    // characters fit in a line and three lines take 28.8.
    EXPECT_GT(shrunk.glyphs[0].size, 7);
}

TEST(Text, ACounterDoesNotTremble)
{
    const auto widthOf = [](std::string_view text, bool isFixed) {
        return Lines::Lay(text, { .size = 46, .hasFixedDigits = isFixed }, {}).width;
    };
    // Shows that the digits of this font do differ in width; otherwise the next check would prove
    // nothing.
    EXPECT_NE(widthOf("11:11", false), widthOf("08:40", false));
    EXPECT_FLOAT_EQ(widthOf("11:11", true), widthOf("08:40", true));
}

struct LabelTest : testing::Test {
    LabelTest()
    {
        TextStyle::list = [] {
            return "body font=TivoraRound-Medium size=42 lineHeight=60 color=#4A3358\n"
                   "title font=TivoraRound-Heavy size=62 lineHeight=76 color=#FFFFFF outline=12\n";
        };
        // An empty answer means the id is unknown, and the label then shows its text as written,
        // with the @.
        Label::find = [](std::string_view id) { return std::string(id == "7" ? "真棒" : ""); };
        label = Object::New("Label", Scene::Root())->Add<Label>();
    }
    ~LabelTest() override
    {
        Scene::EndRun();
        Label::find = nullptr;
    }
    Ref<Label> label;
};

TEST_F(LabelTest, AStyleGivesWhatTheLabelLeavesOpen)
{
    label->style = "title";
    label->size = 31;
    label->Changed();
    EXPECT_EQ(label->font, "TivoraRound-Heavy");
    EXPECT_EQ(label->size, 31);
    // The line height follows the label's own size: 76 * 31 / 62 = 38.
    EXPECT_EQ(label->AsWritten().lineHeight, 38);
    EXPECT_EQ(label->color, Color(1, 1, 1));

    label->style = "body"; // as a theme changes it
    label->Changed();
    EXPECT_EQ(label->font, "TivoraRound-Medium");
    EXPECT_EQ(label->size, 31);
    // The colour came from the first style and was not set on the label, so the new style may
    // replace it, while the size of 31 stays.
    EXPECT_NE(label->color, Color(1, 1, 1));
}

TEST_F(LabelTest, ItsSizeIsKnownAtOnceAndItsTextIsToldOf)
{
    int changes = 0;
    label->onChange.Add(label.Get(), [&] { ++changes; });
    label->object->SetSize({ 42 * 3, 60 });
    label->SetText("今天去找萤火虫");
    label->SetText("今天去找萤火虫");
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(label->PreferredWidth(), 42 * 7);
    EXPECT_EQ(label->PreferredHeight(), 60 * 3);
    EXPECT_EQ(label->LineCount(), 3);
    // The offset is in bytes: four characters of three bytes each in UTF-8 make 12, where the
    // fifth character begins.
    EXPECT_EQ(label->Laid().LineOf(uint32_t(std::string_view("今天去找").size())), 2);

    label->SetText("@7");
    EXPECT_EQ(label->Shown(), "真棒");
    label->SetText("@nobody");
    EXPECT_EQ(label->Shown(), "@nobody");
}

TEST_F(LabelTest, ItIsAsSharpAfterEachMoveAndOnEachScreen)
{
    const auto see = [&](Vec2 at) {
        label->object->SetAt(at);
        Scene::Frame(0.01);
        return Screen::Read({ { -200, -50 }, { 200, 50 } }).rgba;
    };
    Screen::Open({ .width = 540, .height = 960, .hasWindow = false });
    label->SetText("萤火虫 12");
    label->object->SetScale(0.9f);
    see({ 300.7f, 0.3f }); // It comes from the side.
    label->object->SetScale(1);
    const std::vector<uint8_t> small = see({ 0.4f, 0 });
    // This screen is half as wide as the scene's 1080, so 0.4 is a fifth of a pixel and must not
    // change a single byte.
    EXPECT_EQ(see({ 0, 0 }), small);
    Screen::Resize(1080, 1920);
    const std::vector<uint8_t> large = see({ 0, 0 });
    label->Redraw();
    EXPECT_EQ(see({ 0, 0 }), large);
    Screen::Resize(540, 960);
    EXPECT_EQ(see({ 0, 0 }), small);
    label->object->SetScale(0.9f); // Now its pixels lie between those of the screen.
    const std::vector<uint8_t> less = see({ 0, 0 });
    Object::New("Other", Scene::Root()); // All is arranged anew.
    EXPECT_EQ(see({ 0, 0 }), less);
    // Ends the scene while the screen is still open. The fixture's destructor calls EndRun again,
    // so a second call has to be harmless.
    Scene::EndRun();
    Screen::Close();
}
