/*
 * Lays out text: tags turn into looks, characters into placed glyphs, and these into lines that
 * fit a box. Lay drives one static Layer through the steps and returns it, so a result holds only
 * until the next call. Write sets the glyphs in one endless row, and lines are index ranges into
 * it; Break, Shrink, Balance and Cut measure by this row at full size. Resize then applies the
 * scale and Settle moves each line to its own start, so these two come last.
 */
#include "stage/text/Lines.h"
#include <array>
#include <charconv>
#include <linebreak.h>
#include <optional>

static constexpr float smallest = 0.4f; // A text is not shrunk further.

// ---- Tags ----

namespace {
struct Look { // of the characters from here on
    const Font* font;
    float size;
    Color color;
    bool isItalic;
};

struct NamedColor {
    std::string_view name;
    uint32_t rgb;
};
}
static constexpr NamedColor namedColors[] = { { "black", 0x000000 }, { "blue", 0x0000FF }, { "brown", 0xA52A2A },
    { "cyan", 0x00FFFF }, { "gray", 0x808080 }, { "green", 0x008000 }, { "grey", 0x808080 }, { "lime", 0x00FF00 },
    { "magenta", 0xFF00FF }, { "orange", 0xFFA500 }, { "purple", 0x800080 }, { "red", 0xFF0000 }, { "white", 0xFFFFFF },
    { "yellow", 0xFFFF00 } };

std::optional<Color> ColorOf(std::string_view text)
{
    // Names must match exactly, in small letters. Orange, 0xFFA500, gives 1, 165 / 255 = 0.65 and
    // 0.
    for (const auto& [name, rgb] : namedColors)
        if (name == text)
            return Color(float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255);
    Color color;
    return Parse(Value<Color>::type, &color, text) ? std::optional(color) : std::nullopt;
}

// Follows one tag, without its angles. False: it is none, and is shown as it stands.
static bool Follow(std::string_view tag, Look& look, std::vector<std::pair<std::string, Look>>& open)
{
    if (tag.starts_with('/')) {
        // Only the tag opened last can be closed, by the name before its “=”; the look from before
        // it comes back whole.
        if (open.empty() || open.back().first != tag.substr(1))
            return false;
        look = open.back().second;
        open.pop_back();
        return true;
    }
    const size_t equals = tag.find('=');
    const std::string_view name = tag.substr(0, equals);
    std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
    if (value.size() > 1 && value.front() == '"' && value.back() == '"')
        value = value.substr(1, value.size() - 2);

    // Changes go to a copy, so a tag that fails halfway leaves the look and the open tags
    // untouched.
    Look next = look;
    if (name == "color") {
        const std::optional<Color> color = ColorOf(value);
        if (!color)
            return false;
        // Opacity multiplies: a tag with 0.5 in a text with 0.5 gives 0.25, so faded text stays
        // faded.
        next.color = { color->r, color->g, color->b, color->a * look.color.a };
    } else if (name == "size") {
        const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), next.size);
        if (error != std::errc() || end != value.data() + value.size() || next.size <= 0)
            return false;
    } else if (tag == "b") {
        next.font = &look.font->Bold();
    } else if (tag == "i") {
        next.isItalic = true;
    } else {
        return false;
    }
    open.emplace_back(name, look);
    look = next;
    return true;
}

// ---- Laying ----

namespace {
class Layer : public Lines { // writes what others read
public:
    void Write(std::string_view text, const Writing& writing)
    {
        shown.clear();
        glyphs.clear();
        breaks.clear();
        along = 0;
        Look look { writing.font ? writing.font : &Font::Find(""), writing.size, writing.color, writing.isItalic };
        if (writing.isBold)
            look.font = &look.font->Bold();

        std::vector<std::pair<std::string, Look>> open;
        size_t from = 0; // What stands before it was added.
        // Each tag that is followed ends the piece before it, which still gets the old look. A “<”
        // that is no tag stays inside the running piece, because the start of that piece does not
        // move.
        for (size_t at = writing.hasTags ? text.find('<') : text.npos; at != text.npos; at = text.find('<', at + 1)) {
            const size_t close = text.find('>', at);
            Look after = look;
            if (close == text.npos || !Follow(text.substr(at + 1, close - at - 1), after, open))
                continue; // A mere "<"
            Add(text.substr(from, at - from), look, writing);
            look = after;
            at = close;
            from = close + 1;
        }
        Add(text.substr(from), look, writing);
    }

