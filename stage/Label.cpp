/*
 * Turns a text into textured quads: the style fills in what was not set, the words are laid out as
 * lines of glyphs, and shadow, outline and letters are added to the mesh as layers of the same
 * glyphs. Drawing, PlaceOf and Nearest share Top and Start, so a place found for a byte or a point
 * agrees with what is seen. Two countings meet here: a line's from and to are bytes of the shown
 * text, its first and end are indices of glyphs. Y grows upward, so going down the lines means
 * taking their heights off the top.
 */
#include "stage/Label.h"
#include "stage/Scene.h"
#include "stage/text/GlyphSheet.h"
#include <bit>

COMPONENT(Label, Graphic)

// The middle of a character, of the Chinese ones and of capitals alike, stands this far above the baseline.
static constexpr float middle = 0.36f;
// These fill only the left half of their square: a line in the middle that ends in one would look moved.
static constexpr std::string_view halfSigns[] = { "！", "？", "。", "，" };
static constexpr float halfSignShift = 0.24f;
static constexpr float slant = 0.2f; // of italics

void Label::SetText(std::string_view value)
{
    // The same text again costs no redraw and raises no event. Otherwise the new text is in place
    // before onChange, so a listener can read it.
    if (text == value)
        return;
    text = value;
    Redraw();
    onChange();
}

// Takes from the style what is not given, and what was taken from the last style.
void Label::Resolve()
{
    const TextStyle& now = TextStyle::Find(style);
    const TextStyle& before = resolved.empty() || resolved == style ? now : TextStyle::Find(resolved);
    // A field that equals the old style's value counts as taken from it, even when it was set by
    // hand. Going from a style of size 30 to one of size 40, a size of 30 becomes 40 and a size of
    // 36 stays.
    const auto take = [&]<class T>(T& field, const T& none, T TextStyle::*part) {
        if (field == none || field == before.*part)
            field = now.*part;
    };
    take(font, std::string(), &TextStyle::font);
    take(size, 0.f, &TextStyle::size);
    take(color, unset, &TextStyle::color);
    take(outline, -1.f, &TextStyle::outline);
    take(outlineColor, unset, &TextStyle::outlineColor);
    hasFixedDigits |= now.hasFixedDigits;
    // A proportion, so that it also holds for a label with a size of its own: 45 at size 30 gives
    // 1.5, and a label of size 40 then has lines of 60.
    lineRatio = now.lineHeight / now.size;
    resolved = style;
    face = &Font::Find(font);
}

void Label::Changed()
{
    Resolve();
    Redraw();
    onChange();
}

Writing Label::AsWritten()
{
    if (!face)
        Resolve();
    const float points = size < 2 ? size * object->Area().Height() : size;
    return { face, points, lineHeight ? lineHeight : points * lineRatio, spacing, color, isBold, isItalic, wraps,
        align == Align::Centre, hasTags, hasFixedDigits };
}

std::string_view Label::WordsOf(std::string_view text)
{
    // The view that is returned points into this one string, so it holds only until the next id is
    // looked up. An id without words is shown as it is written.
    static std::string words;
    if (text.size() > 1 && text[0] == '@' && !(words = find(text.substr(1))).empty())
        return words;
    return text;
}

const Lines& Label::Laid() { return Lay(object->Area().Size(), fit); }
// Flow in place of the label's own fit: a text made smaller or cut short for the present box would
// not tell what it needs.
float Label::PreferredHeight() { return Lay({ object->Area().Width(), 0 }, Fit::Flow).height; }

// ---- Drawing ----

void Label::Draw(Mesh& mesh)
{
    const Lines& lines = Laid();
    isOnPixels = std::ranges::none_of(lines.glyphs, &Lines::Glyph::isItalic);
    // From back to front. The shadow is as wide as the outline, so that it has the shape of the
    // outlined text.
    if (shadowAt != Vec2 {})
        Add(mesh, lines, shadowAt, outline, &shadowColor);
    if (outline > 0)
        Add(mesh, lines, {}, outline, &outlineColor);
    Add(mesh, lines, {}, 0, nullptr);
}

float Label::Top(const Lines& laid) const
{
    const Rect& area = object->Area();
    // The upper edge of the first line. A text higher than the area sticks out below for Top,
    // above for Bottom, and equally on both sides for Middle.
    return upright == Upright::Top   ? area.max.y
        : upright == Upright::Bottom ? area.min.y + laid.height
                                     : area.Centre().y + laid.height / 2;
}

float Label::Start(const Lines& laid, const Lines::Line& line) const
{
    const Rect& area = object->Area();
    if (align == Align::Left)
        return area.min.x;
    if (align == Align::Right)
        return area.max.x - line.width;
    const std::string_view shown(laid.shown.data() + line.from, line.to - line.from);
    const bool isMoved = std::ranges::any_of(halfSigns, [&](std::string_view sign) { return shown.ends_with(sign); });
    return area.Centre().x - line.width / 2 + (isMoved ? line.size * halfSignShift : 0);
}

Vec2 Label::PlaceOf(const Lines& laid, uint32_t at, int number) const
{
    const Lines::Line& line = laid.lines[number < 0 ? laid.LineOf(at) : number];
    float top = Top(laid), along = 0;
    for (const Lines::Line* above = laid.lines.data(); above != &line; ++above)
        top -= above->height;
    // Ends at the right edge of the last character before this byte. For a byte at the line's end
    // that is behind its last character, and in an empty line it is the start.
    for (uint32_t i = line.first; i < line.end && laid.glyphs[i].at < at; ++i)
        along = laid.glyphs[i].x + laid.glyphs[i].advance;
    return { Start(laid, line) + along, top - line.height / 2 };
}

