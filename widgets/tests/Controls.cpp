/*
 * Drives the widgets as a finger and a clock would and compares what they report with the expected
 * text. The fixture advances the scene in steps of 0.02 s and sends one finger's phases. Widgets
 * answer through callbacks that append words to a string, so one comparison covers both what
 * happened and in which order. The later cases of a test often start from the state the earlier
 * ones left behind, such as the timer's label or the score's text, so their order matters.
 */
#include "stage/Input.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "widgets/EventReceivers.h"
#include "widgets/Tab.h"
#include "widgets/TextUtils.h"
#include "widgets/Timer.h"
#include "widgets/UIToggle.h"
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

struct Controls : testing::Test {
    // Runs after each test, also when one has failed, so that objects left in the scene do not
    // reach the next test. Token::told is static and is not emptied here; the tests empty it by
    // reading it.
    ~Controls() override { Scene::EndRun(); }

    static void Frames(float seconds)
    {
        // Rounded and not cut off, so that a product that lands just below a whole number does not
        // lose a frame: 1.1 s gives 55 frames.
        for (int i = 0; i < int(std::lround(seconds * 50)); ++i)
            Scene::Frame(0.02);
    }
    // Sends one phase and then lets time pass. The default of 0.02 s is exactly one frame; a
    // longer time after Down makes it a held press.
    static void Finger(Input::Phase phase, Vec2 at, float seconds = 0.02f)
    {
        Input::Finger(0, phase, at);
        Frames(seconds);
    }
    static Ref<Object> Tile(std::string name, Vec2 at)
    {
        const Ref<Object> tile = Object::New(std::move(name), Scene::Root());
        tile->SetAt(at);
        // The Picture gives the finger something to hit; the object alone has only a place and a
        // name.
        tile->Add<Picture>();
        return tile;
    }
};

// Writes down what it is told, in order, in one string shared by all tokens. It registers when
// enabled and unregisters the same three handlers when disabled, so a hidden piece has no handler
// left, which the end of the test below checks.
class Token : public Component {
public:
    void Enabled() override
    {
        EventReceivable::RegisterOnClick<&Token::OnClick>(this, this);
        EventReceivable::RegisterOnLongPress<&Token::OnLongPress>(this, this);
        EventReceivable::RegisterOnDrop<&Token::OnDrop>(this, this);
    }
    void Disabled() override
    {
        EventReceivable::UnregisterOnClick<&Token::OnClick>(this, this);
        EventReceivable::UnregisterOnLongPress<&Token::OnLongPress>(this, this);
        EventReceivable::UnregisterOnDrop<&Token::OnDrop>(this, this);
    }
    void OnClick(Ref<Object> piece, const TouchEvent&) { told += "click " + piece->name + " "; }
    void OnLongPress() { told += "long "; }
    // The handler belongs to the piece that lies below; the piece that was carried comes with the
    // event. Dropping A on B therefore writes "A on B".
    void OnDrop(Ref<Object> piece, const TouchEvent& event) { told += event.dragged->name + " on " + piece->name; }
    static inline std::string told;
};
COMPONENT(Token, Component)

