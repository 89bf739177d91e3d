#include "stage/Assets.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include <array>
#include <gtest/gtest.h>

// A screen of 108 × 192 pixels: 10 points are one pixel.
class Drawing : public testing::Test {
protected:
    void SetUp() override { Screen::Open({ .width = 108, .height = 192, .hasWindow = false }); }
    void TearDown() override
    {
        Scene::EndRun();
        Screen::Close();
    }

    static Ref<Picture> Put(Vec2 at, Vec2 size, Color color, Ref<Object> in = Scene::Root())
    {
        const Ref<Object> object = Object::New("Picture", in);
        object->SetAt(at);
        object->SetSize(size);
        const Ref<Picture> picture = object->Add<Picture>();
        picture->SetColor(color);
        return picture;
    }

    // "r", "g", "b" or "." for each of some points of the next frame
    static std::string See(std::initializer_list<Vec2> canvas)
    {
        Scene::Frame(0.01);
        const Pixels seen = Screen::Read();
        std::string colors;
        for (const Vec2 point : canvas) {
            const Vec2 pixel = Screen::ToPixel(point);
            const uint8_t* rgb = &seen.rgba[(size_t(pixel.y) * size_t(seen.width) + size_t(pixel.x)) * 4];
            colors += rgb[0] > 127 ? 'r' : rgb[1] > 127 ? 'g' : rgb[2] > 127 ? 'b' : '.';
        }
        return colors;
    }
};

TEST_F(Drawing, ShowsWhatIsThereNow)
{
    const Ref<Picture> red = Put({ -200, 0 }, { 200, 200 }, { 1, 0, 0 });
    const Ref<Picture> green = Put({ 200, 0 }, { 200, 200 }, { 0, 1, 0 });
    const std::initializer_list<Vec2> places { { -200, 0 }, { 200, 0 }, { 200, 400 } };
    EXPECT_EQ(See(places), "rg.");
    green->object->SetAt({ 200, 400 });
    EXPECT_EQ(See(places), "r.g");
    red->object->SetAt({ 200, 400 });
    EXPECT_EQ(See(places), "..g") << "later ones lie above";
    red->object->SetIndex(-1);
    EXPECT_EQ(See(places), "..r");
    red->SetColor({ 0, 0, 1 });
    red->object->SetSize({ 200, 1000 });
    EXPECT_EQ(See(places), ".bb");
    green->object->Destroy();
    red->object->SetActive(false);
    EXPECT_EQ(See(places), "...");
}

TEST_F(Drawing, ShowsPicturesThatArePackedAnew)
{
    std::array<uint8_t, 4> pixel { 255, 0, 0, 255 };
    Assets::findSheet = [&](std::string_view) {
        const SheetPicture sun { "sun", 0, 0, 0, 1, 1, { 100, 100 }, {}, {} };
        return Sheet::Write({ &sun, 1 }, std::array { Pixels { 1, 1, { pixel.begin(), pixel.end() } } });
    };
    Put({ 0, 0 }, { 200, 200 }, {})->SetSprite(Sprite("Sky/sun"));
    EXPECT_EQ(See({ { 0, 0 } }), "r");
    pixel = { 0, 255, 0, 255 };
    EXPECT_EQ(See({ { 0, 0 } }), "r");
    Album::Refresh();
    EXPECT_EQ(See({ { 0, 0 } }), "g");
    Assets::findSheet = nullptr;
}