    void Break(const Writing& writing, float limit)
    {
        lines.clear();
        splitsWord = false;
        lineHeight = writing.lineHeight / writing.size;
        // The row ends in spacing that nobody sees, so it is taken off. A single line needs no
        // language rules, and breaks stays empty.
        if ((limit <= 0 || along - writing.spacing <= limit) && shown.find('\n') == shown.npos) {
            End(0, uint32_t(glyphs.size()), writing);
            return;
        }
        // Asked once for a text, as Shrink comes back here with other limits. Each character has
        // its answer at its last byte, so the byte before a glyph tells whether a line may start
        // with it.
        if (breaks.empty()) {
            breaks.resize(shown.size());
            set_linebreaks_utf8(reinterpret_cast<const utf8_t*>(shown.data()), shown.size(), "zh", breaks.data());
        }

        uint32_t first = 0, best = 0; // of the line; where it may break
        for (uint32_t i = 0; i < glyphs.size(); ++i) {
            const Glyph& glyph = glyphs[i];
            if (i > first && glyph.at != glyphs[i - 1].at) {
                if (breaks[glyph.at - 1] == LINEBREAK_MUSTBREAK) {
                    End(first, i, writing);
                    first = best = i;
                } else if (breaks[glyph.at - 1] == LINEBREAK_ALLOWBREAK) {
                    best = i;
                }
            }
            // Blanks may hang over the end, and the first glyph of a line is taken however wide it
            // is.
            if (limit > 0 && i > first && !IsBlank(glyph)
                && glyph.x + glyph.advance - glyphs[first].x > limit + 0.01f) {
                if (best == first) { // One long word: it breaks where the line ends.
                    splitsWord = true;
                    // Goes back to the start of the character but leaves one glyph in the line, or
                    // the loop would never move on.
                    for (best = i; best > first + 1 && glyphs[best - 1].at == glyph.at;)
                        --best;
                }
                // With glyphs 10 wide, no chance to break and a limit of 35, glyph 3 ends at 40:
                // the line takes 0 to 2 and the next one starts at 3.
                End(first, best, writing);
                first = i = best;
            }
        }
        End(first, uint32_t(glyphs.size()), writing);
        // No glyph follows a last line break, so its empty line is added here: “a” and a break
        // make two lines.
        if (shown.ends_with('\n'))
            End(uint32_t(glyphs.size()), uint32_t(glyphs.size()), writing);
    }

    void Measure()
    {
        width = height = 0;
        for (const Line& line : lines) {
            width = std::max(width, line.width);
            height += line.height;
        }
    }

    // How much smaller it must be to fit, and its lines then
    void Shrink(const Writing& writing, Vec2 box)
    {
        const auto fits = [&] {
            return (box.x <= 0 || width * scale <= box.x + 0.1f) && (box.y <= 0 || height * scale <= box.y + 0.1f);
        };
        while (!fits() && scale > smallest) {
            if (!writing.wraps) {
                // Without wrapping the breaks do not move, so the ratio can be worked out at once:
                // 160 into 100 gives 0.625.
                scale = std::min(box.x > 0 ? box.x / width : 1, box.y > 0 ? box.y / height : 1);
                scale = std::clamp(scale, smallest, 1.f);
                return;
            }
            // Smaller text in the same box is full-size text in a wider one: a box of 200 at 0.8
            // breaks at 250. New breaks change the height in jumps, so it goes on in small steps
            // until the text fits or is at its smallest.
            scale = std::max(scale - 0.04f, smallest);
            Break(writing, box.x / scale);
            Measure();
        }
    }

