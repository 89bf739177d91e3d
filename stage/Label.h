#pragma once
#include "stage/Event.h"
#include "stage/Graphic.h"
#include "stage/Hook.h"
#include "stage/text/Lines.h"
#include "stage/text/Style.h"

struct GlyphPicture;

enum class Align { Left, Centre, Right };
CHOICES(Align, Left, Centre, Right)
enum class Upright { Top, Middle, Bottom };
CHOICES(Upright, Top, Middle, Bottom)

// A text on the screen:  Label text="Next game" style=button
class Label : public Graphic {
public:
    FIELDS(text, style, font, size, lineHeight, spacing, align, upright, wraps, fit, hasTags, hasFixedDigits, isBold,
        isItalic, outline, outlineColor, shadowAt, shadowColor, colorBelow)
    METHODS(SetText, Shown, PreferredWidth, PreferredHeight, onChange, LineCount)

    // What is written; "@30000300672" stands for the words of that id.
    std::string text;

    // A way of writing from the design. What is not given below, and the colour, are as it says.
    StyleName style = "body";
    std::string font;
    float size = 0;       // below 2: a part of the object's height, as on the cells of a board
    float lineHeight = 0; // 0: as the style's, in proportion to the size
    float spacing = 0;    // between characters

    Align align = Align::Centre;
    Upright upright = Upright::Middle;
    bool wraps = true;
    Fit fit = Fit::Flow;         // when the box is too small: go on over its edge, end in "…", or become smaller
    bool hasTags = true;         // <color=#F74C30>, <size=36>, <b> and <i> are followed, not shown.
    bool hasFixedDigits = false; // for a number that changes: all digits take the same room
    bool isBold = false, isItalic = false;

    float outline = -1; // the width of the line that is drawn behind the characters; half of it is seen
    Color outlineColor = unset;
    Vec2 shadowAt; // how far it is moved; (0, 0): there is none
    Color shadowColor { 0, 0, 0, 0.25f };
    Color colorBelow = unset; // at the lower edge of each line, where the colour changes from top to bottom

    Label()
    {
        color = unset;
        isOnPixels = true;
    }

    virtual void SetText(std::string_view value);
    const std::string& Text() const { return text; }
    std::string Shown() { return Laid().shown; } // without tags, and with the words of an id
    Event<> onChange;                            // The text is another one.

    // What it would need, known at once: the width without any line broken, the height at its width of now.
    float PreferredWidth() { return Lay({}, Fit::Flow).width; }
    float PreferredHeight();
    int LineCount() { return int(Laid().lines.size()); }
    // The lines and where each character stands, as they are drawn. Good until another text is laid out.
    const Lines& Laid();
    // To lay out another text in the same way: Lines::Lay(shorter + "...", label->AsWritten(), box)
    virtual Writing AsWritten();

    void Created() override { Resolve(); }
    void Changed() override;
    void Draw(Mesh& mesh) override;

    // The words of a text id, or nothing when there is none of it. The text table stands behind it.
    static inline Hook<std::string(std::string_view id)> find;

protected:
    virtual std::string_view Words() { return WordsOf(text); } // that are laid out
    static std::string_view WordsOf(std::string_view text);    // of an id, or the text itself

    // Where the character at this byte of the shown text begins, in the middle of its line; and the other way round
    Vec2 PlaceOf(const Lines& laid, uint32_t at, int line = -1) const; // −1: the one in which it stands
    uint32_t Nearest(const Lines& laid, Vec2 own) const;

private:
    static constexpr Color unset { 0, 0, 0, 0 };
    const Lines& Lay(Vec2 box, Fit how) { return Lines::Lay(Words(), AsWritten(), box, how); }
    float Top(const Lines& laid) const;
    float Start(const Lines& laid, const Lines::Line& line) const;
    void Resolve();
    void Add(Mesh& mesh, const Lines& lines, Vec2 shift, float around, const Color* one);
    void AddPage(Mesh& mesh, const Lines& lines, Vec2 shift, const Color* one,
        const std::vector<GlyphPicture>& pictures, int page) const;
    void Change(std::span<Vertex> corners, const Lines::Glyph& glyph, float baseline, bool isColored) const;

    const Font* face = nullptr; // none: what the style says was not taken over yet
    StyleName resolved;         // the style that was taken over last
    float lineRatio = 1;
};
