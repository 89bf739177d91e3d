/*
 * Draws small scenes without a window, reads the pixels back and compares the colours at chosen
 * points with what should lie on top there. Most tests put up pictures with Put and look with See,
 * which runs a frame before it reads, so every look shows the latest changes. Some also ask the
 * Painter whether there is anything to draw, or Input what a finger would hit, as both must agree
 * with the picture. The last tests need no screen: they write images and sheets and read them
 * back.
 */
#include "stage/Assets.h"
#include "stage/Group.h"
#include "stage/Input.h"
#include "stage/Log.h"
#include "stage/Mask.h"
#include "stage/Painter.h"
#include "stage/Particles.h"
#include "stage/Raised.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <random>

// A screen of 108 × 192 pixels: 10 points are one pixel.
class Drawing : public testing::Test {
protected:
    void SetUp() override { Screen::Open({ .width = 108, .height = 192, .hasWindow = false }); }
    // The scene ends while the screen is still open. The two settings of Assets are shared by the
    // whole program and would otherwise reach into the next test.
    void TearDown() override
    {
        Scene::EndRun();
        Screen::Close();
        Assets::findSheet = nullptr;
        Assets::showsMissing = false;
    }

    // Works for any component with SetColor, such as Mask and Particles. Position comes before the
    // component is added, so it starts out in place.
    template <class T = Picture> static Ref<T> Put(Vec2 at, Vec2 size, Color color = {}, Ref<Object> in = Scene::Root())
    {
        const Ref<Object> object = Object::New("Picture", in);
        object->SetAt(at);
        object->SetSize(size);
        const Ref<T> picture = object->Add<T>();
        picture->SetColor(color);
        return picture;
    }

    // The first channel above 100 decides, in the order red, green, blue; white therefore counts
    // as 'r'. The pixel must lie within the picture, as nothing checks it here.
    static char ColorAt(const Pixels& seen, Vec2 pixel)
    {
        const uint8_t* rgb = &seen.rgba[(size_t(pixel.y) * size_t(seen.width) + size_t(pixel.x)) * 4];
        return rgb[0] > 100 ? 'r' : rgb[1] > 100 ? 'g' : rgb[2] > 100 ? 'b' : '.';
    }
    // "r", "g", "b" or "." for each of some points of the next frame
    static std::string See(const std::vector<Vec2>& canvas)
    {
        // Changes take effect in a frame, so one has to pass before reading.
        Scene::Frame(0.01);
        const Pixels seen = Screen::Read();
        std::string colors;
        for (const Vec2 point : canvas)
            colors += ColorAt(seen, Screen::ToPixel(point));
        return colors;
    }
    static Sprite Plain(Color color, int side = 2)
    {
        // The packed colour is taken apart from its lowest byte up, four bytes to a pixel.
        const uint32_t pixel = Pack(color);
        Pixels pixels { side, side, {} };
        for (int i = 0; i < side * side; ++i)
            for (int shift = 0; shift < 32; shift += 8)
                pixels.rgba.push_back(uint8_t(pixel >> shift));
        return Sprite::Of(std::make_unique<Texture>(std::move(pixels)));
    }
};

TEST_F(Drawing, ShowsWhatIsThereNow)
{
    const Ref<Picture> red = Put({ -200, 0 }, { 200, 200 }, { 1, 0, 0 });
    const Ref<Picture> green = Put({ 200, 0 }, { 200, 200 }, { 0, 1, 0 });
    const std::vector<Vec2> places { { -200, 0 }, { 200, 0 }, { 200, 400 } };
    EXPECT_EQ(See(places), "rg.");
    green->object->SetAt({ 200, 400 });
    EXPECT_EQ(See(places), "r.g");
    red->object->SetAt({ 200, 400 });
    EXPECT_EQ(See(places), "..g") << "later ones lie above";
    // -1 makes it the last among its siblings, and so the one on top.
    red->object->SetIndex(-1);
    EXPECT_EQ(See(places), "..r");
    red->SetColor({ 0, 0, 1 });
    // Now it reaches from -100 to 900 in height and covers both places on the right.
    red->object->SetSize({ 200, 1000 });
    EXPECT_EQ(See(places), ".bb");
    green->object->Destroy();
    red->SetOn(false);
    EXPECT_EQ(See(places), "...");
}

