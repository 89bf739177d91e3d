/*
 * Lets a Label be written in: one field at a time has the focus and listens to keys, typed text
 * and the input method. Edits end in Replace, after Fitting has dropped what the kind of entry or
 * the limit forbids. The caret and the anchor are byte positions in the text, and what lies
 * between them is chosen. What is drawn may differ from the text, by bullets or by what is being
 * composed, so Words notes which places belong together and ToSeen and FromSeen translate. Draw
 * lays all this out, scrolls it to the caret and tells the keyboard where that is.
 */
#include "stage/InputField.h"
#include "stage/ClipboardBar.h"
#include "stage/Clock.h"
#include "stage/Input.h"
#include "stage/Keyboard.h"
#include "stage/Log.h"
#include "stage/Object.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Touch.h"
#include "stage/text/GlyphSheet.h"
#include <fmt/format.h>

COMPONENT(InputField, Label)

static constexpr double blink = 0.53; // seconds that the caret is seen, and not seen
// At most one field has the focus; Focus makes the former one leave first.
static PerRun<Ref<InputField>> focused;

Ref<InputField> InputField::Focused() { return *focused; }

InputField::InputField()
{
    align = Align::Left;
    hasTags = false;
}

void InputField::Created()
{
    Label::Created();
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&InputField::OnPress>(this);
    touch->onClick.Add<&InputField::OnClick>(this);
}

// Does nothing for an inactive field or one that has the focus already, so the handlers below are
// added once. Leave takes them away again.
void InputField::Focus()
{
    if (HasFocus() || !IsActive())
        return;
    // The other field ends completely, its onEnd included, before this one takes over.
    if (*focused)
        (*focused)->Leave();
    *focused = this;
    WriteLog(LogKind::Log, "OnSelect:" + object->name);
    Input::onKey.Add<&InputField::Press>(this);
    Input::onText.Add<&InputField::Type>(this);
    Input::onComposing.Add<&InputField::Compose>(this);
    Touch::On(object)->onDrag.Add<&InputField::OnDrag>(
        this); // Only now: before, a drag moves the list around the field.
    // NAN is unequal to everything, itself included, so the first Draw is sure to show the
    // keyboard.
    keyboardAt = { NAN, NAN };
    Move(uint32_t(text.size()), false);
}

// Drops what was being composed and the choice, but keeps the text. A second call returns at once,
// so onEnd is told once for each focus.
void InputField::Leave()
{
    if (!HasFocus())
        return;
    *focused = {};
    Input::onKey.RemoveAll(this);
    Input::onText.RemoveAll(this);
    Input::onComposing.RemoveAll(this);
    if (const Ref<Touch> touch = object->Find<Touch>())
        touch->onDrag.RemoveAll(this);
    composed.clear();
    anchor = caret;
    Keyboard::Hide();
    Redraw();
    // Last, so that a handler finds the field already without focus and may give it to another.
    onEnd();
}

// ---- The text ----

static char DigitOf(char32_t code) // "１" too, as Chinese input methods write it; 0: it is none
{
    // The wide digits lie in a row from 0xFF10: "１" is 0xFF11 and becomes 0x31, which is '1'. Wide
    // letters are moved as well, but land outside '0' to '9'.
    if (code >= 0xFF10)
        code -= 0xFF10 - '0';
    return code >= '0' && code <= '9' ? char(code) : '\0';
}

// What no font has, such as a coloured face, would stand there as an empty box.
static bool CanBeShown(std::string_view character)
{
    const Font& font = Font::Find("");
    // A character that gets the same glyph from the same font as the box is taken as missing. The
    // box itself may be typed, and without a font face everything passes.
    const Shape &shown = *font.First(character).shapes, &box = *font.First("□").shapes;
    return !font.Face() || shown.glyph != box.glyph || shown.font != box.font || character == "□";
}