TEST_F(Controls, PiecesAreTappedHeldAndDropped)
{
    const Ref<Object> a = Tile("A", { 0, 0 }), b = Tile("B", { 300, 0 });
    const Ref<Picture> icon = Object::New("Icon", a)->Add<Picture>(), deaf = Object::New("Deaf", a)->Add<Picture>();
    // Switched off beforehand to show that a drag restores what it found and does not simply
    // switch everything on.
    deaf->takesTaps = false;
    a->Add<Token>();
    b->Add<Token>();
    // Three registrations set three separate bits, so the sum also shows that nothing else is
    // registered.
    EXPECT_EQ(EventReceivable::EventReceivedTypes(a), 1 | 32 | 512);
    // Takes the text and leaves an empty one, so that each check sees only what came after the
    // previous one.
    const auto told = [] { return std::exchange(Token::told, {}); };

    // The long press is told while the finger is still down and the click on release. Unless it is
    // suppressed, one held press therefore tells both.
    Finger(Input::Phase::Down, {}, 1);
    Finger(Input::Phase::Up, {});
    EXPECT_EQ(told(), "long click A ");
    EventReceivable::SuppressOnClickWhenOnLongPress(a, true);
    Finger(Input::Phase::Down, {}, 1);
    Finger(Input::Phase::Up, {});
    EXPECT_EQ(told(), "long ");

    // Moving by 100 begins a drag. While it lasts the pictures below the carried piece take no
    // taps, so the finger can find what lies underneath. No click is told on release, only the
    // drop.
    Finger(Input::Phase::Down, {});
    Finger(Input::Phase::Move, { 100, 0 });
    EXPECT_FALSE(icon->takesTaps);
    a->SetAt({ 300, 0 }); // It lies over the other piece, and does not hide it from the finger.
    Finger(Input::Phase::Move, { 300, 0 });
    Finger(Input::Phase::Up, { 300, 0 });
    EXPECT_EQ(told(), "A on B");
    EXPECT_TRUE(icon->takesTaps);
    EXPECT_FALSE(deaf->takesTaps);

    Finger(Input::Phase::Down, { 300, 0 });
    Finger(Input::Phase::Move, { 400, 0 });
    // Disabling has to end the drag as well, because no Up for it follows here; without that the
    // icon would stay without taps.
    a->SetActive(false); // Hidden on the way, it is not deaf afterwards.
    EXPECT_TRUE(icon->takesTaps);
    EXPECT_EQ(EventReceivable::EventReceivedTypes(a), 0);
}

TEST_F(Controls, ClockWritesItsTime)
{
    // The time 3725.4 is 1 h, 2 min and 5.4 s. Without hours the minutes run past 59, since 62 *
    // 60 + 5 = 3725. Seconds alone are rounded, 7.6 to 8, while formats with minutes cut them off,
    // 8.98 to 08. And 93784 is 86400 + 2 * 3600 + 3 * 60 + 4, whose last 4 s are dropped.
    Timer timer;
    const struct {
        double time;
        TimeFormat format;
        std::string_view text;
    } cases[] {
        { 3725.4, TimeFormat::HHMMSS, "01:02:05" },
        { 3725.4, TimeFormat::MMSS, "62:05" },
        { 3725.4, TimeFormat::SS, "3725" },
        { 7.6, TimeFormat::SS, "08" },
        { 7.6, TimeFormat::S, "8" },
        { 8.98, TimeFormat::MMSS, "00:08" },
        { 3725.4, TimeFormat::HHMMSSSpecial2, "01  :  02  :  05" },
        { 93784, TimeFormat::DDHHMM, "01天02时03分" },
        { 1, TimeFormat::None, "" },
    };
    for (const auto& [time, format, text] : cases)
        EXPECT_EQ(timer.GetTimerText(time, format), text);
}