    // As many lines as now, but as even as possible, and rather ending where a sentence or a phrase does.
    void Balance(const Writing& writing, float limit)
    {
        constexpr size_t most = 4; // A longer text is read as a block.
        const size_t count = lines.size();
        // A split word has no allowed break to choose there, and text with its own line breaks
        // keeps them.
        if (count < 2 || count > most || splitsWord || shown.find('\n') != shown.npos)
            return;

        struct Place { // where a line may end
            uint32_t glyph;
            float right;                         // of what is seen before it
            float end;                           // what it costs to end a line here
            std::array<float, most + 1> cost {}; // of the best way to have so many lines until here, and its last line
            std::array<size_t, most + 1> from {};
        };
        std::vector<Place> places { { 0, 0, 0 } };
        float right = 0;
        for (uint32_t i = 0; i <= glyphs.size(); ++i) {
            if (i == glyphs.size()
                || (i > 0 && glyphs[i].at != glyphs[i - 1].at && breaks[glyphs[i].at - 1] == LINEBREAK_ALLOWBREAK))
                places.push_back({ i, right, i == glyphs.size() ? 0 : CostOfEnd(i) });
            if (i < glyphs.size() && !IsBlank(glyphs[i]))
                right = glyphs[i].x + glyphs[i].advance;
        }
        const float even = right / float(count);
        // Finds the cheapest way to each place from the ways to the places before it, for each
        // number of lines. With 20 characters in two lines, an even split between plain words
        // costs 48, while 7 and 13 around a comma cost 9 + 9 + 8 = 26 and win.
        for (size_t to = 1; to < places.size(); ++to) {
            places[to].cost.fill(1e9f);
            for (size_t from = to; from-- > 0;) {
                const float wide = places[to].right - (from ? glyphs[places[from].glyph].x : 0);
                // Going further back only widens the line, so the first start that makes it too
                // wide ends the search.
                if (wide > limit + 0.01f)
                    break;
                const float off = (wide - even) / writing.size;
                const float cost = off * off + places[to].end;
                for (size_t line = 1; line <= count; ++line)
                    if ((from == 0) == (line == 1) && places[from].cost[line - 1] + cost < places[to].cost[line]) {
                        places[to].cost[line] = places[from].cost[line - 1] + cost;
                        places[to].from[line] = from;
                    }
            }
        }
        std::array<uint32_t, most + 1> ends {};
        for (size_t line = count, at = places.size() - 1; line > 0; at = places[at].from[line--])
            ends[line] = places[at].glyph;
        lines.clear();
        for (size_t line = 1; line <= count; ++line)
            End(ends[line - 1], ends[line], writing);
    }

    void Resize()
    {
        for (Glyph& glyph : glyphs)
            glyph.x *= scale, glyph.advance *= scale, glyph.shift = glyph.shift * scale, glyph.size *= scale;
        for (Line& line : lines)
            line.width *= scale, line.height *= scale, line.size *= scale;
        width *= scale, height *= scale;
    }

    // Keeps the lines that have room; the last one, and each that is too wide, ends in "…".
    void Cut(const Writing& writing, Vec2 box)
    {
        size_t room = 0;
        // Half a unit makes up for rounding. A height of 50 with lines of 20 leaves 50.5, 30.5 and
        // 10.5, so two lines have room; one is kept however small the box.
        for (float left = box.y + 0.5f; room < lines.size() && (box.y <= 0 || left >= lines[room].height); ++room)
            left -= lines[room].height;
        room = std::max<size_t>(room, 1);
        const bool isLong = lines.size() > room;
        lines.resize(std::min(lines.size(), room));
        for (Line& line : lines)
            if ((isLong && &line == &lines.back()) || (box.x > 0 && line.width > box.x + 0.5f))
                AddDots(line, writing, box.x);
        glyphs.resize(lines.back().end); // Nobody draws the others.
        Measure();
    }

    // Until now characters stood one after another, as if there were one line.
    void Settle()
    {
        for (const Line& line : lines)
            if (const float start = line.first < line.end ? glyphs[line.first].x : 0; start != 0)
                for (uint32_t i = line.first; i < line.end; ++i)
                    glyphs[i].x -= start;
    }

private:
    void Add(std::string_view text, const Look& look, const Writing& writing)
    {
        uint32_t at = uint32_t(shown.size());
        shown += text;
        while (!text.empty()) {
            const Font::Word word = look.font->First(text);
            const bool isBreak = text[0] == '\n' || text[0] == '\r';
            const bool isFixed = writing.hasFixedDigits && text[0] >= '0' && text[0] <= '9';
            for (uint32_t i = 0; i < word.count; ++i) {
                const Shape& shape = word.shapes[i];
                Glyph& glyph = glyphs.emplace_back(
                    Glyph { shape.font, shape.glyph, at + shape.at, along, shape.advance * look.size,
                        Vec2 { shape.x, shape.y } * look.size, look.size, look.color, look.isItalic });
                if (isBreak) {
                    glyph.advance = 0;
                } else if (isFixed) {
                    // A digit 8 wide in a room of 12 moves right by 2 and takes all 12, so a
                    // counter keeps its width.
                    const float room = look.font->DigitWidth() * look.size;
                    glyph.shift.x += (room - glyph.advance) / 2;
                    glyph.advance = room;
                }
                along += glyph.advance + (glyph.advance > 0 ? writing.spacing : 0);
            }
            at += word.length;
            text.remove_prefix(word.length);
        }
    }

