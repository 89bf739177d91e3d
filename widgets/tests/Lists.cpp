/*
 * Drags, flicks and rolls scrolling lists and a ring slider, and checks where they come to rest.
 * Most tests build a list of entries named by their numbers, let frames pass after a gesture and
 * ask which entry is in the middle. The drags in a table build on one another: the expected entry
 * depends on where the previous drag ended.
 */
#include "widgets/tests/Lists.h"
#include "widgets/AnnularSlider.h"
#include "widgets/PanelScrollRect.h"
#include "widgets/ScrollRectChildCenter.h"
#include "widgets/ScrollRectCircle.h"
#include <gtest/gtest.h>
#include <numbers>

TEST(PanelScrollRectCenter, RestsOnAPanel)
{
    List<Row, PanelScrollRectCenter> list(4, { 1000, 500 }, { 600, 500 });
    list.view->horizontal = true;
    list.view->Changed();
    // Starts at the second panel and without a glide, so there is a neighbour on both sides.
    list.view->SetCenter(list.content->Child("1"), false);
    Frames(0.1f);
    std::string told;
    list.view->onItemChanged.Add(&*list.object, [&](Ref<Object> panel) { told += panel->name; });

    // A quick drag turns one panel whatever its length. A slow one goes to the nearest panel: 80
    // is less than half of 600 and falls back, 400 is more and moves on.
    const struct {
        float way, seconds;
        const char* middle;
    } drags[] {
        { -80, 0.1f, "2" },  // a flick, however short
        { -80, 0.6f, "2" },  // A slow one goes back,
        { -400, 0.6f, "3" }, // or to the nearest.
        { -80, 0.1f, "3" },  // the last one
        { 80, 0.1f, "2" },
    };
    for (const auto& [way, seconds, middle] : drags) {
        Drag({}, { way, 0 }, seconds);
        Frames(0.5f);
        EXPECT_EQ(list.Middle(), middle) << way << " in " << seconds;
    }
    ScrollView::Roll({}, 1); // by a mouse
    Frames(0.5f);
    // One report for each coming to rest, also when the middle stays the same: 2, 2, 3, 3, 2 from
    // the drags and 1 from the mouse.
    EXPECT_EQ(told, "223321");
    EXPECT_FALSE(list.view->SetCenter(nullptr, true));

    list.view->fillsView = true;
    // Panels as wide as the view must follow its size: the neighbour of the middle one lies one
    // whole width away, at 1000 and then at 1400, and the middle stays the middle.
    for (const float wide : { 1000.f, 1400.f }) { // The window has another size.
        list.object->SetSize({ wide, 500 });
        Frames(0.1f);
        EXPECT_EQ(list.Middle(), "1");
        EXPECT_EQ(list.content->Child("2")->WorldAt().x, wide);
    }
}

TEST(PanelScrollRectCenter, GoesRoundAndOnByItself)
{
    List<Row, PanelScrollRectCenter> list(3, { 1000, 500 }, { 600, 500 });
    list.view->horizontal = list.view->isCircle = list.view->isAutoLoop = true;
    list.view->Changed();
    list.view->loopTimeSpace = 1;
    std::string seen;
    // After panel 2 comes 0 again. The four rounds take about 2.8 s, longer than the loop's 1 s,
    // yet no step of its own slips in between the drags.
    for (int i = 0; i < 4; ++i) {
        Drag({}, { -300, 0 }, 0.2f);
        Frames(0.5f);
        seen += list.Middle();
    }
    EXPECT_EQ(seen, "1201");
    list.object->SetActive(false);
    list.object->SetActive(true);
    // Half a second's offset puts the samples below between two steps, not on one. They also show
    // that the loop goes on after being switched off and on.
    Frames(0.5f);
    for (int i = 0; i < 3; ++i) {
        Frames(1);
        seen += list.Middle();
    }
    EXPECT_EQ(seen, "1201201");
}

