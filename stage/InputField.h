#pragma once
#include "stage/Label.h"
#include <optional>

class ClipboardBar;
struct TouchEvent;

enum class Entry { Text, Lines, Number, Phone, Password };
CHOICES(Entry, Text, Lines, Number, Phone, Password)

// A label that can be written in:  InputField hint=@30000600380 entry=phone
//
// A place in the text is the byte at which a character begins.
class InputField : public Label {
public:
    FIELDS(entry, limit, hint, hintColor, caretWidth, caretColor, chosenColor)
    METHODS(Focus, Leave, HasFocus, onSubmit, onEnd, ChooseAll, Type)

    Entry entry = Entry::Text;
    int limit = 0; // as many UTF-16 units, so that a rare character counts as 2; 0: none
    std::string hint;
    Color hintColor { 0.54f, 0.45f, 0.38f };
    float caretWidth = 4;
    Color caretColor { 0.95f, 0.6f, 0.12f };
    Color chosenColor { 1, 0.88f, 0.48f };

    Event<> onSubmit; // Enter was pressed.
    Event<> onEnd;    // It is no longer written in, for whatever reason.
    // Also `onChange`: the text is another one, whoever changed it.

    InputField();
    void Focus(); // From here on what is typed goes here.
    void Leave();
    bool HasFocus() const { return Focused().Raw() == this; }
    static Ref<InputField> Focused();

    uint32_t Caret() const { return caret; }
    uint32_t Anchor() const { return anchor; } // where the chosen part begins or ends; it goes from here to the caret
    void Choose(uint32_t from, uint32_t to);
    void ChooseAll() { Choose(0, uint32_t(text.size())); }

    void Type(std::string_view typed); // in place of what is chosen
    bool Copy();                       // what is chosen; false: nothing is, or it is a password
    void Cut();
    void Paste();

    void SetText(std::string_view value) override;
    bool Covers(Vec2 own) const override;
    void Created() override;
    void Changed() override;
    void Disabled() override { Leave(); }
    void Update() override;
    void Draw(Mesh& mesh) override;
    Writing AsWritten() override;

protected:
    std::string_view Words() override;

private:
    struct Key;
    struct Part { // a character in the text, and as it is shown
        uint32_t at, shown;
    };
    bool IsEmpty() const { return text.empty() && composed.empty(); }
    std::string Fitting(std::string_view typed, size_t room) const; // without what may not stand here
    void Replace(uint32_t from, uint32_t to, std::string_view with);
    void Enter();
    void Next(int step); // among the fields on the screen
    void Press(std::string_view key);
    void Compose(std::string_view typed, int characters);
    void OnPress(const TouchEvent& touch);
    void OnDrag(const TouchEvent& touch);
    void OnClick(const TouchEvent& touch);
    void FeelLongPress();
    void Point(Vec2 canvas, bool isDragged); // puts the caret there, or chooses up to there

    uint32_t Whole(uint32_t at) const; // where the character with this byte begins
    uint32_t Before(uint32_t at) const;
    uint32_t After(uint32_t at) const;
    void Move(uint32_t to, bool isChoosing);
    void MoveLine(float lines, bool isChoosing);

    uint32_t ToSeen(uint32_t at) const;
    uint32_t FromSeen(uint32_t at) const;
    void Scroll(const Lines& laid, Vec2 place);
    void ShowCaret();
    void ShowKeyboard(Vec2 place, float height);

    uint32_t caret = 0, anchor = 0;
    std::string composed; // by the input method, not typed yet; it stands at the caret
    uint32_t composedCaret = 0, composedAt = 0;
    std::string shown;
    std::vector<Part> parts;
    Vec2 scrolled, keyboardAt;
    double caretSince = 0, tappedAt = -1;
    std::optional<double> pressedSince; // while a finger rests on it
    Vec2 pressedAt;
    Ref<ClipboardBar> bar;
    bool isCaretSeen = false;
};
