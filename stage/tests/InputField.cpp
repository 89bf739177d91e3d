/*
 * Drives a text field with simulated keys, typed text and fingers, and checks its text, what it
 * shows, its events and its focus. The fixture builds one focused field under the scene root; Do
 * and Finger feed Input and then run a frame, so expectations see the state after that frame.
 * Steps within a test build on each other, so their order counts.
 */
#include "stage/InputField.h"
#include "stage/Input.h"
#include "stage/Keyboard.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include <gtest/gtest.h>

struct InputFieldTest : testing::Test {
    InputFieldTest()
    {
        field->object->SetSize({ 600, 60 });
        field->Focus();
    }
    ~InputFieldTest() override { Scene::EndRun(); }

    // "Left", "Shift+Left" and "Ctrl+A" are pressed; what has no capital is typed.
    void Do(std::initializer_list<std::string_view> deeds)
    {
        for (const std::string_view deed : deeds) {
            if (deed[0] < 'A' || deed[0] > 'Z') {
                Input::Text(deed);
            } else {
                // Without a plus, find gives npos and plus + 1 wraps to 0, so substr returns the
                // whole deed; "Shift+Left" holds "Left Shift" and presses "Left".
                const size_t plus = deed.find('+');
                const std::string held = plus == deed.npos ? "" : "Left " + std::string(deed.substr(0, plus));
                Input::Key(held, true);
                Input::Key(deed.substr(plus + 1), true);
                Input::Key(deed.substr(plus + 1), false);
                Input::Key(held, false);
            }
            Scene::Frame(0.01);
        }
    }
    void Finger(std::initializer_list<Vec2> way)
    {
        // The way needs at least one point. Its first is sent both as Down and as the first Move,
        // so a single point makes a tap in place.
        Input::Finger(0, Input::Phase::Down, *way.begin());
        for (const Vec2 at : way)
            Input::Finger(0, Input::Phase::Move, at);
        Input::Finger(0, Input::Phase::Up, *(way.end() - 1));
        Scene::Frame(0.5);
    }
    Ref<InputField> field = Object::New("Field", Scene::Root())->Add<InputField>();
};

TEST_F(InputFieldTest, WritesWhatIsTyped)
{
    struct Case {
        std::initializer_list<std::string_view> deeds;
        std::string_view text;
    };
    // In the clipboard case Ctrl+X empties the field, "!" is typed into it, and two pastes then
    // give "!小满小满". After Ctrl+A, Left collapses the selection to its start, so "a" lands in
    // front.
    for (const Case& at : std::initializer_list<Case> {
             { { "小满" }, "小满" },
             { { "小满", "Backspace" }, "小" },
             { { "小满", "Home", "Delete", "大" }, "大满" },
             { { "小满", "Left", "很" }, "小很满" },
             { { "小满", "Shift+Left", "明" }, "小明" },
             { { "小满", "Ctrl+A", "Ctrl+X", "!", "Ctrl+V", "Ctrl+V" }, "!小满小满" },
             { { "小满", "Ctrl+A", "Left", "a" }, "a小满" },
             { { "e\u0301", "Backspace" }, "" }, // A letter goes with its accent.
             { { "一\n二" }, "一二" },
         }) {
        field->SetText("");
        Do(at.deeds);
        EXPECT_EQ(field->Text(), at.text);
    }
}

TEST_F(InputFieldTest, TakesOnlyWhatMayStandThere)
{
    struct Case {
        Entry entry;
        int limit;
        std::string_view typed, text;
    };
    // A limit of 0 sets no bound. The phone case loses +86 and its separators, then keeps 11
    // digits, which drops the final 9. The full-width ２ of the number case becomes a plain 2.
    for (const Case& at : std::initializer_list<Case> {
             { Entry::Text, 3, "小满你好", "小满你" },
             { Entry::Lines, 3, "小𠮷满", "小𠮷" },                            // A rare character counts twice,
             { Entry::Lines, 2, "小𠮷满", "小" },                              // and is never cut in half.
             { Entry::Text, 3, "🦄小👨‍👩‍👧满❤️", "小满" }, // No font has these.
             { Entry::Password, 0, "🦄1", "🦄1" },
             { Entry::Number, 0, "a1２-3.", "123" },
             { Entry::Phone, 11, "+86 138-0013-80009", "13800138000" },
             { Entry::Lines, 0, "一\n二", "一\n二" },
         }) {
        // Both typing and SetText are filtered by entry and limit, so these are set before the
        // field is filled either way.
        field->entry = at.entry;
        field->limit = at.limit;
        field->SetText("");
        Do({ at.typed });
        EXPECT_EQ(field->Text(), at.text);
        field->SetText(at.typed);
        EXPECT_EQ(field->Text(), at.text) << "from code";
    }
}