// A list in a panel, and a longer page that moves first.
TEST(CombinedScrollRects, ShareOneFinger)
{
    List<Row, PanelScrollRectCenter> panels(3, { 600, 500 }, { 600, 500 });
    panels.view->horizontal = true;
    panels.view->Changed();
    const Ref<CombinedChildScrollRect> list = panels.content->Child("0")->Add<CombinedChildScrollRect>();
    list->object->Add<Picture>();
    list->content = Object::New("Long", list->object);
    list->content->SetSize({ 600, 2000 });
    list->goesAcross = false;
    list->panelScrollRect = panels.view;
    const Ref<ScrollView> page = Object::New("Page", Scene::Root())->Add<ScrollView>();
    page->object->SetSize({ 600, 500 });
    page->content = Object::New("Whole", page->object);
    page->content->SetSize({ 600, 700 });
    page->goesAcross = false;
    Frames(0.1f);

    // Goes along the list, so the list moves and the panels stay.
    Drag({}, { 0, 300 }, 0.4f, 0.3f);
    EXPECT_EQ(panels.Middle(), "0");
    const float moved = list->content->At().y;
    EXPECT_GT(moved, 200);
    // Mostly sideways, so the panels take it, although the finger began on the list.
    Drag({}, { -400, 50 }, 0.4f);
    Frames(0.5f);
    EXPECT_EQ(panels.Middle(), "1");
    panels.view->SetCenter(panels.content->Child("0"), false);

    list->passScroll = page;
    // A part of 1 in y is the top for both, so the next drag, upwards, has somewhere to go in
    // each.
    page->SetPart({ 0, 1 });
    list->SetPart({ 0, 1 });
    const float top = list->content->At().y;
    // The page takes it first. It hides 700 - 500 = 200, so 80 bring its part to about 0.6, and
    // the list does not move.
    Drag({}, { 0, 80 }, 0.4f, 0.3f);
    EXPECT_EQ(list->content->At().y, top);
    EXPECT_LT(page->Part().y, 0.7f);
    // Only about 120 are left for the page; the remaining 180 or so go to the list within the same
    // drag.
    Drag({}, { 0, 300 }, 0.4f, 0.3f);
    EXPECT_GT(list->content->At().y, top + 100);
}

TEST(ScrollRectChildCenter, RestsOnAnEntry)
{
    List<Column, ScrollView> wheel(20, { 300, 500 }, { 300, 100 });
    const Ref<ScrollRectChildCenter> center = wheel.object->Add<ScrollRectChildCenter>();
    center->moveTime = 0.3f;
    Frames(1);
    EXPECT_EQ(wheel.Middle(), "0");
    center->SetCenter("7");
    EXPECT_EQ(center->currentCenter->name, "7");
    EXPECT_EQ(wheel.Middle(), "7");
    // An unknown name changes nothing: the drag below still starts from 7.
    center->SetCenter("of no such name");

    // Starts at 1 so that the check fails if the callback never comes for the chosen entry. The
    // last call counts, when it has come to rest.
    float nearest = 1;
    center->onItemChanged.Add(&*wheel.object, [&](Ref<Object> entry, float away) {
        if (entry == center->currentCenter)
            nearest = away;
    });
    // The way of 130 is 1.3 entries of 100, so the nearest is one further on.
    Drag({}, { 0, 130 }, 0.4f, 0.3f);
    Frames(1);
    EXPECT_EQ(wheel.Middle(), "8");
    EXPECT_NEAR(nearest, 0, 0.01f);
    ScrollView::Roll({}, -1); // by a mouse
    Frames(1);
    EXPECT_EQ(wheel.Middle(), "10");
    Drag({}, { 0, 400 }, 0.1f); // a fling goes far, and still rests on one
    Frames(3);
    // The drag alone makes 4 entries from 10 on; the exact end depends on the fling, so only a
    // lower bound is checked.
    EXPECT_GT(std::stoi(wheel.Middle()), 13);
    for (const char* end : { "0", "19" }) { // The outermost can be chosen, too.
        center->SetCenter(end);
        Frames(2);
        EXPECT_EQ(wheel.Middle(), end);
    }
}

TEST(ScrollRectCircle, HasNoEnd)
{
    List<Column, ScrollView> wheel(12, { 300, 500 }, { 300, 100 });
    wheel.object->Add<ScrollRectCircle>();
    const Ref<ScrollRectChildCenter> center = wheel.object->Add<ScrollRectChildCenter>();
    center->moveTime = 0.3f;
    Frames(0.1f);
    center->SetCenter("2");
    // The children are put in a new order around the chosen one: of 12 it takes place 6, so
    // entries lie on both sides of it.
    EXPECT_EQ(wheel.content->Child("2")->Index(), 6);
    Frames(1);
    int before = 2;
    for (int i = 0; i < 5; ++i) {
        Drag({}, { 0, 240 }, 0.1f);
        Frames(3);
        // With the zero in front "none" reads as 0 and does not throw, so the next line can report
        // it.
        const int now = std::stoi("0" + wheel.Middle());
        EXPECT_NE(wheel.Middle(), "none");
        EXPECT_NE(now, before);
        before = now;
    }
}