// Pictures are drawn out of order where nobody can see it. Whatever moves, comes or goes, the topmost must be on top.
TEST_F(Drawing, KeepsTheOrderWhileSharingBatches)
{
    const std::pair<char, Sprite> colors[] { { 'r', Plain({ 1, 0, 0 }) }, { 'g', Plain({ 0, 1, 0 }) },
        { 'b', Plain({ 0, 0, 1 }) } };
    // A fixed seed makes a failure come back in the same frame.
    std::mt19937 random(7);
    const auto place = [&] { return Vec2 { float(random() % 1000) - 500, float(random() % 1800) - 900 }; };
    std::vector<std::pair<char, Ref<Object>>> pictures;
    std::vector<Vec2> points;
    for (int i = 0; i < 60; ++i)
        points.push_back(place());
    for (int frame = 0; frame < 60; ++frame) {
        // Twelve more in each of the frames 0, 10, 20, 30, 40 and 50 make 72 pictures in the end.
        if (frame % 10 == 0)
            for (int i = 0; i < 12; ++i) {
                const auto& [name, sprite] = colors[random() % 3];
                const Ref<Picture> picture = Put(place(), { 200, 200 });
                picture->SetSprite(sprite);
                pictures.emplace_back(name, picture->object);
            }
        for (int i = 0; i < 5; ++i)
            pictures[random() % pictures.size()].second->SetAt(place());

        std::vector<Vec2> clear; // of edges
        std::string expected;
        for (const Vec2 point : points) {
            char top = '.';
            bool isAtEdge = false;
            // The list is in the order of creation, which moving does not change, so the last one
            // that covers the point is the topmost.
            for (const auto& [name, object] : pictures) {
                const Vec2 way = point - object->At();
                const float far = std::max(std::abs(way.x), std::abs(way.y));
                // A pixel is 10 points wide, so near an edge it may go either way. A point 95 away
                // from a middle is left out, one 80 away is kept.
                isAtEdge |= std::abs(far - 100) < 12;
                if (far < 100)
                    top = name;
            }
            if (!isAtEdge)
                clear.push_back(point), expected += top;
        }
        ASSERT_EQ(See(clear), expected) << "frame " << frame;
    }
    // Fewer batches than the 72 pictures: some were drawn together, though they use three
    // different sprites.
    EXPECT_LT(Painter::batches.size(), 60u);
}

TEST_F(Drawing, MasksHideWhatLiesOutside)
{
    const Ref<Mask> mask = Put<Mask>({ 0, 0 }, { 400, 400 });
    const Ref<Picture> inside = Put({ 0, 0 }, { 2000, 2000 }, { 1, 0, 0 }, mask->object);
    // By turns in the middle, near a corner, above the upper edge at 200, and beyond the corner.
    const std::vector<Vec2> places { { 0, 0 }, { 170, 170 }, { 0, 240 }, { 170, 240 } };
    // Asks the mask the same question that a tap would, to be compared with what is drawn.
    const auto shown = [&] {
        std::string taps;
        for (const Vec2 place : places)
            taps += mask->Hides(place) ? '.' : 'r';
        return taps;
    };
    EXPECT_EQ(See(places), "rr..");
    EXPECT_EQ(shown(), "rr..");
    // On its corner the square reaches 283 along the axes: 240 straight up is now inside, while
    // (170, 170) is out, since 170 + 170 is more than 283.
    mask->object->SetAngle(45);
    EXPECT_EQ(See(places), "r.r.");
    EXPECT_EQ(shown(), "r.r.") << "where nothing is seen, nothing is tapped";
    // A rounding of half the side makes a circle of radius 200, which the turn no longer affects.
    mask->SetRounding(200);
    EXPECT_EQ(See(places), "r...");
    const Ref<Mask> inner = Put<Mask>({ 0, -300 }, { 400, 400 }, {}, mask->object);
    inner->object->SetAngle(10);
    inside->object->SetParent(inner->object);
    // (0, 0) lies above the inner mask, and (190, -190) is 269 from the middle of the outer one,
    // beyond its 200. (120, -120) is only 170 away and inside both.
    EXPECT_EQ(See({ { 0, 0 }, { 120, -120 }, { 190, -190 } }), ".r.") << "only what both masks show";
    // A mask that is off hides nothing, though its object stays where it is.
    mask->SetOn(false);
    inner->SetOn(false);
    EXPECT_EQ(See(places), "rrrr");
}