std::string InputField::Fitting(std::string_view typed, size_t room) const
{
    // Taken off before the loop, which would drop the plus but keep the 86. The example gives
    // 13800138000.
    if (entry == Entry::Phone) // as it is copied from elsewhere: "+86 138 0013 8000"
        for (const std::string_view country : { "+86", "0086" })
            if (typed.starts_with(country))
                typed.remove_prefix(country.size());

    std::string fitting;
    while (!typed.empty()) {
        std::string_view character = typed.substr(0, WholeCharacter(typed));
        typed.remove_prefix(character.size());
        const char32_t code = FirstCharacter(character).code;
        const char digit = DigitOf(code);
        if (entry == Entry::Number || entry == Entry::Phone) {
            if (!digit)
                continue;
            // Looks into digit, which lives until the end of this round; it is copied into fitting
            // before that.
            character = { &digit, 1 };
        } else if (code < 32 && (code != '\n' || entry != Entry::Lines)) {
            continue;
        } else if (entry == Entry::Text && !CanBeShown(character)) { // as a name
            continue;
        }
        const size_t units = UnitsIn(character);
        // Stops at the first character that does not fit, so a shorter one behind it cannot slip
        // in and leave a gap. A limit of 0 or less means none; room is then never looked at, and
        // may wrap around.
        if (limit > 0 && units > room)
            break;
        room -= units;
        fitting += character;
    }
    return fitting;
}

// A text set by the program goes through the same filter as a typed one.
void InputField::SetText(std::string_view value)
{
    const std::string fitting = Fitting(value, size_t(limit));
    composed.clear();
    caret = anchor = uint32_t(fitting.size());
    Label::SetText(fitting);
}

void InputField::Changed()
{
    caret = anchor = uint32_t(text.size());
    Label::Changed();
}

// Puts text in place of the chosen part, or at the caret when nothing is chosen. With an empty
// text it deletes the choice; Cut, Backspace and Delete work this way.
void InputField::Type(std::string_view typed)
{
    composed.clear();
    // These are references to caret and anchor themselves, as std::minmax returns them. They must
    // not be read after either is written; Replace takes its own copies.
    const auto [from, to] = std::minmax(caret, anchor);
    // What is about to be replaced makes room. With a limit of 10, a text of 8 units and 3 of them
    // chosen, 5 remain in use and 5 may be typed.
    const size_t used = UnitsIn(text) - UnitsIn(std::string_view(text).substr(from, to - from));
    Replace(from, to, Fitting(typed, size_t(limit) > used ? size_t(limit) - used : 0));
}

// What is composed is only shown, never put into the text; Type does that once it is final.
void InputField::Compose(std::string_view typed, int characters)
{
    // The choice is deleted as soon as composing begins, as typing would do. This must come before
    // composed is set, because Type clears it.
    if (!typed.empty() && caret != anchor)
        Type("");
    composed = typed;
    composedCaret = 0;
    // The input method counts characters, the field bytes: a caret after the first character of
    // "你好" becomes 3. Too high a count ends at the end.
    for (; characters > 0 && composedCaret < composed.size(); --characters)
        composedCaret += FirstCharacter(typed.substr(composedCaret)).length;
    ShowCaret();
}

// Expects both places at the borders of characters, with from not behind to. The caret ends up
// behind what was put in, with nothing chosen.
void InputField::Replace(uint32_t from, uint32_t to, std::string_view with)
{
    std::string now = text;
    now.replace(from, to - from, with);
    caret = anchor = from + uint32_t(with.size());
    ShowCaret();
    Label::SetText(now);
}

// ---- Moving about ----

uint32_t InputField::Whole(uint32_t at) const
{
    // Goes down to the start of the character that holds the place. In "a你b" characters start at
    // 0, 1 and 4, so 3 becomes 1; anything at or past the end becomes the end.
    uint32_t whole = 0;
    for (uint32_t next = 0; next < text.size() && next <= at;
         next += WholeCharacter(std::string_view(text).substr(next)))
        whole = next;
    return at >= text.size() ? uint32_t(text.size()) : whole;
}

