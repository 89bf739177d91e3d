#include "stage/text/Lines.h"
#include <charconv>
#include <linebreak.h>
#include <optional>

static constexpr float smallest = 0.4f; // A text is not shrunk further.

// ---- Tags ----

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
static constexpr NamedColor namedColors[] = { { "black", 0x000000 }, { "blue", 0x0000FF }, { "brown", 0xA52A2A },
    { "cyan", 0x00FFFF }, { "gray", 0x808080 }, { "green", 0x008000 }, { "grey", 0x808080 }, { "lime", 0x00FF00 },
    { "magenta", 0xFF00FF }, { "orange", 0xFFA500 }, { "purple", 0x800080 }, { "red", 0xFF0000 }, { "white", 0xFFFFFF },
    { "yellow", 0xFFFF00 } };

static std::optional<Color> ColorOf(std::string_view text)
{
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

    Look next = look;
    if (name == "color") {
        const std::optional<Color> color = ColorOf(value);
        if (!color)
            return false;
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
        along = 0;
        Look look { writing.font ? writing.font : &Font::Find(""), writing.size, writing.color, writing.isItalic };
        if (writing.isBold)
            look.font = &look.font->Bold();

        std::vector<std::pair<std::string, Look>> open;
        size_t from = 0; // What stands before it was added.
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
        lineHeight = writing.lineHeight / writing.size;
        if ((limit <= 0 || along - writing.spacing <= limit) && shown.find('\n') == shown.npos) {
            End(0, uint32_t(glyphs.size()), writing);
            return;
        }
        static std::vector<char> breaks;
        breaks.resize(shown.size());
        set_linebreaks_utf8(reinterpret_cast<const utf8_t*>(shown.data()), shown.size(), "zh", breaks.data());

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
            if (limit > 0 && i > first && !IsBlank(glyph)
                && glyph.x + glyph.advance - glyphs[first].x > limit + 0.01f) {
                if (best == first) { // One long word: it breaks where the line ends.
                    for (best = i; best > first + 1 && glyphs[best - 1].at == glyph.at;)
                        --best;
                }
                End(first, best, writing);
                first = i = best;
            }
        }
        End(first, uint32_t(glyphs.size()), writing);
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

    void Shrink(const Writing& writing, Vec2 box)
    {
        const auto fits = [&] {
            return (box.x <= 0 || width * scale <= box.x + 0.1f) && (box.y <= 0 || height * scale <= box.y + 0.1f);
        };
        while (!fits() && scale > smallest) {
            if (!writing.wraps) {
                scale = std::min(box.x > 0 ? box.x / width : 1, box.y > 0 ? box.y / height : 1);
                scale = std::clamp(scale, smallest, 1.f);
                break;
            }
            scale = std::max(scale - 0.04f, smallest);
            Break(writing, box.x / scale);
            Measure();
        }
        if (scale == 1)
            return;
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

    bool IsBlank(const Glyph& glyph) const { return shown[glyph.at] == ' ' || uint8_t(shown[glyph.at]) < 32; }

    void End(uint32_t first, uint32_t end, const Writing& writing)
    {
        Line line { .first = first, .end = end, .size = writing.size };
        line.from = first < glyphs.size() ? glyphs[first].at : uint32_t(shown.size());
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
        while (end > line.first
            && (IsBlank(glyphs[end - 1]) || end == glyphs.size() || (limit > 0 && right() + wide - start > limit)))
            --end;
        const float x = right() + (end > line.first ? writing.spacing : 0);
        glyphs[end] = { dots.shapes->font, dots.shapes->glyph, glyphs[end].at, x, wide, {}, model.size, model.color,
            model.isItalic };
        line.to = glyphs[end].at;
        line.end = end + 1;
        line.width = x + wide - start;
        isCut = true;
    }

    float along = 0;
    float lineHeight = 1; // for a size of 1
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
    if (fit == Fit::Shrink)
        layer.Shrink(writing, box);
    else if (fit == Fit::Cut)
        layer.Cut(writing, box);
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