TEST_F(InputFieldTest, ShowsWhatIsBeingWritten)
{
    field->hint = "手机号";
    field->entry = Entry::Phone;
    EXPECT_EQ(field->Shown(), "手机号");
    Do({ "13800138000" });
    EXPECT_EQ(field->Shown(), "13800138000");

    field->entry = Entry::Text;
    field->SetText("我好");
    // Positions count bytes: 我 takes three in UTF-8, so 3 stands between the two characters.
    field->Choose(3, 3);
    Input::Composing("ni", 2);
    Scene::Frame(0.01);
    EXPECT_EQ(field->Shown(), "我ni好");
    EXPECT_EQ(field->Text(), "我好");
    Do({ "Backspace", "你" }); // The key belongs to the input method.
    EXPECT_EQ(field->Text(), "我你好");

    field->entry = Entry::Password;
    Do({ "Ctrl+A", "Ctrl+C" });
    // One dot per character, not per byte: the text holds three characters in nine bytes.
    EXPECT_EQ(field->Shown(), "•••");
    EXPECT_EQ(Clipboard::Text().find("你"), std::string::npos);
}

TEST_F(InputFieldTest, TellsWhenItIsSubmittedAndLeft)
{
    std::string told;
    field->onChange.Add(field.Get(), [&] { told += 'c'; });
    field->onSubmit.Add(field.Get(), [&] { told += 's'; });
    field->onEnd.Add(field.Get(), [&] { told += 'e'; });
    Do({ "1", "Return" });
    // Return submits first and then leaves the field, hence s before e.
    EXPECT_EQ(told, "cse");
    EXPECT_FALSE(InputField::Focused());

    field->Focus();
    const Ref<InputField> other = Object::New("Other", Scene::Root())->Add<InputField>();
    other->Focus();
    EXPECT_EQ(told, "csee");
    other->object->Destroy();
    EXPECT_FALSE(InputField::Focused());
}

TEST_F(InputFieldTest, AFingerPutsTheCaretAndChooses)
{
    field->SetText("今天去找萤火虫");
    field->Leave();
    const float left = field->object->Area().min.x;
    Finger({ { left + 42 * 2 + 5, 40 } }); // a little beside it
    ASSERT_TRUE(field->HasFocus());
    // Characters are 42 wide here, so 42 * 2 + 5 lies nearest the gap after the second one, which
    // is byte 6.
    EXPECT_EQ(field->Caret(), 6u);
    // Dragging from the second gap to the fourth selects 去找, which the next typed text replaces.
    Finger({ { left + 42 * 2, 0 }, { left + 42 * 4, 0 } });
    Do({ "来" });
    EXPECT_EQ(field->Text(), "今天来萤火虫");
    Finger({ { 0, 300 } });
    EXPECT_FALSE(field->HasFocus());
    Do({ "x" });
    EXPECT_EQ(field->Text(), "今天来萤火虫");
}

TEST_F(InputFieldTest, ARestingFingerIsOfferedToPaste)
{
    // Supplies the bar's template whatever name is asked for. The hook is static, so it is set
    // back to nullptr at the end to keep it out of later tests.
    Template::find = [](std::string_view) {
        return "Bar size=100,100 ClipboardBar\n  Cut Label\n  Copy Label\n  Paste Label";
    };
    Clipboard::SetText("亮亮");
    Input::Finger(0, Input::Phase::Down, {});
    for (int i = 0; i < 70; ++i)
        Scene::Frame(0.01);
    Input::Finger(0, Input::Phase::Up, {});
    Scene::Frame(0.01);
    const Ref<Object> bar = Scene::Find("Bar");
    ASSERT_TRUE(bar);
    EXPECT_FALSE(bar->Child("Copy")->IsActive()) << "nothing is there to copy";
    Finger({ bar->Child("Paste")->WorldAt().Flat() });
    EXPECT_EQ(field->Text(), "亮亮");
    EXPECT_TRUE(field->HasFocus());
    EXPECT_FALSE(bar);
    Template::find = nullptr;
}