// The byte before the place belongs to the previous character, and Whole finds its start: from 4
// in "a你b" this leads to 1.
uint32_t InputField::Before(uint32_t at) const { return at ? Whole(at - 1) : 0; }
uint32_t InputField::After(uint32_t at) const { return at + WholeCharacter(std::string_view(text).substr(at)); }

void InputField::Choose(uint32_t from, uint32_t to)
{
    anchor = Whole(from);
    Move(Whole(to), true);
}

// Sets the caret without rounding, so the place must be the border of a character. The anchor
// stays behind only while choosing.
void InputField::Move(uint32_t to, bool isChoosing)
{
    caret = to;
    if (!isChoosing)
        anchor = to;
    ShowCaret();
}

void InputField::MoveLine(float lines, bool isChoosing)
{
    const Lines& laid = Laid();
    // Up is positive here, so -1 line adds a line's height. The column is taken anew from the
    // caret each time: after a short line it stays where that line has put it.
    const Vec2 place = PlaceOf(laid, ToSeen(caret)) - Vec2 { 0, lines * AsWritten().lineHeight };
    Move(FromSeen(Nearest(Laid(), place)), isChoosing);
}

void InputField::Point(Vec2 canvas, bool isDragged)
{
    // The drawn text is shifted by scrolled, which is added back to find the place as it was laid
    // out. In an empty field the laid text is the hint, so the only place is 0. While composing,
    // the caret stays put.
    if (composed.empty())
        Move(IsEmpty() ? 0 : FromSeen(Nearest(Laid(), object->OnPlane(canvas) + scrolled)), isDragged);
}

void InputField::OnPress(const TouchEvent& touch)
{
    pressedAt = touch.at;
    pressedSince = Clock::real;
    // A choice survives the press, so that a long press can offer to copy it.
    if (HasFocus() && caret == anchor)
        Point(touch.at, false);
}

void InputField::OnDrag(const TouchEvent& touch)
{
    // The choice begins where the finger came down, not where the drag was first noticed. After a
    // long press has been felt this is skipped, and the drag stretches the choice that is there.
    if (pressedSince) // The first time: it is no long press any more.
        Point(touch.pressedAt, false);
    pressedSince = {};
    Point(touch.at, true);
}

void InputField::OnClick(const TouchEvent& touch)
{
    constexpr double quick = 0.35; // between the taps of a double tap
    if (bar)
        return; // It came up under the finger.
    Focus();
    Point(touch.at, false);
    // Each tap stores its time and compares it with the one before.
    if (Clock::real - std::exchange(tappedAt, Clock::real) < quick)
        ChooseAll();
}

// A finger that rests on the field is offered to cut, copy and paste.
void InputField::FeelLongPress()
{
    constexpr double isLong = 0.5;
    // Forgets a press whose finger has gone without a click, such as one that became a scroll.
    if (Input::Fingers().empty())
        pressedSince = {};
    if (!pressedSince || Clock::real - *pressedSince < isLong)
        return;
    pressedSince = {};
    // Must come before choosing: gaining the focus puts the caret at the end and drops any choice.
    Focus();
    if (caret == anchor && !text.empty())
        ChooseAll();
    bar = ClipboardBar::Open(this, pressedAt);
}

// As small as the text may be, a finger finds it.
bool InputField::Covers(Vec2 own) const
{
    constexpr float least = 112;
    const Rect& area = object->Area();
    // Adds only what is missing, half on each side: an area of 200 by 40 grows by 36 above and
    // below, and not in width.
    const Vec2 more { std::max(0.f, least - area.Width()) / 2, std::max(0.f, least - area.Height()) / 2 };
    return Rect { area.min - more, area.max + more }.Contains(own);
}

