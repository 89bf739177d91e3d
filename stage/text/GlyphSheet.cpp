#include "stage/text/GlyphSheet.h"
#include "stage/Label.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Texture.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include <cstring>
#include <memory>

static constexpr size_t mostPages = 12, mostCuts = 250; // more only gather where sizes change all the time

namespace {
struct Page { // filled row by row
    std::unique_ptr<Texture> texture;
    int x = 0, y = 0, height = 0; // the next free place, and the height of its row
};
struct AllPages {
    std::vector<Page> pages;
    std::vector<std::unique_ptr<GlyphCut>> cuts;
};
}
static PerRun<AllPages> sheet;

GlyphCut& GlyphSheet::Cut(const Font& font, float pixels, float outline)
{
    const int size = int(std::lround(pixels * 64)), wide = int(std::lround(outline * 64));
    for (const auto& cut : sheet->cuts)
        if (cut->font == &font && cut->size == size && cut->outline == wide)
            return *cut;
    GlyphCut& cut = *sheet->cuts.emplace_back(new GlyphCut);
    cut.font = &font;
    cut.size = size;
    cut.outline = wide;
    return cut;
}

Ref<Texture> GlyphSheet::Page(int number) { return sheet->pages.at(number).texture.get(); }

void GlyphSheet::Tidy()
{
    const float width = Screen::Size().x, now = width > 0 ? width / Scene::CanvasSize().x : 1;
    const bool isResized = now != pixelsPerPoint;
    if (!isResized && sheet->pages.size() <= mostPages && sheet->cuts.size() <= mostCuts)
        return;
    pixelsPerPoint = now;
    *sheet = {};
    for (const Ref<Graphic>& graphic : Scene::Root()->FindAllBelow<Graphic>(Object::WithHidden))
        if (isResized || graphic->Info().Is(infoOf<Label>))
            graphic->Redraw();
}

// Finds room for a picture with an empty pixel around it.
static GlyphPicture Place(int width, int height)
{
    width += 2, height += 2;
    Page* page = sheet->pages.empty() ? nullptr : &sheet->pages.back();
    if (page && page->x + width > GlyphSheet::pageSize) {
        page->x = 0;
        page->y += page->height;
        page->height = 0;
    }
    if (!page || page->y + height > GlyphSheet::pageSize) {
        page = &sheet->pages.emplace_back();
        page->texture.reset(new Texture(GlyphSheet::pageSize, GlyphSheet::pageSize, Texture::Kind::Alpha));
    }
    const GlyphPicture place { uint16_t(sheet->pages.size() - 1), uint16_t(page->x + 1), uint16_t(page->y + 1),
        uint16_t(width - 2), uint16_t(height - 2), 0, 0 };
    page->x += width;
    page->height = std::max(page->height, height);
    return place;
}

namespace {
struct Coverage { // how much of each pixel is drawn, the upper row first
    int width = 0, height = 0, left = 0, top = 0;
    std::vector<uint8_t> pixels;
};
}

static Coverage Draw(FT_Face face, uint32_t glyph, int size)
{
    if (!face || FT_Set_Char_Size(face, 0, size, 72, 72) || FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING))
        return {};
    // Latin letters are made of strokes that lie over each other, which would show where their edges meet. Chinese
    // ones, a whole square wide, are not, and are drawn four times as fast without this.
    if (face->glyph->linearHoriAdvance < size * 1020)
        face->glyph->outline.flags |= FT_OUTLINE_OVERLAP;
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL))
        return {};
    const FT_Bitmap& drawn = face->glyph->bitmap;
    Coverage coverage { int(drawn.width), int(drawn.rows), face->glyph->bitmap_left, face->glyph->bitmap_top, {} };
    for (int y = 0; y < coverage.height; ++y)
        coverage.pixels.insert(
            coverage.pixels.end(), drawn.buffer + y * drawn.pitch, drawn.buffer + y * drawn.pitch + coverage.width);
    return coverage;
}

// As a round brush of this radius leaves it that follows the character: five times as fast as to work out the path.
static Coverage Widen(const Coverage& from, float radius)
{
    using Block = uint8_t __attribute__((vector_size(16)));
    const int reach = int(std::ceil(radius)), row = from.width + 4 * reach + int(sizeof(Block));
    std::vector<uint8_t> field(size_t(row) * size_t(from.height + 4 * reach + 1)); // with room for the brush around it
    for (int y = 0; y < from.height; ++y)
        std::copy_n(&from.pixels[y * from.width], from.width, &field[(y + 2 * reach) * row + 2 * reach]);

    std::vector<std::pair<int, int>> brush; // the way to each of its pixels, and how much of it is covered, of 256
    for (int y = -reach; y <= reach; ++y)
        for (int x = -reach; x <= reach; ++x)
            if (const float part = radius + 0.5f - std::hypot(float(x), float(y)); part > 0)
                brush.emplace_back(y * row + x, int(std::min(part, 1.f) * 256));

    Coverage wide { from.width + 2 * reach, from.height + 2 * reach, from.left - reach, from.top + reach, {} };
    wide.pixels.resize(size_t(wide.width * wide.height));
    for (int y = 0; y < wide.height; ++y)
        for (int x = 0; x < wide.width; x += int(sizeof(Block))) {
            const uint8_t* middle = &field[(y + reach) * row + x + reach];
            Block most {}, here;
            for (const auto& [way, part] : brush) {
                std::memcpy(&here, middle + way, sizeof here);
                if (part < 256)
                    for (size_t i = 0; i < sizeof here; ++i)
                        here[i] = uint8_t(here[i] * part >> 8);
                most = here > most ? here : most;
            }
            std::memcpy(&wide.pixels[y * wide.width + x], &most, std::min(sizeof most, size_t(wide.width - x)));
        }
    return wide;
}

void GlyphCut::Add(uint32_t glyph)
{
    Coverage drawn = Draw(font->Face(), glyph, size);
    if (outline && drawn.width)
        drawn = Widen(drawn, float(outline) / 64);
    GlyphPicture picture {};
    if (drawn.width && drawn.height && std::max(drawn.width, drawn.height) + 2 <= GlyphSheet::pageSize) {
        picture = Place(drawn.width, drawn.height);
        picture.left = int16_t(drawn.left);
        picture.top = int16_t(drawn.top);
        GlyphSheet::Page(picture.page)->Write(picture.x, picture.y, drawn.width, drawn.height, std::move(drawn.pixels));
    }
    pictures.push_back(picture);
    if (glyph >= places.size())
        places.resize(std::max<size_t>(font->Face() ? size_t(font->Face()->num_glyphs) : 0, glyph + 1));
    places[glyph] = uint16_t(pictures.size());
}
