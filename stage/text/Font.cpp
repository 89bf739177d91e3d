/*
 * Finds font files by name, shapes words with HarfBuzz and keeps the result in parts of the text
 * size, so that one shaping serves all sizes. First takes the next word off a text and has Shaped
 * work it out once; Shaped hands what the face lacks to the font that Next names. Fonts stay in a
 * static list, so references to them can be kept. Caches and the shaping buffer change even in
 * const methods, without a lock, so one font must not be used from two threads at once.
 */
#include "stage/text/Font.h"
#include "stage/Log.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include <fmt/format.h>
#include <fstream>
#include <hb-ot.h>

static constexpr std::string_view usual = "TivoraRound-Medium";

static FT_Library Library()
{
    static const FT_Library library = [] {
        FT_Library made;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// ---- Words ----

// Digits too: the numbers of a counter must not move each other.
static bool StandsAlone(char32_t c)
{
    if (c < 0x80)
        return !((c | 32) >= 'a' && (c | 32) <= 'z');
    return c == 0xA0 || (c >= 0x2000 && c < 0x2C00) || (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xF900 && c < 0xFB00)
        || (c >= 0xFE30 && c < 0xFE50) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}

// The marks of JoinsBefore start with the bytes 0xCC, 0xCD, 0xE2, 0xE3 or 0xEF. 0xE4 to 0xE9 lead
// U+4000 to U+9FFF, where it has none.
static bool IsJoined(std::string_view rest)
{
    // Nearly all that follows is Chinese or ASCII and needs no closer look.
    return !rest.empty() && uint8_t(rest[0]) >= 0xCC && (uint8_t(rest[0]) < 0xE4 || uint8_t(rest[0]) > 0xE9)
        && JoinsBefore(FirstCharacter(rest).code);
}

Font::Word Font::First(std::string_view text) const
{
    const Character first = FirstCharacter(text);
    uint32_t length = first.length;
    if (!face) {
        static const Shape blank { .font = this, .advance = 0.5f };
        return { &blank, 1, length };
    }
    const bool isAlone = StandsAlone(first.code);
    if (isAlone && !IsJoined(text.substr(length))) {
        const size_t number = first.code >> 8;
        if (number >= single.size())
            single.resize(number + 1);
        if (!single[number])
            single[number] = std::make_unique<Page>();
        // Two steps lead to a slot: U+4E2D is slot 0x2D of page 0x4E. Pages are held by pointer,
        // so shapes handed out stay where they are when the list grows. A slot without a font was
        // not shaped yet.
        Shape& shape = (*single[number])[first.code & 255];
        if (!shape.font) {
            std::vector<Shape> shapes;
            Shaped(text.substr(0, length), shapes);
            shape = shapes.at(0);
        }
        return { &shape, 1, length };
    }
    while (length < text.size()) {
        const Character next = FirstCharacter(text.substr(length));
        // A mark is taken in wherever it follows; another character only when neither it nor the
        // start of the word stands alone.
        if (!JoinsBefore(next.code) && (isAlone || StandsAlone(next.code)))
            break;
        length += next.length;
    }
    const std::string_view word = text.substr(0, length);
    auto known = words.find(word);
    if (known == words.end()) {
        known = words.emplace(word, std::vector<Shape>()).first;
        Shaped(word, known->second);
    }
    return { known->second.data(), uint32_t(known->second.size()), length };
}

void Font::Shaped(std::string_view word, std::vector<Shape>& shapes) const
{
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, word.data(), int(word.size()), 0, int(word.size()));
    hb_buffer_guess_segment_properties(buffer);
    // Left to right whatever the script, so that clusters rise and the next one marks where this
    // one ends.
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(shaper, buffer, nullptr, 0);

    unsigned count;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    const float unit = 1.f / float(face->units_per_EM);
    for (unsigned i = 0; i < count; ++i) {
        const hb_glyph_position_t& place = places[i];
        Shape shape { this, glyphs[i].codepoint, glyphs[i].cluster, float(place.x_advance) * unit,
            float(place.x_offset) * unit, float(place.y_offset) * unit };
        const char32_t code = FirstCharacter(word.substr(shape.at)).code;
        if (const Font* other = shape.glyph ? nullptr : Next(code)) {
            const uint32_t end = i + 1 < count ? glyphs[i + 1].cluster : uint32_t(word.size());
            const size_t first = shapes.size();
            // The other font has its own buffer, so the glyphs read here outlast the call. It
            // counts bytes from the start of the part: its 0 becomes 3 when the part begins at
            // byte 3.
            other->Shaped(word.substr(shape.at, end - shape.at), shapes);
            for (size_t k = first; k < shapes.size(); ++k)
                shapes[k].at += shape.at;
            continue;
        }
        if (shape.glyph == 0) { // What no face has is an empty box; what only steers its neighbours is not seen.
            const bool isSeen = code >= 32 && !JoinsBefore(code);
            shape.font = Find(usual).face ? &Find(usual) : this;
            const FT_Face any = shape.font->face;
            shape.glyph = FT_Get_Char_Index(any, isSeen ? 0x25A1 : ' ');
            FT_Load_Glyph(any, shape.glyph, FT_LOAD_NO_SCALE);
            shape.advance = isSeen ? float(any->glyph->metrics.horiAdvance) / float(any->units_per_EM) : 0;
        }
        if (code >= 0x2018 && code <= 0x201D) { // “ and ’ stand alone in a whole square, too far from what they quote.
            constexpr float gap = 0.07f;
            FT_Load_Glyph(face, shape.glyph, FT_LOAD_NO_SCALE);
            // With 1000 units to the size, a sign 200 wide that starts at 600 moves by 0.07 - 0.6
            // = -0.53 and takes 0.2 + 0.14 = 0.34.
            shape.x = gap - float(face->glyph->metrics.horiBearingX) * unit;
            shape.advance = float(face->glyph->metrics.width) * unit + 2 * gap;
        }
        shapes.push_back(shape);
    }
    // First reads the first shape unasked, so there must be one.
    if (shapes.empty())
        shapes.push_back({ this, FT_Get_Char_Index(face, ' ') });
}

// ---- Faces ----

static std::string FileOf(std::string_view name)
{
    if (Font::file)
        return Font::file(name);
    return fmt::format("content/fonts/{}.ttf", name);
}

const Font& Font::Find(std::string_view name)
{
    static std::vector<std::unique_ptr<Font>> fonts;
    static std::vector<std::pair<std::string, const Font*>> names; // those of other fonts too
    if (name.empty())
        name = usual;
    for (const auto& [known, font] : names)
        if (known == name)
            return *font;

    std::string path = FileOf(name), other;
    // A file that names another font is one line of fewer than 64 bytes without a line break at
    // its end; with one, eof is not reached and the file is opened as a font.
    if (std::ifstream start(path); std::getline(start, other) && start.eof() && other.size() < 64 && other != name) {
        const Font& font = Find(other);
        names.emplace_back(name, &font);
        return font;
    }
    std::unique_ptr<Font> font(new Font(std::string(name)));
    // A missing name is remembered with the usual face, so its error is logged once. The usual
    // face itself is kept even when it cannot be opened, and First then gives blanks half the size
    // wide.
    if (!font->Open(path)) {
        WriteLog(LogKind::Error, fmt::format("there is no font {}", name));
        if (name != usual) {
            names.emplace_back(name, &Find(usual));
            return *names.back().second;
        }
    }
    fonts.push_back(std::move(font));
    names.emplace_back(name, fonts.back().get());
    return *fonts.back();
}

// Where to look for a character that this one lacks: among its rare Chinese ones, then in the usual face.
const Font* Font::Next(char32_t code) const
{
    const std::string others = name + "-Rare";
    const Font* next = nullptr;
    // The file is looked for first, as Find would log an error and give the usual face for a
    // missing one.
    if (code >= 0x3400 && code < 0xA000 && !name.ends_with("-Rare") && std::ifstream(FileOf(others)))
        next = &Find(others);
    else if (!name.starts_with(usual))
        next = &Find(usual);
    return next && next->face ? next : nullptr;
}

const Font& Font::Bold() const
{
    const size_t dash = name.find('-');
    return dash == name.npos ? *this : Find(name.substr(0, dash) + "-Heavy");
}

Font::Font(std::string name)
    : name(std::move(name))
{
}

bool Font::Open(const std::string& path)
{
    blob = hb_blob_create_from_file_or_fail(path.c_str());
    if (!blob)
        return false;
    unsigned length;
    const char* bytes = hb_blob_get_data(blob, &length);
    // FreeType reads from these bytes without copying them, so the blob must stay until the face
    // is closed.
    if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes), FT_Long(length), 0, &face)) {
        face = nullptr;
        return false;
    }
    hb_face_t* shaped = hb_face_create(blob, 0);
    shaper = hb_font_create(shaped);
    hb_face_destroy(shaped);
    buffer = hb_buffer_create();
    // Comes last, because First needs the face, the shaper and the buffer.
    for (const char digit : std::string_view("0123456789"))
        digitWidth = std::max(digitWidth, First({ &digit, 1 }).shapes->advance);
    return true;
}

Font::~Font()
{
    hb_buffer_destroy(buffer);
    hb_font_destroy(shaper);
    if (face)
        FT_Done_Face(face);
    hb_blob_destroy(blob);
}