uint32_t Label::Nearest(const Lines& laid, Vec2 own) const
{
    const Lines::Line* line = laid.lines.data();
    // A point above the text counts as in the first line, one below it as in the last.
    for (float bottom = Top(laid) - line->height; own.y < bottom && line != &laid.lines.back(); bottom -= line->height)
        ++line;
    const float along = own.x - Start(laid, *line);
    // The left half of a character means the place before it, the right half the place behind it.
    // Past the middle of the last one it is the end of the line.
    for (uint32_t i = line->first; i < line->end; ++i)
        if (along < laid.glyphs[i].x + laid.glyphs[i].advance / 2)
            return laid.glyphs[i].at;
    return line->to;
}

// To whole numbers; as fast as it must be for what changes in every frame.
static float Whole(float value) { return float(int(value + 32768.5f) - 32768); }

// One layer of all characters; `around`: as far as a line of that width reaches. In one colour, or each in its own.
void Label::Add(Mesh& mesh, const Lines& lines, Vec2 shift, float around, const Color* one)
{
    static std::vector<GlyphPicture> pictures; // of each character
    uint64_t pages = 0;                        // on which they stand, a bit for each
    pictures.clear();
    GlyphCut* cut = nullptr;
    for (const Lines::Glyph& glyph : lines.glyphs) {
        // The first glyph has none before it, but then there is no cut yet and the look back is
        // not made. Neighbours of the same font and size share one cut, which spares looking it up
        // again.
        if (!cut || glyph.font != (&glyph)[-1].font || glyph.size != (&glyph)[-1].size)
            cut = &GlyphSheet::Cut(*glyph.font, glyph.size * GlyphSheet::pixelsPerPoint,
                around * lines.scale * GlyphSheet::pixelsPerPoint / 2);
        pictures.push_back(cut->Find(glyph.glyph));
        // A picture without width sets no bit, so no page is used for its sake. A page number must
        // stay below 64 to have a bit.
        pages |= uint64_t(pictures.back().width > 0) << pictures.back().page;
    }
    // Page by page, or a long text would change between them at nearly each character.
    for (; pages; pages &= pages - 1) {
        // The lowest bit that is set, which the loop then clears: 0b1010 gives page 1, then page
        // 3.
        const int page = std::countr_zero(pages);
        mesh.Use(GlyphSheet::Page(page));
        AddPage(mesh, lines, shift, one, pictures, page);
    }
}

void Label::AddPage(Mesh& mesh, const Lines& lines, Vec2 shift, const Color* one,
    const std::vector<GlyphPicture>& pictures, int page) const
{
    const float pixel = GlyphSheet::pixelsPerPoint, point = 1 / pixel;
    constexpr float unit = 1.f / GlyphSheet::pageSize;
    const Color* last = nullptr;
    uint32_t packed = 0;
    float top = Top(lines);
    for (const Lines::Line& line : lines.lines) {
        const float start = Start(lines, line) + shift.x;
        // The middle of the characters comes to the middle of the line: with the top at 100, a
        // height of 50 and a size of 40, the baseline is at 100 - 25 - 14.4 = 60.6.
        const float baseline = top - line.height / 2 - line.size * middle + shift.y;
        top -= line.height;
        for (uint32_t i = line.first; i < line.end; ++i) {
            const Lines::Glyph& glyph = lines.glyphs[i];
            const GlyphPicture& picture = pictures[i];
            if (picture.page != page || picture.width == 0)
                continue;
            if (const Color* color = one ? one : &glyph.color; !last || *color != *last) {
                packed = Pack(*color);
                last = color;
            }
            // Rounded before the picture's own offset in pixels is added, so that each picture
            // begins on a whole pixel.
            const float x = Whole((start + glyph.x + glyph.shift.x) * pixel) + float(picture.left);
            const float y = Whole((baseline + glyph.shift.y) * pixel) + float(picture.top);
            const Vec2 size { float(picture.width), float(picture.height) },
                from { float(picture.x), float(picture.y) };
            mesh.Quad({ Vec2 { x, y - size.y } * point, Vec2 { x + size.x, y } * point },
                { from * unit, (from + size) * unit }, packed);
            // These are the four corners that Quad has just appended. Only the layer of the
            // letters changes its colour downward; shadow and outline keep their single one.
            if (glyph.isItalic || (!one && colorBelow != unset))
                Change(std::span(mesh.points).last(4), glyph, baseline, !one);
        }
    }
}

// Slanted characters, and those whose colour changes from top to bottom
void Label::Change(std::span<Vertex> corners, const Lines::Glyph& glyph, float baseline, bool isColored) const
{
    for (Vertex& corner : corners) {
        const float height = corner.at.y - baseline;
        if (glyph.isItalic)
            corner.at.x += height * slant;
        // At size 50 the share of the upper colour goes from 0 at 7 below the baseline to 1 at 43
        // above it; beyond that it stays as it is.
        if (isColored && colorBelow != unset)
            corner.color =
                Pack(Mix(colorBelow, glyph.color, std::clamp(height / glyph.size + 0.5f - middle, 0.f, 1.f)));
    }
}