// Refuses a password, so that it does not reach the clipboard. Cut goes by the result, and so
// deletes nothing there either.
bool InputField::Copy()
{
    const auto [from, to] = std::minmax(caret, anchor);
    if (from == to || entry == Entry::Password)
        return false;
    Clipboard::SetText(text.substr(from, to - from));
    return true;
}

void InputField::Cut()
{
    if (Copy())
        Type("");
}

// By way of Type, so that pasted text is filtered and cut to the limit too.
void InputField::Paste() { Type(Clipboard::Text()); }

static bool IsHeld(std::string_view key)
{
    return Input::IsKeyDown(fmt::format("Left {}", key)) || Input::IsKeyDown(fmt::format("Right {}", key));
}

struct InputField::Key {
    std::string_view name;
    bool needsControl;
    void (*press)(InputField& field, bool isChoosing);
};

void InputField::Press(std::string_view name)
{
    // Covers "Return" and "Escape" as well, which would otherwise submit or leave in the middle of
    // a word.
    if (!composed.empty())
        return; // The input method has its own use for the keys.
    // A chosen part is left to the side where the arrow points.
    static constexpr Key keys[] = {
        { "Left", false,
            [](InputField& f, bool isChoosing) {
                // With 2 to 5 chosen, "Left" goes to 2 and "Right" to 5, without a further step.
                // With Shift the choice grows or shrinks by one character instead.
                const bool leaves = f.caret != f.anchor && !isChoosing;
                f.Move(leaves ? std::min(f.caret, f.anchor) : f.Before(f.caret), isChoosing);
            } },
        { "Right", false,
            [](InputField& f, bool isChoosing) {
                const bool leaves = f.caret != f.anchor && !isChoosing;
                f.Move(leaves ? std::max(f.caret, f.anchor) : f.After(f.caret), isChoosing);
            } },
        { "Up", false, [](InputField& f, bool isChoosing) { f.MoveLine(-1, isChoosing); } },
        { "Down", false, [](InputField& f, bool isChoosing) { f.MoveLine(1, isChoosing); } },
        { "Home", false, [](InputField& f, bool isChoosing) { f.Move(0, isChoosing); } },
        { "End", false, [](InputField& f, bool isChoosing) { f.Move(uint32_t(f.text.size()), isChoosing); } },
        { "Backspace", false,
            [](InputField& f, bool) {
                // Chooses the one character before the caret, unless something is chosen already;
                // at the start this stays empty and nothing is deleted.
                if (f.caret == f.anchor)
                    f.anchor = f.Before(f.caret);
                f.Type("");
            } },
        { "Delete", false,
            [](InputField& f, bool) {
                if (f.caret == f.anchor)
                    f.anchor = f.After(f.caret);
                f.Type("");
            } },
        { "Tab", false, [](InputField& f, bool isBack) { f.Next(isBack ? -1 : 1); } },
        { "Return", false, [](InputField& f, bool) { f.Enter(); } },
        { "Keypad Enter", false, [](InputField& f, bool) { f.Enter(); } },
        { "Escape", false, [](InputField& f, bool) { f.Leave(); } },
        { "A", true, [](InputField& f, bool) { f.ChooseAll(); } },
        { "C", true, [](InputField& f, bool) { f.Copy(); } },
        { "X", true, [](InputField& f, bool) { f.Cut(); } },
        { "V", true, [](InputField& f, bool) { f.Paste(); } },
    };
    // A letter without Ctrl or GUI matches no entry here and comes in through onText instead.
    // Shift is handed on, and means choosing for the arrows but backwards for "Tab".
    for (const Key& key : keys)
        if (key.name == name && (!key.needsControl || IsHeld("Ctrl") || IsHeld("GUI")))
            return key.press(*this, IsHeld("Shift"));
}

void InputField::Next(int step)
{
    const std::vector<Ref<InputField>> all = Scene::Root()->FindAllBelow<InputField>();
    const auto here = std::ranges::find(all, this, [](const Ref<InputField>& one) { return one.Get(); });
    const auto next = here - all.begin() + step;
    // There is no way around from the last field to the first. If the neighbour is inactive, its
    // Focus does nothing and the focus stays here.
    if (next >= 0 && next < std::ssize(all))
        all[next]->Focus();
}

