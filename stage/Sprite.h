#pragma once
#include "stage/Fields.h"
#include "stage/Sheet.h"
#include "stage/Texture.h"
#include <memory>

// A part of an area, with what is seen of the texture there
struct Piece {
    Rect at, uv;
    Vec2 UvAt(Vec2 point) const;
};

// A picture of a sheet, known by its name; or a texture of its own.
class Sprite {
public:
    Sprite() = default; // none
    // "Common/Icon/icon-home": its sheet is loaded when it is not there yet. What is missing is told in the log once.
    explicit Sprite(std::string_view name);
    static Sprite Of(
        std::unique_ptr<Texture> texture, std::string name = {}); // which goes with the last one showing it

    Sprite Part(int x, int y, int width, int height) const; // in its own pixels, from the upper left corner

    explicit operator bool() const { return data != nullptr; }
    bool operator==(const Sprite&) const = default;
    const std::string& Name() const;
    Vec2 Size() const; // its own, in points, the margin for a shadow left out; 0 when it is missing

    // Its pixels in its own size, to ask how much is there at a place; none when it is missing or gone.
    std::optional<Pixels> Read() const;

    // For those who draw: what is seen of which texture. No texture: it is missing, or its sheet was unloaded.
    const SheetPicture& Picture() const;
    Ref<Texture> Page() const;
    Piece Over(const Rect& area) const; // where its pixels lie when it covers that, the margin around it
    Sprite Fit(Vec2 size) const;        // the small copy of a background, where that serves for so large an area
    bool IsMissing() const;

private:
    friend class Album;
    struct Data;
    std::shared_ptr<Data> data; // shared: pictures, themes and lists of frames hand it on
};

template <> struct Value<Sprite> {
    static bool Parse(void* to, std::string_view text);
    static std::string Print(const void* from);
    static constexpr Type type {
        .kind = Type::Named, .wants = "the name of a picture", .copy = CopyValue<Sprite>, .parse = Parse, .print = Print
    };
};

// A sheet in use. When it goes, sprites of it that someone still has draw nothing until it is loaded again.
class Album final : public Thing {
public:
    Album(std::string name, Sheet sheet);
    ~Album() override;

    // Shared by all who ask while anyone holds it; none, with a line in the log, when there is no such sheet.
    static std::shared_ptr<Album> Load(std::string_view name);

    // Takes over what was packed anew while the app runs: what is on the screen changes with it.
    static void Refresh();
    // Large pages that were not in the last so many drawings are unpacked again when they are next needed.
    static void ForgetUnseen(uint32_t drawings);

    const std::string& Name() const { return name; }
    Sprite Find(std::string_view picture) const; // none when it is not there
    std::vector<Sprite> All() const;             // in the order of their names

private:
    friend class Sprite;
    Texture* Page(int index);
    void Take(Sheet packed);

    std::string name;
    Sheet sheet;
    std::vector<std::unique_ptr<Texture>> pages; // unpacked when first drawn
    std::vector<Sprite> sprites;                 // as the sheet's pictures
};
