/*
 * Builds object trees from template text and checks where layouts, scroll views and toggle groups
 * put or leave them. The fixture's Make reads a template and hangs it under the scene root, and
 * Places turns the children's positions into a string to compare. Arranging happens either at once
 * through Layout::Now or in the next Scene::Frame. The scrolling tests send finger events between
 * frames, because dragging, gliding and springing back take their time from those frames.
 */
#include "stage/Layout.h"
#include "stage/Input.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/ScrollView.h"
#include "stage/Template.h"
#include "stage/Toggle.h"
#include <gtest/gtest.h>

struct LayoutTest : testing::Test {
    ~LayoutTest() { Scene::EndRun(); }
    // A mistake in the template is reported as a failure of the running test.
    Ref<Object> Make(std::string_view text)
    {
        const Ref<Object> made =
            Template::Read(text, "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
        made->SetParent(Scene::Root());
        return made;
    }
    // Positions are counted from the middle of the parent and cut toward zero, so -66.67 appears
    // as -66. Each pair ends in a space, which the expected strings need too.
    static std::string Places(Ref<Object> above)
    {
        std::string places;
        for (const Ref<Object>& child : above->Children()) {
            const Vec2 at = child->LocalAt().Flat();
            places += std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + " ";
        }
        return places;
    }
};

TEST_F(LayoutTest, ChildrenStandWhereTheyShould)
{
    const std::string three = "\n  A size=40,20\n  B size=60,40\n  C size=20,20\n";
    // The box reaches from -100 to 100 across and from -50 to 50 upright. In the first row A is 40
    // by 20 and so centred at -80,40; B starts 10 beyond A's right edge, at -50, and being 60 by
    // 40 is centred at -20,30. The column needs 100 of the 95 its padding leaves: it starts at 45,
    // and its last child hangs out at the bottom, down to -55.
    const struct {
        const char *layout, *places;
    } cases[] = {
        { "Row spacing=10", "-80,40 -20,30 30,40 " }, { "Row spacing=10 align=0.5,0.5", "-50,0 10,0 60,0 " },
        { "Column spacing=10 align=1,1 padding=0,0,5,5", "75,35 65,-5 85,-45 " },
        { "Row widths=share heights=share", "-66,0 0,0 66,0 " },
        { "Grid cell=50,40 spacing=10,10 columns=2", "-75,30 -15,30 -75,-20 " },
        { "Grid cell=50,40 spacing=10,10 columns=2 from=lowerRight align=0.5,0.5", "30,-25 -30,-25 30,25 " },
        { "Grid cell=50,40 rows=2 isUpright=yes", "-75,30 -75,-10 -25,30 " },
        { "Grid cell=70,40", "-65,30 5,30 -65,-10 " }, // as many as fit
    };
    for (const auto& [layout, places] : cases) {
        const Ref<Object> box = Make(std::string("Box size=200,100 ") + layout + three);
        Layout::Now(box);
        EXPECT_EQ(Places(box), places) << layout;
        box->Destroy();
    }
}

TEST_F(LayoutTest, OnlyAChangeArrangesAnew)
{
    const Ref<Object> box = Make("Box size=200,100 Row\n  A size=40,20\n  B size=60,40\n");
    Scene::Frame(0.02);
    EXPECT_EQ(Places(box), "-80,40 -30,30 ");
    box->Child("B")->SetAt({ 0, 0 }); // a piece that hops stays in the air
    Scene::Frame(0.02);
    EXPECT_EQ(Places(box), "-80,40 0,0 ");
    box->Child("A")->SetActive(false);
    Scene::Frame(0.02);
    // With A hidden, B moves to the left edge: -100 plus half its width of 60 is -70.
    EXPECT_EQ(box->Child("B")->LocalAt().Flat(), (Vec2 { -70, 30 }));
}

TEST_F(LayoutTest, SizesFollowTheirContent)
{
    const Ref<Object> sheet = Make("Sheet size=300,10 Column spacing=10 padding=20 widths=share heights=wanted "
                                   "ContentFitter height=yes\n"
                                   "  Text Label size=40 text=长长的一行字要分成好几行才放得下\n"
                                   "  Picture size=10,50 LayoutSize size=-1,50\n");
    Layout::Now();
    const Ref<Object> text = sheet->Child("Text");
    // 300 less 20 of padding on either side.
    EXPECT_EQ(text->Area().Width(), 260);
    EXPECT_GT(text->Area().Height(), 100); // several lines
    // The text, the picture (50), one gap (10) and the padding above and below (40) make up the
    // sheet's height.
    EXPECT_NEAR(sheet->Area().Height(), text->Area().Height() + 50 + 10 + 40, 0.01);
    text->Find<Label>()->SetText("短");
    Scene::Frame(0.02);
    EXPECT_LT(sheet->Area().Height(), 200);
}

TEST_F(LayoutTest, AListGlidesAndComesToRest)
{
    const Ref<Object> view = Make("View size=400,400 Picture ScrollView content=List goesAcross=no\n"
                                  "  List size=400,1000 anchor=0.5,1 pivot=0.5,1 Picture\n");
    const Ref<ScrollView> scroll = view->Find<ScrollView>();
    EXPECT_EQ(scroll->Part(), (Vec2 { 0, 1 }));
    // Five moves of a frame each, then the release; from -100 to 0 that is 20 per frame, or 1200 a
    // second.
    const auto fling = [](float from, float to) {
        Input::Finger(0, Input::Phase::Down, { 0, from });
        for (int i = 1; i <= 5; ++i) {
            Input::Finger(0, Input::Phase::Move, { 0, from + (to - from) * float(i) / 5 });
            Scene::Frame(1 / 60.0);
        }
        Input::Finger(0, Input::Phase::Up, { 0, to });
        Scene::Frame(1 / 60.0);
    };
    fling(-100, 0);
    // The list can travel 600, its 1000 less the view's 400, so a pull of 100 takes the part from
    // 1 down to about 0.83.
    const float let = scroll->Part().y;
    EXPECT_LT(let, 0.95f);
    EXPECT_GT(scroll->Velocity().y, 300);
    for (int i = 0; i < 300; ++i)
        Scene::Frame(1 / 60.0);
    EXPECT_LT(scroll->Part().y, let - 0.1f);
    EXPECT_EQ(scroll->Velocity(), Vec2());

    for (int i = 0; i < 5; ++i)
        fling(-150, 150); // far beyond the end, and back to it
    for (int i = 0; i < 300; ++i)
        Scene::Frame(1 / 60.0);
    EXPECT_EQ(scroll->Part().y, 0);
    // The pivot is the list's upper edge: the view's top at 200 plus the travel of 600.
    EXPECT_NEAR(view->Child("List")->LocalAt().y, 800, 0.5);
    scroll->SetPart({ 0, 0.5f });
    EXPECT_NEAR(scroll->Part().y, 0.5f, 0.001);
}

TEST_F(LayoutTest, AListObeysOneFingerOrCode)
{
    const Ref<Object> view = Make("View size=400,400 Picture ScrollView content=List goesAcross=no\n"
                                  "  List size=400,4000 anchor=0.5,1 pivot=0.5,1 Picture\n"
                                  "    Card size=400,4000 Picture Button\n");
    const Ref<ScrollView> scroll = view->Find<ScrollView>();
    const Ref<Object> list = view->Child("List");
    Scene::Frame(0.02);
    scroll->SetVelocity({ 0, 1000 });
    Scene::Frame(0.02);
    EXPECT_GT(list->At().y, 10);
    Input::Finger(0, Input::Phase::Down, {}); // on the card, and yet the list stands
    Input::Finger(1, Input::Phase::Down, { 50, 0 });
    Scene::Frame(0.02);
    EXPECT_EQ(scroll->Velocity(), Vec2());

    const float from = list->At().y;
    for (const int finger : { 0, 1 }) // Two fingers do not move it twice as far,
        Input::Finger(finger, Input::Phase::Move, { 0, 100 });
    Input::Finger(1, Input::Phase::Up, { 0, 100 }); // and the second one does not let go of it.
    Scene::Frame(0.02);
    EXPECT_NEAR(list->At().y, from + 100, 16);
    EXPECT_TRUE(scroll->IsDragged());
    Input::Finger(0, Input::Phase::Move, { 0, -1000 });
    Scene::Frame(0.02);
    EXPECT_GT(scroll->Part().y, 1); // pulled beyond its end

    // -150 lies beyond the upper end. A view that is not free neither follows the finger nor
    // springs back, so the list stays there through the 30 frames.
    scroll->SetFree(false);
    list->SetAt({ 0, -150 });
    Input::Finger(0, Input::Phase::Move, { 0, 0 });
    for (int i = 0; i < 30; ++i)
        Scene::Frame(0.02);
    EXPECT_EQ(list->At().y, -150);
}

TEST_F(LayoutTest, NestedListsShareAFinger)
{
    // Paths in a template count from its top object, so the inner view names List/Strip/Ribbon
    // although Ribbon is its own child.
    const Ref<Object> view = Make("View size=400,400 Picture ScrollView content=List goesAcross=no\n"
                                  "  List size=400,2000 Picture\n"
                                  "    Strip size=400,400 Picture ScrollView content=List/Strip/Ribbon goesUpright=no\n"
                                  "      Ribbon size=2000,400 Picture Button\n");
    const Ref<Object> list = view->Child("List"), ribbon = list->Child("Strip/Ribbon");
    for (const Vec2 way : { Vec2 { 100, 0 }, Vec2 { 0, 100 } }) {
        const Vec2 listAt = list->At(), ribbonAt = ribbon->At();
        Input::Finger(0, Input::Phase::Down, {});
        Input::Finger(0, Input::Phase::Move, way);
        Scene::Frame(0.02);
        // The direction of the move decides which list takes the finger: sideways moves the ribbon
        // alone, upright the outer list alone.
        EXPECT_EQ(list->At() != listAt, way.y > 0);
        EXPECT_EQ(ribbon->At() != ribbonAt, way.x > 0);
        list->Child("Strip")->SetActive(false); // The outer list is let go, too.
        EXPECT_FALSE(view->Find<ScrollView>()->IsDragged());
        list->Child("Strip")->SetActive(true);
        Input::CancelFingers();
        // Four seconds to come to rest, so that the second way starts from still lists.
        for (int i = 0; i < 200; ++i)
            Scene::Frame(0.02);
    }
}

TEST_F(LayoutTest, ChildrenStayWhenTheirLayoutIsTakenOff)
{
    const Ref<Object> box = Make("Box size=200,100\n  A size=40,20\n  B size=60,40\n");
    const Ref<Row> row = box->Add<Row>();
    Layout::Now(box);
    row->Destroy();
    EXPECT_EQ(Places(box), "-80,40 -30,30 ");
    box->SetSize({ 500, 500 });
    Scene::Frame(0.02);
    EXPECT_EQ(Places(box), "-80,40 -30,30 ");
}

TEST_F(LayoutTest, OneOfAGroupIsOn)
{
    const Ref<Object> tabs =
        Make("Tabs ToggleGroup\n  A Picture Toggle group=. isSet=yes\n  B Picture Toggle group=.\n");
    const Ref<Toggle> a = tabs->Child("A")->Find<Toggle>(), b = tabs->Child("B")->Find<Toggle>();
    std::string told;
    a->onChange.Add(&*a, [&](bool isSet) { told += isSet ? "A+" : "A-"; });
    b->onChange.Add(&*b, [&](bool isSet) { told += isSet ? "B+" : "B-"; });
    b->Set(true);
    // The one that goes off reports before the one that comes on.
    EXPECT_EQ(told, "A-B+");
    b->Set(false); // one must be on
    EXPECT_TRUE(b->IsSet());
}