void InputField::Enter()
{
    if (entry == Entry::Lines)
        return Type("\n");
    // The handler runs while the field still has the focus, so onSubmit comes before onEnd.
    onSubmit();
    Leave();
}

// ---- What is seen ----

std::string_view InputField::Words()
{
    if (IsEmpty())
        return WordsOf(hint);
    // Kept in a member because the returned view looks into it; the next call overwrites it.
    shown.clear();
    parts.clear();
    // Runs up to and including the end, so that the place behind the last character gets an entry
    // too. The password "ab" gives (0, 0), (1, 3) and (2, 6), as each bullet has 3 bytes.
    for (uint32_t at = 0; at <= text.size(); at = After(at)) {
        if (at == caret) {
            composedAt = uint32_t(shown.size());
            // Put in before the entry of the caret is noted, so the caret's own place counts as
            // behind the composed text. Draw therefore starts from composedAt while composing.
            shown += composed;
        }
        parts.push_back({ at, uint32_t(shown.size()) });
        if (at == text.size())
            break;
        shown += entry == Entry::Password ? "•" : std::string_view(text).substr(at, After(at) - at);
    }
    return shown;
}

Writing InputField::AsWritten()
{
    Writing writing = Label::AsWritten();
    if (IsEmpty())
        writing.color = hintColor;
    writing.wraps = entry == Entry::Lines;
    writing.isBalanced = false; // Its lines must not jump while it is written.
    return writing;
}

// The entries rise in both numbers, so the first one that reaches the place is the right one.
uint32_t InputField::ToSeen(uint32_t at) const
{
    for (const Part& part : parts)
        if (part.at >= at)
            return part.shown;
    return 0;
}

uint32_t InputField::FromSeen(uint32_t at) const
{
    // A place inside the composed text leads to the caret, and one inside a bullet to the
    // character behind it.
    for (const Part& part : parts)
        if (part.shown >= at)
            return part.at;
    return uint32_t(text.size());
}

void InputField::ShowCaret()
{
    // Starts the blinking anew, so that the caret is visible right after each key or tap.
    caretSince = Clock::real;
    isCaretSeen = true;
    Redraw();
}

void InputField::Update()
{
    // Before the test for focus, since a long press can be what gives it.
    if (pressedSince)
        FeelLongPress();
    if (!HasFocus())
        return;
    // A finger that lands elsewhere ends the writing, except on the bar, whose buttons need the
    // choice that Leave would drop.
    for (const Input::Held& finger : Input::Fingers())
        if (finger.isNew && !Covers(object->OnPlane(finger.at)) && !(bar && bar->Covers(finger.at)))
            return Leave();
    // Seen from 0 to 0.53 s, hidden until 1.06 s, then again. It is redrawn only when this
    // changes, not in each frame.
    const bool isSeen = std::fmod(Clock::real - caretSince, 2 * blink) < blink;
    if (std::exchange(isCaretSeen, isSeen) != isSeen)
        Redraw();
}

// A text that is longer than the field is moved so that the caret is in it.
void InputField::Scroll(const Lines& laid, Vec2 place)
{
    const Rect& area = object->Area();
    const float height = AsWritten().lineHeight;
    const auto keep = [](float& moved, float at, float size, float low, float high) {
        // Moves no further than needed. In a field from 0 to 100, a caret 2 wide at 150 allows 52
        // to 150, so 0 becomes 52 and the caret ends at the right edge. The max keeps the bounds
        // in order for std::clamp when the caret is larger than the field.
        moved = std::clamp(moved, at + size - high, std::max(at - low, at + size - high));
    };
    if (!HasFocus() || (laid.width <= area.Width() && laid.height <= area.Height())) {
        scrolled = {};
        return;
    }
    keep(scrolled.x, place.x, caretWidth, area.min.x, area.max.x);
    keep(scrolled.y, place.y - height / 2, height, area.min.y, area.max.y);
    if (laid.width <= area.Width())
        scrolled.x = 0;
    if (laid.height <= area.Height())
        scrolled.y = 0;
    scrolled = { GlyphSheet::Snap(scrolled.x), GlyphSheet::Snap(scrolled.y) };
}