TEST_F(Drawing, RaisedObjectsLieAboveAllOthersAndOutOfMasks)
{
    const Ref<Mask> mask = Put<Mask>({ 0, 0 }, { 200, 200 }, { 0, 0, 1 });
    const Ref<Picture> red = Put({ 0, 0 }, { 600, 100 }, { 1, 0, 0 }, mask->object);
    const Ref<Picture> green = Put({ 0, 0 }, { 400, 400 }, { 0, 1, 0 });
    // The mask ends at 100, so the red bar does not show at 250, although it reaches to 300
    // itself.
    const std::vector<Vec2> places { { 0, 0 }, { 250, 0 } };
    EXPECT_EQ(See(places), "g.");
    const Ref<Raised> lift = red->object->Add<Raised>();
    EXPECT_EQ(See(places), "rr");
    EXPECT_EQ(Input::ObjectAt({ 0, 0 }).Get(), red->object);
    const Ref<Raised> higher = green->object->Add<Raised>();
    higher->order = 1;
    // The order is a plain field; setting it tells nobody, so Changed has to.
    higher->Changed();
    EXPECT_EQ(See(places), "gr");
    EXPECT_EQ(Input::ObjectAt({ 0, 0 }).Get(), green->object);
    lift->Destroy();
    higher->Destroy();
    EXPECT_EQ(See(places), "g.");
    // Raising changes where it is drawn, not its place in the tree; the mask above it takes hold
    // again afterwards.
    EXPECT_EQ(red->object->Parent().Get(), mask->object);
}

TEST_F(Drawing, GroupsFadeAllBelow)
{
    const Ref<Object> outer = Object::New("Outer", Scene::Root()), inner = Object::New("Inner", outer);
    const Ref<Group> group = outer->Add<Group>(), second = inner->Add<Group>();
    Put({}, { 500, 500 }, { 1, 1, 1 }, inner);
    const auto brightness = [] {
        Scene::Frame(0.01);
        // One pixel of a white picture on black, so its red channel is the opacity times 255.
        return int(Screen::Read({ { 0, 0 }, { 10, 10 } }).rgba[0]);
    };
    EXPECT_EQ(brightness(), 255);
    group->SetOpacity(0.5f);
    EXPECT_NEAR(brightness(), 128, 2);
    second->SetOpacity(0.5f);
    // Opacities multiply down the tree: 0.5 × 0.5 × 255 is about 64.
    EXPECT_NEAR(brightness(), 64, 2);
    // With the outer group gone, the inner one still halves.
    group->Destroy();
    EXPECT_NEAR(brightness(), 128, 2);
}

TEST_F(Drawing, WhatLiesBehindAWholePictureCostsNothingAndIsThereAgain)
{
    const Ref<Picture> behind = Put({}, { 100, 100 }, { 1, 0, 0 });
    const Ref<Picture> cover = Put({}, { 1080, 1920 }, { 0, 1, 0 });
    EXPECT_EQ(See({ {} }), "g");
    // First above last is an empty range: from here on, only new changes count.
    Painter::firstChanged = ~0u, Painter::lastChanged = 0, Painter::hasNewCorners = false;
    behind->object->SetAt({ 300, 0 });
    Painter::Update();
    EXPECT_FALSE(Painter::HasChanged()) << "nobody sees it move";

    // This bares the lowest 100 points of the canvas, where nothing else lies; the cover still
    // hides the red picture at (300, 0).
    cover->object->SetAt({ 0, 100 });
    EXPECT_EQ(See({ { 300, 0 }, { 300, -900 } }), "g.");
    // With an alpha of 0 it no longer hides anything. The red picture must appear where it was
    // moved while hidden, not where it was last drawn.
    cover->SetColor({ 0, 1, 0, 0 });
    EXPECT_EQ(See({ { 300, 0 }, {} }), "r.") << "where it is by now";
}

