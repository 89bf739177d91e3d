#include "net/protocol/messages.pb.h"
#include "pages/charts/AbilityChart.h"
#include "pages/charts/LineChart.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include "widgets/ShapedImages.h"
#include <gtest/gtest.h>

struct Charts : testing::Test {
    ~Charts() override { Scene::EndRun(); }
    static Ref<Object> Add(Vec2 size)
    {
        const Ref<Object> object = Object::New("Chart", Scene::Root());
        object->SetSize(size);
        return object;
    }
};

static void ExpectPoints(const std::vector<Vec2>& points, const std::vector<Vec2>& should)
{
    ASSERT_EQ(points.size(), should.size());
    for (size_t i = 0; i < points.size(); ++i) {
        EXPECT_NEAR(points[i].x, should[i].x, 0.0005f) << i;
        EXPECT_NEAR(points[i].y, should[i].y, 0.0005f) << i;
    }
}

TEST_F(Charts, EachAbilityLiesWhereItsPageHasTheLabel)
{
    const Ref<Object> chart = Add({ 100, 100 });
    const Ref<CustomImage> image = chart->Add<CustomImage>();
    const Ref<BrainCreater> brain = chart->Add<BrainCreater>();

    std::vector<protocol::TaskAbilityProgress> day(6);
    for (size_t i = 0; i < day.size(); ++i) {
        day[i].set_value(float(i) / 5);
        day[i].set_upvalue(0);
    }
    brain->InitBrain(day, false);
    const auto out = [&](size_t corner) { return image->allPoints[corner].Length() / 0.46f; };
    for (size_t corner = 0; const int ability : { 1, 0, 2, 5, 3, 4 })
        EXPECT_NEAR(out(corner++), float(ability) / 5, 0.001f);
    brain->InitBrain(day, true); // Nothing rose.
    EXPECT_EQ(image->allPoints[3], Vec2());
    brain->InitBrain(day, true, 0.05f);
    EXPECT_NEAR(out(5), 0.05f + std::hypot(0.05f, 0.025f * 0.866f) / 0.23f, 0.001f);

    brain->InitEvaBrain(std::vector { 0.9f, 0.3f, 0.5f, 0.7f, 0.9f, 0.3f });
    for (size_t corner = 0; const float value : { 0.9f, 0.5f, 0.3f, 0.9f, 0.7f, 0.3f })
        EXPECT_NEAR(out(corner++), value, 0.001f);
    brain->InitEvaBrain(std::vector { 1.f });
    EXPECT_EQ(image->allPoints[1], Vec2());
}

static constexpr const char* lineChart =
    R"(Chart size=200,100   BrokenLineDiagram lineImg=Line SelectLineParent=Marks selectLine=Mark
  Line fill=0        BrokenLineImage
  Marks fill=0
  Mark anchor=0,0 size=10,10 active=no   BrokenLineSelectItem valueTxt=Mark/Value img=Line
    Value size=80,30 Label
)";

TEST_F(Charts, MarksLieOnTheLine)
{
    const Ref<Object> chart =
        Template::Read(lineChart, "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
    chart->SetParent(Scene::Root());
    const Ref<BrokenLineDiagram> diagram = chart->Find<BrokenLineDiagram>();
    const auto draw = [&] {
        diagram->CreateBottomLine();
        diagram->CreateSelectLine();
    };
    diagram->values = diagram->lineRateList = { 10, 20, 40 };
    draw();
    ExpectPoints(diagram->lineImg->allPoints, { { 0, 0 }, { 0, 1 }, { 1, 11 }, { 2, 31 }, { 2, 0 } });
    ASSERT_EQ(diagram->listLine.size(), 3u);
    ExpectPoints({ diagram->listLine[0]->object->At(), diagram->listLine[1]->object->At() },
        { { 0, 100 / 46.5f }, { 100, 1100 / 46.5f } });
    EXPECT_EQ(diagram->listLine[2]->valueTxt->Text(), "40%");

    diagram->lineRateStr = "75";
    draw();
    ASSERT_EQ(diagram->listLine.size(), 1u);
    ExpectPoints({ diagram->listLine[0]->object->At() }, { { 150, 2100 / 46.5f } });
    diagram->lineRateStr = "?";
    draw();
    EXPECT_TRUE(diagram->listLine.empty());

    diagram->lineRateStr.clear();
    diagram->values = diagram->lineRateList = { 7 };
    draw();
    EXPECT_EQ(diagram->listLine[0]->object->At().x, 100);
}

TEST_F(Charts, AMarkStandsOnTheCurveOfAPicture)
{
    Pixels picture { .width = 2, .height = 4, .rgba = std::vector<uint8_t>(32) };
    for (const int row : { 2, 3 })
        picture.rgba[size_t(row * 2 + 1) * 4 + 3] = 255;
    EXPECT_EQ(BrokenLineSelectItem::GetYFromTexture(picture, 10, 100, 80), 0);
    EXPECT_EQ(BrokenLineSelectItem::GetYFromTexture(picture, 300, 100, 80), 40);
}
