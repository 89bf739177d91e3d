#pragma once
#include "stage/Hook.h"
#include "stage/text/Characters.h"
#include <array>
#include <functional>
#include <memory>
#include <unordered_map>

struct FT_FaceRec_;
struct hb_font_t;
struct hb_blob_t;
struct hb_buffer_t;

class Font;

// A character, or a part of one, as it stands in its word. All measures are parts of the text's size.
struct Shape {
    const Font* font = nullptr; // another one than asked for where that lacks the character
    uint32_t glyph = 0;
    uint32_t at = 0; // its first byte in the word
    float advance = 0, x = 0, y = 0;
};

// A face in which text is written. Its file is mapped when it is first used; what was shaped once is kept, for all
// sizes.
class Font {
public:
    static const Font& Find(std::string_view name); // with a line in the log, and the usual face, when there is none
    const Font& Bold() const;                       // the heavy face of its family

    const std::string& Name() const { return name; }
    FT_FaceRec_* Face() const { return face; } // to draw from

    // The word at the start of a text: a letter with all that it joins, or one Chinese character, digit or sign, which
    // stand alone. Its bytes are counted in `length`.
    struct Word {
        const Shape* shapes;
        uint32_t count, length;
    };
    Word First(std::string_view text) const;

    float DigitWidth() const { return digitWidth; } // of the widest one

    // How the file of a font is found by its name; one that only holds another font's name stands for that. The app
    // puts its bundles behind it; without that, the fonts of the project's own folder are used.
    static inline Hook<std::string(std::string_view name)> file;

    ~Font();

private:
    explicit Font(std::string name);
    bool Open(const std::string& path);
    void Shaped(std::string_view word, std::vector<Shape>& shapes) const;
    const Font* Next(char32_t code) const;

    std::string name;
    hb_blob_t* blob = nullptr; // the mapped file
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = nullptr;
    FT_FaceRec_* face = nullptr;
    float digitWidth = 0;

    using Page = std::array<Shape, 256>; // Characters that stand alone, by their number
    mutable std::vector<std::unique_ptr<Page>> single;
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    mutable std::unordered_map<std::string, std::vector<Shape>, Hash, std::equal_to<>> words;
};