TEST_F(Drawing, AThinLineIsAsThickEverywhere)
{
    // Four points are 0.4 of a pixel, so a line drawn just as it lies could fall between two pixel
    // centres and vanish.
    const Ref<Picture> line = Put({}, { 400, 4 }, { 1, 0, 0 });
    for (float y = 0; y < 10; ++y) {
        line->object->SetAt({ 0, y });
        // The six places are the centres of six neighbouring rows of pixels. Exactly one may be
        // red, wherever the line lies between them.
        const std::string seen = See({ { 0, -25 }, { 0, -15 }, { 0, -5 }, { 0, 5 }, { 0, 15 }, { 0, 25 } });
        EXPECT_EQ(std::ranges::count(seen, 'r'), 1) << y;
    }
}

TEST_F(Drawing, FillsAPart)
{
    const Ref<Picture> picture = Put({}, { 400, 400 }, { 1, 0, 0 });
    // Left, top, right and bottom, each 10 points off the axis. Clockwise from the top they come
    // at about 0.01 (top), 0.26 (right), 0.51 (bottom) and 0.76 (left) of a turn, so 0.3 fills top
    // and right, and 0.7 the bottom too.
    const std::vector<Vec2> sides { { -150, 10 }, { 10, 150 }, { 150, -10 }, { -10, -150 } };
    for (const auto& [fill, filled, seen] :
        std::initializer_list<std::tuple<std::string_view, float, std::string_view>> { { "FromLeft", 0.25f, "r..." },
            { "FromRight", 0.25f, "..r." }, { "FromTop", 0.25f, ".r.." }, { "FromBottom", 0.25f, "...r" },
            { "Clockwise", 0.3f, ".rr." }, { "Clockwise", 0.7f, ".rrr" }, { "Counterclockwise", 0.3f, "r..." },
            { "Clockwise", 0, "...." }, { "Clockwise", 1, "rrrr" } }) {
        // The way of filling is set by its name, as a template would do it, so a name that is
        // unknown fails here.
        ASSERT_TRUE(Parse(
            *picture->Info().FindField("fill")->type, picture->Info().FindField("fill")->In(picture.Get()), fill));
        picture->SetFilled(filled);
        // Parse wrote straight into the field; the picture has to be told.
        picture->Changed();
        EXPECT_EQ(See(sides), seen) << fill << " " << filled;
    }
}

TEST_F(Drawing, FindsSpritesInTheirSheetWhileItIsThere)
{
    // Stands in for the sheets on disk: one sheet with a single red pixel, and nothing under any
    // other name.
    Assets::findSheet = [](std::string_view name) -> std::optional<std::string> {
        if (name != "Common/Flags")
            return {};
        const SheetPicture flag { "flag", 0, 0, 0, 1, 1, { 1, 1 }, {}, {} };
        return Sheet::Write({ &flag, 1 }, std::vector { Pixels { 1, 1, { 255, 0, 0, 255 } } });
    };
    std::shared_ptr<Album> flags = Album::Load("Common/Flags");
    const Ref<Picture> picture = Put({}, { 500, 500 });
    // The sheet calls it "flag"; it is found under "Flag" all the same.
    picture->SetSprite(Sprite("Common/Flags/Flag"));
    EXPECT_EQ(See({ {} }), "r");
    // The name of a part carries its bounds, so a sprite made from that name alone has the part's
    // size again.
    EXPECT_EQ(Sprite(Sprite("Common/Flags/Flag").Part(1, 2, 3, 4).Name()).Size(), (Vec2 { 3, 4 })) << "so do parts";
    // The album belongs to whoever holds it; the picture's sprite does not keep it loaded.
    flags.reset();
    EXPECT_EQ(See({ {} }), ".") << "its sheet was unloaded";
    // A new size makes the picture work out its corners again, now without a sheet to look into.
    picture->object->SetSize({ 510, 510 });
    EXPECT_EQ(See({ {} }), ".");
    flags = Album::Load("Common/Flags");
    // Loading the sheet again is not enough here; the picture is asked to draw itself anew.
    picture->Redraw();
    EXPECT_EQ(See({ {} }), "r") << "it came back";

    // The wrong name is used three times from here on: by the picture, by its redrawing and by a
    // sprite of its own. The log may grow by one line only.
    const size_t before = LogLines().size();
    picture->SetSprite(Sprite("Common/Flags/Flagg"));
    EXPECT_EQ(See({ {} }), ".");
    Assets::showsMissing = true;
    picture->Redraw();
    EXPECT_EQ(See({ {} }), "r") << "a mark on test channels";
    (void)Sprite("Common/Flags/Flagg");
    EXPECT_EQ(LogLines().size(), before + 1) << "told once";
}