TEST_F(Controls, ClockCountsAndTells)
{
    const Ref<Object> object = Object::New("Clock", Scene::Root());
    const Ref<Label> label = object->Add<Label>();
    const Ref<Timer> timer = Timer::CreateTimer(object, 3, TimeFormat::S, -1, true);
    std::string told;
    double heard = 0;
    // Appends each value as a decimal digit, so that order and repeats stay visible: 3, 2, 1, 0
    // grows through 3, 32 and 321 to 3210.
    timer->timerTxtAction.Add(&*object, [&](double shown) { heard = heard * 10 + shown; });
    timer->timeTxtFormat = "({0}s)";
    label->onChange.Add(&*object, [&] { told += label->Text(); });
    timer->endAction.Add(&*object, [&] { told += " over"; });
    // The moment is counted as time left, not time gone. In the runs of 2 s below, "!" comes
    // before "(1s)", which fits 1.5 s left but not 1.5 s gone.
    timer->InsertActionFromTime(1.5f, &*object, [&] { told += "!"; });
    const auto after = [&](float seconds) {
        Frames(seconds);
        return std::exchange(told, {});
    };

    timer->StartTime(3);
    EXPECT_EQ(after(1.1f), "(3s)(2s)");
    // Had the 8 been taken, the clock could not be over below, after 1.1 + 2 = 3.1 s of running.
    // The 2 s of the pause do not count.
    timer->StartTime(8); // It runs already.
    timer->PauseTime();
    EXPECT_EQ(after(2), "");
    timer->ContinueTime();
    EXPECT_EQ(after(2), "!(1s)(0s) over");
    EXPECT_EQ(heard, 3210); // each value that was shown
    EXPECT_EQ(after(2), "");

    // A clock that is not once starts again at its end. In 4.2 s two runs of 2 s fit, and the
    // third has just written its "(2s)".
    timer->isOnce = false;
    timer->ResetTimer(true, 2);
    EXPECT_EQ(after(4.2f), "(2s)!(1s)(0s) over(2s)!(1s)(0s) over(2s)");
    // Switching the object off stops the clock for good; switching it on again does not resume it.
    object->SetActive(false);
    object->SetActive(true);
    EXPECT_EQ(after(3), "");

    timer->ResetTimer(true, 2); // Closed in the same frame, it does not begin,
    timer->CloseTimer();
    EXPECT_EQ(after(3), "");
    timer->endAction.Add(&*timer, [&] { timer->CloseTimer(); }); // and closed at its end, not again.
    timer->ResetTimer(true, 2);
    // There is no "(2s)" in front because the label still shows it from the run before, and
    // writing the same text is no change.
    EXPECT_EQ(after(5), "!(1s)(0s) over");

    timer->refreshSpace = 1;
    timer->ResetTimer(false, 0); // is still under way when the clock is started
    timer->StartTime(-1);        // without an end
    Frames(100.1f);
    EXPECT_EQ(label->Text(), "(100s)");
}

TEST_F(Controls, NumbersRollToTheirValue)
{
    const Ref<Object> object = Object::New("Score", Scene::Root());
    const Ref<Label> label = object->Add<Label>();
    int ends = 0;
    const auto end = [&] { ++ends; };
    // N0 groups the thousands and D6 fills up to six digits, so one value can appear twice in a
    // text, as 12,345 and 012345.
    TextUtils::NumRollAnimation(label, 0, 12345, 0.1f, "{0:N0} {0:D6}");
    Frames(0.2f);
    EXPECT_EQ(label->Text(), "12,345 012345");
    // Without a start and a time it rolls from 0 within one second, evenly: 50 after half of it.
    // The 0.52 s that follow leave one frame to spare for the end.
    TextUtils::NumRollAnimation(label, 100, "{0:F0}", end);
    Frames(0.5f);
    EXPECT_EQ(label->Text(), "50");
    Frames(0.52f);
    EXPECT_EQ(label->Text(), "100");
    EXPECT_EQ(ends, 1);
    // Rolls downwards too: halfway from 99 to 49 is 99 - 25 = 74.
    TextUtils::NumRollAnimation(label, 99, 49, 1, "￥{0}", end);
    Frames(0.5f);
    EXPECT_EQ(label->Text(), "￥74");
    TextUtils::NumRollAnimation(label, 1, 0, "{0}", end); // no time: the text stays
    // Counted at once, before another frame. With the one below, both calls have then told their
    // end, and neither is lost or told twice.
    EXPECT_EQ(ends, 2);
    object->Destroy(); // Whoever waits is told all the same.
    Frames(0.52f);
    EXPECT_EQ(ends, 3);

    const Ref<Object> name = Object::New("Name", Scene::Root());
    const Ref<Label> text = name->Add<Label>();
    // Turns the plain space into U+00A0, at which a line does not break, so a name stays in one
    // piece.
    name->Add<TextNonBreakingSpace>();
    text->SetText("Anna Li");
    EXPECT_EQ(text->Text(), "Anna\u00A0Li");
}

using namespace Kelvo::UIFramework;