    // Of a line before this character, as the square of how many characters it might rather be too short
    float CostOfEnd(uint32_t glyph) const
    {
        // As squares, 8, 48 and 144 equal a line nearly 3, nearly 7 and 12 characters off the even
        // width; the end of a sentence costs nothing.
        constexpr float phrase = 8, word = 48, title = 144;
        constexpr std::pair<std::string_view, float> signs[] = { { "。", 0 }, { "！", 0 }, { "？", 0 }, { "…", 0 },
            { "”", 0 }, { ". ", 0 }, { "! ", 0 }, { "? ", 0 }, { "，", phrase }, { "；", phrase }, { "：", phrase },
            { "、", phrase }, { ", ", phrase }, { "》", phrase } };
        const std::string_view before(shown.data(), glyphs[glyph].at);
        for (const auto& [sign, cost] : signs)
            if (before.ends_with(sign))
                return cost;
        if (shown.substr(before.size()).starts_with("《"))
            return phrase;
        const size_t opened = before.rfind("《"), closed = before.rfind("》");
        const bool isInTitle = opened != before.npos && (closed == before.npos || closed < opened);
        return isInTitle ? title : word;
    }

    bool IsBlank(const Glyph& glyph) const { return shown[glyph.at] == ' ' || uint8_t(shown[glyph.at]) < 32; }

    void End(uint32_t first, uint32_t end, const Writing& writing)
    {
        Line line { .first = first, .end = end, .size = writing.size };
        line.from = first < glyphs.size() ? glyphs[first].at : uint32_t(shown.size());
        // Blanks at the end count neither for the width nor for line.to, yet belong to the line,
        // so the next one starts after them.
        uint32_t last = end;
        while (last > first && IsBlank(glyphs[last - 1]))
            --last;
        line.to = last == first ? line.from : last < glyphs.size() ? glyphs[last].at : uint32_t(shown.size());
        if (last > first) {
            line.size = 0;
            for (uint32_t i = first; i < last; ++i)
                line.size = std::max(line.size, glyphs[i].size);
            line.width = glyphs[last - 1].x + glyphs[last - 1].advance - glyphs[first].x;
        }
        line.height = lineHeight * std::max(line.size, writing.size);
        lines.push_back(line);
    }

    void AddDots(Line& line, const Writing& writing, float limit)
    {
        if (line.first == glyphs.size())
            return;
        const Glyph model = glyphs[line.first];
        const Font::Word dots = model.font->First("…");
        const float wide = dots.shapes->advance * model.size, start = model.x;
        uint32_t end = line.end;
        const auto right = [&] { return end > line.first ? glyphs[end - 1].x + glyphs[end - 1].advance : start; };
        // Makes room from the end: blanks go, then whatever keeps the dots from fitting. The end
        // of all glyphs is refused as well, since the dots take over an existing slot.
        while (end > line.first
            && (IsBlank(glyphs[end - 1]) || end == glyphs.size() || (limit > 0 && right() + wide - start > limit)))
            --end;
        const float x = right() + (end > line.first ? writing.spacing : 0);
        // In the last line kept this may be the first glyph of a line that was dropped; in a line
        // that is too wide it is one of its own.
        glyphs[end] = { dots.shapes->font, dots.shapes->glyph, glyphs[end].at, x, wide, {}, model.size, model.color,
            model.isItalic };
        line.to = glyphs[end].at;
        line.end = end + 1;
        line.width = x + wide - start;
        isCut = true;
    }

    float along = 0;          // of all characters in one line
    float lineHeight = 1;     // for a size of 1
    std::vector<char> breaks; // what the language allows after each byte; empty: not asked yet
    bool splitsWord = false;
};
}

const Lines& Lines::Lay(std::string_view text, const Writing& writing, Vec2 box, Fit fit)
{
    static Layer layer;
    layer.scale = 1;
    layer.isCut = false;
    layer.Write(text, writing);
    layer.Break(writing, writing.wraps ? box.x : 0);
    layer.Measure();
    if (fit == Fit::Cut)
        layer.Cut(writing, box);
    if (fit == Fit::Shrink)
        layer.Shrink(writing, box);
    if (writing.isBalanced && writing.wraps && !layer.isCut && layer.lines.size() > 1) {
        layer.Balance(writing, box.x / layer.scale);
        layer.Measure();
    }
    if (layer.scale != 1)
        layer.Resize();
    layer.Settle();
    return layer;
}

int Lines::LineOf(uint32_t at) const
{
    int line = 0;
    while (line + 1 < int(lines.size()) && lines[size_t(line) + 1].from <= at)
        ++line;
    return line;
}