TEST_F(Drawing, LargePicturesOutOfSightTakeNoRoom)
{
    Assets::findSheet = [](std::string_view) {
        const SheetPicture hills { "hills", 0, 0, 0, 1024, 1024, { 1024, 1024 }, {}, {} };
        std::vector<uint8_t> red(1024 * 1024 * 4, 255);
        // Starting from 1 in steps of 4, this clears green and blue, and leaves red and alpha at
        // 255.
        for (size_t i = 1; i < red.size(); i += 4)
            red[i] = red[i + 1] = 0;
        return Sheet::Write({ &hills, 1 }, std::vector { Pixels { 1024, 1024, std::move(red) } });
    };
    const Ref<Picture> hills = Put({}, { 500, 500 }), frame = Put({ 0, 500 }, { 100, 100 });
    hills->SetSprite(Sprite("Common/Background/Hills"));
    // This reference does not keep the texture alive; it turns false once the texture is gone.
    const Ref<Texture> page = hills->GetSprite().Page();
    const auto look = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            // Something has to change in each frame, so that there is something to draw while the
            // hills stand still or are hidden.
            frame->object->SetAngle(float(i));
            Scene::Frame(0.01);
            (void)Screen::Read({ {}, { 10, 10 } });
        }
    };
    // 900 frames of 0.01 are nine seconds of the scene's time.
    look(900);
    EXPECT_TRUE(page) << "it is on the screen";
    hills->object->SetActive(false);
    look(900);
    EXPECT_FALSE(page);
    hills->object->SetActive(true);
    // Seen again, the hills are fetched anew although their page was given up.
    EXPECT_EQ(See({ {} }), "r");
}

TEST_F(Drawing, ParticlesFlyOffAndLeaveNothing)
{
    // The colour and size are those of the particles, which start from the middle of the object.
    const Ref<Particles> smoke = Put<Particles>({}, { 10, 10 }, { 1, 0, 0 });
    smoke->Burst(30); // up, at 200 points a second
    EXPECT_EQ(See({ { 0, 0 }, { 0, 110 } }), "r.");
    for (int i = 0; i < 50; ++i)
        Scene::Frame(0.01);
    // After half a second they are about 100 points up. Moving the source must not take them
    // along.
    smoke->object->SetAt({ 400, 0 });
    EXPECT_EQ(See({ { 0, 0 }, { 0, 110 }, { 400, 110 } }), ".r.") << "they stay behind";
    for (int i = 0; i < 100; ++i)
        Scene::Frame(0.01);
    EXPECT_EQ(smoke->Count(), 0);
    (void)Screen::Read();
    // The frame in which the last ones went is over; this one shows whether an empty source still
    // causes work.
    Scene::Frame(0.01);
    Painter::Update();
    EXPECT_FALSE(Painter::HasChanged()) << "nothing more to do";
}