// Taps three toggles under the four mixes of multiple and required selection. A group begins with
// its first toggle selected and does not report that. Afterwards it reports the lowest selected
// index after a tap, or -1 for none, even if the tap changed nothing. With multiple and required,
// tapping 1, 0, 1 gives {0, 1}, {1} and again {1}, because the last one may not go: "0 1 1 ".
TEST_F(Controls, ToggleGroupsKeepTheirRule)
{
    const struct {
        bool isMulti, isRequired;
        std::vector<int> taps, selected;
        std::string_view changes, looks;
    } cases[] {
        { false, true, { 2, 2 }, { 2 }, "2 2 ", "--x" },
        { false, false, { 0, 1, 1 }, {}, "-1 1 -1 ", "---" },
        { true, true, { 1, 0, 1 }, { 1 }, "0 1 1 ", "-x-" },
        { true, false, { 2, 0 }, { 2 }, "0 2 ", "--x" },
    };
    for (const auto& [isMulti, isRequired, taps, selected, changes, looks] : cases) {
        const Ref<Object> row = Object::New("Row", Scene::Root());
        const Ref<UIToggleGroup> group = row->Add<UIToggleGroup>();
        group->allowMultiselection = isMulti;
        group->requiredSelection = isRequired;
        for (int i = 0; i < 3; ++i) {
            const Ref<Object> tile = Tile("Tile", { float(i - 1) * 200, 0 });
            tile->SetParent(row);
            const Ref<UIToggle> toggle = tile->Add<UIToggle>();
            // Ties the mark to the selection, so the looks can be read from which marks are
            // active.
            toggle->selectedGraphicState.requriedActiveObject = true;
            toggle->selectedGraphicState.activeTarget = Object::New("Mark", tile);
            group->ownedToggles.push_back(toggle);
        }
        std::string told;
        group->onChanged.Add(&*row, [&](int index) { told += fmt::format("{} ", index); });
        Frames(0.4f); // What has only just come is not what a quick second press means.
        for (const int tap : taps) {
            // The same formula as for placing the tiles: indices 0, 1, 2 lie at -200, 0 and 200.
            Finger(Input::Phase::Down, { float(tap - 1) * 200, 0 });
            Finger(Input::Phase::Up, { float(tap - 1) * 200, 0 });
        }
        std::string seen;
        for (const Ref<UIToggleBase>& toggle : group->ownedToggles)
            seen += toggle->object->Child("Mark")->IsActive() ? 'x' : '-';
        EXPECT_EQ(group->SelectedIndices(), selected);
        EXPECT_EQ(group->SelectedToggle(), selected.empty() ? nullptr : group->ownedToggles[selected[0]]);
        EXPECT_EQ(told, changes);
        EXPECT_EQ(seen, looks);

        group->ownedToggles[1]->SetLocked(true); // Neither a finger nor code changes it, and the group knows.
        const bool was = group->ownedToggles[1]->Selected();
        group->Select(1);
        group->Unselect(1);
        EXPECT_EQ(group->ownedToggles[1]->Selected(), was);
        // An index is listed at most once, so the count is 0 or 1 and compares directly with the
        // flag.
        EXPECT_EQ(std::ranges::count(group->SelectedIndices(), 1), was);
        // The next case puts its tiles at the same places, and these would otherwise lie there as
        // well.
        row->Destroy();
    }
}

TEST_F(Controls, TabsShowTheirPages)
{
    const Ref<TabGroup> group = Object::New("Tabs", Scene::Root())->Add<TabGroup>();
    // Joins a tab with its page and its group by writing both fields through the type's
    // description, found by name. The destination comes first, the source second; In gives the
    // address of the field within this tab.
    const auto add = [&](std::string name, float x) {
        const Ref<Tab> tab = Tile(name, { x, 0 })->Add<Tab>();
        const RefBase page = Object::New(name + "Page", Scene::Root());
        tab->Info().FindField("targetPage")->type->copy(&tab->targetPage, &page);
        tab->Info().FindField("group")->type->copy(tab->Info().FindField("group")->In(&*tab), &group);
        return tab;
    };
    const Ref<Tab> day = add("Day", -200), week = add("Week", 200);
    // Opens the first page from code; the tap on the other tab then has to close it, since the
    // group keeps one current tab.
    day->Set(true);
    Frames(0.02f);
    EXPECT_TRUE(day->targetPage->IsActive() && !week->targetPage->IsActive());
    Finger(Input::Phase::Down, { 200, 0 });
    Finger(Input::Phase::Up, { 200, 0 });
    EXPECT_TRUE(!day->targetPage->IsActive() && week->targetPage->IsActive());
    EXPECT_EQ(group->currentSelectTab, week);
}
