#include "stage/text/GlyphSheet.h"
#include "stage/Label.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Texture.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <memory>

static constexpr int mostPages = 12;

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

Ref<Texture> GlyphSheet::Page(int number) { return sheet->pages.at(size_t(number)).texture.get(); }

void GlyphSheet::Tidy()
{
    const float width = Screen::Size().x, now = width > 0 ? width / Scene::CanvasSize().x : 1;
    if (now == pixelsPerPoint && sheet->pages.size() <= mostPages)
        return;
    pixelsPerPoint = now;
    *sheet = {};
    for (const Ref<Label>& label : Scene::Root()->FindAllBelow<Label>(Object::WithHidden))
        label->Redraw();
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

// Draws a character, or as much around it as its outline reaches; none when there is nothing to be seen.
static FT_BitmapGlyph Draw(FT_Face face, uint32_t glyph, int size, int outline)
{
    FT_Glyph shape = nullptr;
    if (!face || FT_Set_Char_Size(face, 0, size, 72, 72) || FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING)
        || FT_Get_Glyph(face->glyph, &shape))
        return nullptr;
    if (outline) {
        static const FT_Stroker stroker = [] {
            FT_Stroker made;
            FT_Stroker_New(Font::Library(), &made);
            return made;
        }();
        FT_Stroker_Set(stroker, outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_Stroke(&shape, stroker, 1);
    }
    // Latin letters are made of strokes that lie over each other, which would show where their edges meet. Chinese
    // ones, a whole square wide, are not, and are drawn four times as fast without this.
    if (shape->format == FT_GLYPH_FORMAT_OUTLINE && face->glyph->linearHoriAdvance < size * 1020)
        reinterpret_cast<FT_OutlineGlyph>(shape)->outline.flags |= FT_OUTLINE_OVERLAP;
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, 1)) {
        FT_Done_Glyph(shape);
        return nullptr;
    }
    return reinterpret_cast<FT_BitmapGlyph>(shape);
}

void GlyphCut::Add(uint32_t glyph)
{
    GlyphPicture picture {};
    if (const FT_BitmapGlyph drawn = Draw(font->Face(), glyph, size, outline)) {
        const int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
        if (width && height && std::max(width, height) + 2 <= GlyphSheet::pageSize) {
            picture = Place(width, height);
            picture.left = int16_t(drawn->left);
            picture.top = int16_t(drawn->top);
            std::vector<uint8_t> pixels(size_t(width + 2) * size_t(height + 2));
            for (int y = 0; y < height; ++y)
                std::copy_n(drawn->bitmap.buffer + y * drawn->bitmap.pitch, width,
                    &pixels[size_t(y + 1) * size_t(width + 2) + 1]);
            GlyphSheet::Page(picture.page)
                ->Write(picture.x - 1, picture.y - 1, width + 2, height + 2, std::move(pixels));
        }
        FT_Done_Glyph(&drawn->root);
    }
    pictures.push_back(picture);
    if (glyph >= places.size())
        places.resize(std::max<size_t>(font->Face() ? size_t(font->Face()->num_glyphs) : 0, glyph + 1));
    places[glyph] = uint16_t(pictures.size());
}