TEST_F(Drawing, ReadsTheScreenAndSingleObjects)
{
    const Ref<Picture> red = Put({ 400, 800 }, { 200, 200 }, { 1, 0, 0 });
    Put({}, { 2000, 2000 }, { 0, 0, 1 });
    red->object->SetIndex(-1);
    Scene::Frame(0.01);
    // The canvas ends at 540 and 960, which leaves 140 × 160 points, or 14 × 16 pixels.
    const Pixels part = Screen::Read({ { 400, 800 }, { 900, 2000 } });
    EXPECT_EQ(part.width, 14) << "cut at the edge of the screen";
    EXPECT_EQ(part.height, 16);
    // Row 14 from the top is at about 960 - 145 = 815, within the red square that ends at 900; row
    // 1 is at 945, above it.
    EXPECT_EQ(ColorAt(part, { 1, 14 }), 'r') << "the upper row comes first";
    EXPECT_EQ(ColorAt(part, { 1, 1 }), 'b');

    red->object->SetAngle(45);
    const Pixels alone = Screen::Read(*red->object);
    // The diagonal of 20 pixels is 28.3, rounded up to whole pixels.
    EXPECT_EQ(alone.width, 29);
    EXPECT_EQ(ColorAt(alone, { 14, 14 }), 'r');
    // The first pixel is a corner of the surrounding box, which the turned square does not reach.
    EXPECT_EQ(alone.rgba[3], 0) << "nothing behind it";
    EXPECT_EQ(See({ {} }), "b") << "the scene is as it was";
}

TEST_F(Drawing, AnotherScreenShowsTheSame)
{
    auto letters = std::make_unique<Texture>(2, 1, Texture::Kind::Alpha); // the left half is empty
    // Only the right one of the two pixels is written. The green picture reaches from 0 to 400, so
    // 50 falls on the empty half and 350 on the full one.
    letters->Write(1, 0, 1, 1, { 255 });
    Put({ -200, 0 }, { 200, 200 })->SetSprite(Plain({ 1, 0, 0 }));
    Put({ 200, 0 }, { 400, 200 }, { 0, 1, 0 })->SetSprite(Sprite::Of(std::move(letters)));
    const std::vector<Vec2> places { { -200, 0 }, { 50, 0 }, { 350, 0 } };
    EXPECT_EQ(See(places), "r.g");
    // Opened anew without closing the old one, and at twice the size. Both textures, also the one
    // filled by Write, have to be there again.
    Screen::Open({ .width = 216, .height = 384, .hasWindow = false });
    EXPECT_EQ(See(places), "r.g");
}

TEST_F(Drawing, ABackgroundReachesTheEndsOfAVeryLongScreen)
{
    Pixels pixels { 1, 2, { 255, 0, 0, 255, 0, 255, 0, 255 } };
    const Ref<Picture> ground = Put({}, { 1440, 2400 });
    ground->SetSprite(Sprite::Of(std::make_unique<Texture>(std::move(pixels))));
    EXPECT_EQ(See({ { 0, 900 }, { 0, -900 } }), "rg");
    // The canvas is now 2640 high and ends at 1320, while the picture by its own size ends at
    // 1200. The places at 1310 lie beyond that.
    Screen::Open({ .width = 108, .height = 264, .hasWindow = false });
    EXPECT_EQ(See({ { 0, 1310 }, { 0, 1210 }, { 0, -1210 }, { 0, -1310 } }), "rrgg");
    EXPECT_TRUE(ground->Covers({ 0, -1310 })) << "Nothing below it can be tapped.";
    // The same must hold for a plain colour without a sprite.
    ground->SetSprite({});
    ground->SetColor({ 0, 0, 1 });
    EXPECT_EQ(See({ { 0, 1310 }, { 0, -1310 } }), "bb");
}

TEST_F(Drawing, TheCanvasFollowsTheShapeOfTheScreen)
{
    // The canvas is at least 1080 wide and 1920 high, and grows in one direction to fit the
    // screen. For 625 × 1000 the height stays 1920 and the width becomes 0.625 × 1920 = 1200.
    const std::tuple<int, int, Vec2> cases[] { { 540, 960, { 1080, 1920 } }, { 1080, 2400, { 1080, 2400 } },
        { 625, 1000, { 1200, 1920 } }, { 768, 1024, { 1440, 1920 } }, { 600, 1000, { 1152, 1920 } } };
    for (const auto& [width, height, canvas] : cases) {
        Screen::Resize(width, height);
        EXPECT_NEAR(Scene::CanvasSize().x, canvas.x, 0.01f) << width << " × " << height;
        EXPECT_NEAR(Scene::CanvasSize().y, canvas.y, 0.01f);
        // Pixels count from the upper left corner downwards, the canvas from its middle upwards,
        // so the height changes its sign.
        EXPECT_EQ(Screen::ToCanvas({ 0, 0 }), (Scene::CanvasSize() * Vec2 { -0.5f, 0.5f }));
        const Vec2 there = Screen::ToPixel(Screen::ToCanvas({ 100, 30 }));
        EXPECT_NEAR(there.x, 100, 0.001f);
        EXPECT_NEAR(there.y, 30, 0.001f);
    }
}