static void Trim(std::span<Vertex> corners, const Rect& area) // an upright rectangle, its lower left corner first
{
    const Rect at { corners[0].at, corners[2].at };
    // The picture is cut along with the corner, not squeezed: a glyph from 0 to 10 that is cut at
    // 6 ends at 0.6 of its uv. One that lies wholly outside shrinks to nothing.
    const Vec2 uv = corners[0].uv, unit = (corners[2].uv - uv) / at.Size();
    for (Vertex& corner : corners) {
        corner.at = { std::clamp(corner.at.x, area.min.x, area.max.x),
            std::clamp(corner.at.y, area.min.y, area.max.y) };
        corner.uv = uv + (corner.at - at.min) * unit;
    }
}

// The order is that of the layers: chosen part, text, line under the composed part, caret. All are
// placed as if nothing were scrolled, and moved and trimmed together at the end.
void InputField::Draw(Mesh& mesh)
{
    const Lines& laid = Laid();
    const float height = AsWritten().lineHeight;
    const Vec2 place = PlaceOf(laid, IsEmpty() ? 0 : composed.empty() ? ToSeen(caret) : composedAt + composedCaret);
    Scroll(laid, place);

    const auto mark = [&](uint32_t from, uint32_t to, float low, float high, Color with) { // parts of the line's height
        for (int i = 0; i < int(laid.lines.size()); ++i) {
            const Lines::Line& line = laid.lines[i];
            // Cuts the marked part to this line. Where they do not meet, left is not before right
            // and nothing is drawn; a choice over three lines gives three rectangles.
            const Vec2 left = PlaceOf(laid, std::max(from, line.from), i),
                       right = PlaceOf(laid, std::min(to, line.to), i);
            if (left.x < right.x)
                mesh.Quad({ left + Vec2 { 0, low * height }, right + Vec2 { 0, high * height } }, {}, Pack(with));
        }
    };
    mesh.Use({});
    if (caret != anchor)
        mark(ToSeen(std::min(caret, anchor)), ToSeen(std::max(caret, anchor)), -0.45f, 0.45f, chosenColor);
    Label::Draw(mesh);
    mesh.Use({});
    if (!composed.empty())
        mark(composedAt, composedAt + uint32_t(composed.size()), -0.45f, -0.4f, caretColor);
    if (HasFocus() && isCaretSeen) {
        const Vec2 half { caretWidth / 2, height * 0.4f };
        mesh.Quad({ place - half, place + half }, {}, Pack(caretColor));
    }

    // Relies on the mesh holding nothing but rectangles of four corners each, all of them
    // belonging to this field.
    for (size_t i = 0; i < mesh.points.size(); i += 4) {
        const std::span<Vertex> corners = std::span(mesh.points).subspan(i, 4);
        for (Vertex& corner : corners)
            corner.at = corner.at - scrolled;
        Trim(corners, object->Area());
    }
    if (HasFocus())
        ShowKeyboard(place - scrolled, height);
}

// The input method puts its suggestions beside the caret.
void InputField::ShowKeyboard(Vec2 place, float height)
{
    const Vec2 world = object->ToWorld(place).Flat();
    // Draw comes here each time, but the keyboard is only told when the caret has moved in the
    // world, be it by typing, scrolling or a move of the field.
    if (std::exchange(keyboardAt, world) != world)
        Keyboard::Show({ world - Vec2 { 0, height / 2 }, world + Vec2 { caretWidth, height / 2 } });
}