TEST(RecetChirdMini, TurnsOnePage)
{
    List<Row, ScrollView> pages(5, { 1000, 500 }, { 1000, 500 });
    const Ref<RecetChirdMini> center = pages.object->Add<RecetChirdMini>();
    center->moveTime = 0.3f;
    Frames(0.1f);
    EXPECT_EQ(pages.Middle(), "0");
    center->SetCenter("1");
    Frames(1);
    // A page turns before half of it is passed: 200 of 1000 go back, 300 turn. At the first page
    // there is nothing before it, so even 600 leave it at 0.
    const struct {
        float way;
        const char* middle;
    } drags[] { { -200, "1" }, { -300, "2" }, { 300, "1" }, { 300, "0" }, { 600, "0" } };
    for (const auto& [way, middle] : drags) {
        Drag({}, { way, 0 }, 0.5f, 0.3f);
        Frames(1);
        EXPECT_EQ(pages.Middle(), middle) << way;
        EXPECT_EQ(center->currentCenter->name, middle);
    }
}

// Turns a ring slider by its handle. Its value is the share of the circle times the maximum, so 90
// degrees make 2.5 of 10. It counts in one direction only, and going beyond a full round does not
// count as full.
TEST(AnnularSlider, IsTurnedTheWayItAsks)
{
    const Ref<Object> ring = Object::New("Ring", Scene::Root());
    ring->SetSize({ 600, 600 });
    const Ref<AnnularSlider> slider = ring->Add<AnnularSlider>();
    slider->fillImage = ring->Add<Picture>();
    slider->fillOrigin = FillOrigin::Top;
    slider->maxValue = 10;
    slider->radius = 250;
    slider->handleRect = Object::New("Handle", ring);
    slider->handleRect->SetSize({ 120, 120 });
    slider->Changed();
    int full = 0;
    slider->onFull.Add(&*ring, [&] { ++full; });
    // Converts degrees clockwise from the top into a point on the ring: 0 gives (0, 250) and 90
    // gives (250, 0).
    const auto at = [](float clockwise) {
        const float angle = (90 - clockwise) * std::numbers::pi_v<float> / 180;
        return Vec2 { std::cos(angle), std::sin(angle) } * 250;
    };
    const auto turn = [&](float from, float to) {
        Input::Finger(0, Input::Phase::Down, at(from));
        // Small steps, about 10 degrees for a whole round, let the slider follow which way the
        // finger goes; the two end points alone would not tell it.
        for (int i = 0; i <= 36; ++i) {
            Input::Finger(0, Input::Phase::Move, at(Mix(from, to, float(i) / 36)));
            Scene::Frame(0.02);
        }
        Input::Finger(0, Input::Phase::Up, at(to));
        Scene::Frame(0.02);
        return slider->Value();
    };
    // The argument picks the direction: with 1 the slider fills clockwise, with 0 the other way,
    // as the turn to -90 below shows.
    slider->SetRandom(1);
    EXPECT_EQ(turn(0, -90), 0);   // the wrong way
    EXPECT_EQ(turn(120, 479), 0); // not by the handle
    // Starting at -5 is still on the handle: 5 degrees are about 22 along the ring, and the handle
    // reaches 60 to each side.
    EXPECT_NEAR(turn(-5, 90), 2.5f, 0.01f);
    EXPECT_EQ(turn(0, 359), 2.5f); // The handle has gone on.
    // Let go at 20 degrees, which would be about 0.56, but turning back brings it to 0.
    EXPECT_EQ(turn(90, 20), 0);    // back
    EXPECT_EQ(full, 0);
    EXPECT_GT(turn(0, 359), 9.8f);
    EXPECT_EQ(full, 1);
    // Also brings the handle back to the top, where the next turn takes hold of it.
    slider->SetValue(0);
    EXPECT_EQ(turn(0, 700), 0); // round and round
    EXPECT_EQ(full, 1);
    slider->SetRandom(0);
    slider->wholeNumbers = true;
    EXPECT_EQ(turn(0, -90), 2); // halves to the even number
    slider->minValue = slider->maxValue = 5;
    slider->Changed();
    // With an empty range there is nothing to divide by, so the share is set to 0.
    EXPECT_EQ(slider->NormalizedValue(), 0);
    Scene::EndRun();
}