TEST(Images, ComeBackAsTheyWereWritten)
{
    Pixels pixels { 40, 20, std::vector<uint8_t>(40 * 20 * 4) };
    for (size_t i = 0; i < pixels.rgba.size(); i += 4) {
        const bool isLeft = i / 4 % 40 < 20;
        pixels.rgba[i + 3] = isLeft ? 255 : 100;
        pixels.rgba[i] = isLeft ? 200 : 80; // never more than its alpha
    }
    const std::string png = WritePng(pixels), jpeg = WriteJpeg(pixels);
    EXPECT_EQ(ReadImage(png)->rgba, pixels.rgba);
    const Pixels photo = ReadImage(jpeg).value();
    EXPECT_NEAR(photo.rgba[0], 200, 5);
    // Pixel 30 is in the right half, with alpha 100 and no green of its own. A JPEG has no alpha,
    // so white shines through with 255 - 100 = 155.
    EXPECT_NEAR(photo.rgba[30 * 4 + 1], 155, 5) << "on white";

    // The same, as a camera that was held upright writes it: orientation 6
    const std::string exif("\xff\xe1\0\x22"
                           "Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0",
        36);
    // The block goes right behind the first two bytes, with which every JPEG starts.
    const Pixels upright = ReadImage(jpeg.substr(0, 2) + exif + jpeg.substr(2)).value();
    EXPECT_EQ(upright.width, 20);
    EXPECT_NEAR(upright.rgba[1], 0, 5) << "what was left lies on top";
    // Row 35 of 40 was in the right half before the turn.
    EXPECT_NEAR(upright.rgba[35 * 20 * 4 + 1], 155, 5);

    // A small copy of a long one
    const Pixels small = ReadImage(png, 10).value();
    // The limit of 10 holds for the longer side; the other one follows in proportion.
    EXPECT_EQ(std::tuple(small.width, small.height), std::tuple(10, 5));
    EXPECT_EQ(small.rgba[9 * 4 + 3], 100);

    // Nothing at all, a file cut off in the middle and a mere beginning of a JPEG each give no
    // picture, rather than part of one.
    EXPECT_FALSE(ReadImage(""));
    EXPECT_FALSE(ReadImage(png.substr(0, png.size() / 2)));
    EXPECT_FALSE(ReadImage("\xff\xd8 no photo"));
}

// Noise that is small in a photograph becomes squares in a panel that is stretched.
TEST(Images, OfNinePartsArePackedExactly)
{
    constexpr int side = 300;
    Pixels noise { side, side, std::vector<uint8_t>(side * side * 4, 255) };
    std::mt19937 random;
    // The three colours get values from 200 to 207, while alpha stays at 255.
    for (size_t i = 0; i < noise.rgba.size(); ++i)
        if (i % 4 < 3)
            noise.rgba[i] = uint8_t(200 + random() % 8);
    const auto comesBack = [&](Edges fixed) {
        const SheetPicture picture {
            .name = "panel", .width = side, .height = side, .size = { side, side }, .fixed = fixed
        };
        return Sheet::Read(Sheet::Write({ &picture, 1 }, { &noise, 1 }))->Unpack(0)->rgba == noise.rgba;
    };
    EXPECT_TRUE(comesBack({ 40, 40, 40, 40 }));
    // Without fixed edges the same noise does get lost, which shows that the check above can fail.
    EXPECT_FALSE(comesBack({}));
}
