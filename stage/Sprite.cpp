#include "stage/Sprite.h"
#include "stage/Assets.h"
#include "stage/Beside.h"
#include "stage/Graphic.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include <cstdio>
#include <cstring>
#include <fmt/format.h>
#include <map>
#include <utility>

struct Sprite::Data {
    std::string name;
    SheetPicture picture {};
    Ref<Album> album {};             // absent: its sheet was unloaded, or there never was one
    std::shared_ptr<Texture> own {}; // shared: by the parts of a picture
    bool isMissing = false;
};

static std::map<std::string, std::weak_ptr<Album>> albums;
static PerRun<std::vector<std::shared_ptr<Album>>> kept; // loaded because a sprite was asked for by name
static PerRun<std::map<std::string, Sprite>> missing;    // each is told once

Sprite::Sprite(std::string_view name)
{
    if (name.empty())
        return;
    int x, y, width, height; // of a part, as Part() names it
    if (const size_t at = name.rfind('@'); at != name.npos
        && std::sscanf(std::string(name.substr(at)).c_str(), "@%d,%d,%d,%d", &x, &y, &width, &height) == 4) {
        *this = Sprite(name.substr(0, at)).Part(x, y, width, height);
        return;
    }
    const size_t slash = name.rfind('/');
    const std::string_view folder = name.substr(0, slash == name.npos ? 0 : slash);
    const auto known = missing->find(std::string(name));
    if (known != missing->end()) {
        *this = known->second;
        return;
    }
    const auto loaded = albums.find(LowerName(folder));
    std::shared_ptr<Album> album = loaded == albums.end() ? nullptr : loaded->second.lock();
    if (!album && (album = Album::Load(folder)))
        kept->push_back(album);
    if (album)
        *this = album->Find(slash == name.npos ? name : name.substr(slash + 1));
    if (data)
        return;
    WriteLog(LogKind::Warning, "there is no picture " + std::string(name));
    data = std::make_shared<Data>(Data { .name = std::string(name), .isMissing = true });
    missing->emplace(name, *this);
}

Sprite Sprite::Of(std::unique_ptr<Texture> texture, std::string name)
{
    Sprite sprite;
    sprite.data = std::make_shared<Data>(Data { .name = std::move(name) });
    SheetPicture& picture = sprite.data->picture;
    picture.width = texture->Width(), picture.height = texture->Height();
    picture.size = { float(picture.width), float(picture.height) };
    sprite.data->own = std::move(texture);
    return sprite;
}

Sprite Sprite::Part(int x, int y, int width, int height) const
{
    if (!data || data->isMissing)
        return *this;
    Sprite part;
    part.data = std::make_shared<Data>(*data);
    SheetPicture& picture = part.data->picture;
    picture.x += x, picture.y += y;
    picture.width = width, picture.height = height;
    picture.size = { float(width), float(height) };
    picture.margin = picture.fixed = {};
    part.data->name += fmt::format("@{},{},{},{}", x, y, width, height);
    return part;
}

const std::string& Sprite::Name() const
{
    static const std::string none;
    return data ? data->name : none;
}

Vec2 Piece::UvAt(Vec2 point) const
{
    const auto part = [](float way, float whole) { return whole == 0 ? 0 : way / whole; };
    const Vec2 way = point - at.min;
    return uv.At({ part(way.x, at.Width()), 1 - part(way.y, at.Height()) }); // The texture counts from above.
}

Piece Sprite::Over(const Rect& area) const
{
    const Ref<Texture> page = Page();
    if (!page)
        return { area, {} };
    const SheetPicture& picture = Picture();
    const Vec2 pixels(float(page->Width()), float(page->Height()));
    const Vec2 from(float(picture.x), float(picture.y)), size(float(picture.width), float(picture.height));
    const Vec2 grown = area.Size() / picture.size;
    return { { area.min - Vec2 { picture.margin.left, picture.margin.bottom } * grown,
                 area.max + Vec2 { picture.margin.right, picture.margin.top } * grown },
        { from / pixels, (from + size) / pixels } };
}

Sprite Sprite::Fit(Vec2 size) const
{
    const SheetPicture& large = Picture();
    if (!data || !data->album || !SheetPicture::HasSmall(large.width, large.height) || large.IsNinePart())
        return *this;
    const SheetPicture* small = data->album->sheet.Find(large.name + SheetPicture::smallMark);
    constexpr float enough = 1.25f / SheetPicture::smaller;
    if (!small || size.x > large.size.x * enough || size.y > large.size.y * enough)
        return *this;
    Sprite fit;
    fit.data = std::make_shared<Data>(*data);
    fit.data->picture = *small;
    return fit;
}

const SheetPicture& Sprite::Picture() const
{
    static const SheetPicture none;
    return data ? data->picture : none;
}

Vec2 Sprite::Size() const { return Picture().size; }
bool Sprite::IsMissing() const { return data && data->isMissing; }

Ref<Texture> Sprite::Page() const
{
    if (!data)
        return nullptr;
    return data->own ? data->own.get() : data->album ? data->album->Page(data->picture.page) : nullptr;
}

std::optional<Pixels> Sprite::Read() const
{
    const std::optional<Pixels> page = !data ? std::nullopt
        : data->own                          ? data->own->Read()
        : data->album                        ? data->album->sheet.Unpack(data->picture.page)
                                             : std::nullopt;
    if (!page)
        return {};
    const SheetPicture& picture = data->picture;
    const int width = int(picture.size.x), height = int(picture.size.y);
    Pixels own { width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4) };
    const int left = int(picture.margin.left), top = int(picture.margin.top); // below 0: empty there
    for (int y = std::max(0, -top); y < std::min(height, picture.height - top); ++y)
        for (int x = std::max(0, -left); x < std::min(width, picture.width - left); ++x)
            std::memcpy(&own.rgba[(size_t(y) * width + x) * 4],
                &page->rgba[(size_t(picture.y + top + y) * page->width + picture.x + left + x) * 4], 4);
    return own;
}

bool Value<Sprite>::Parse(void* to, std::string_view text)
{
    *static_cast<Sprite*>(to) = Sprite(text);
    return true;
}

std::string Value<Sprite>::Print(const void* from) { return static_cast<const Sprite*>(from)->Name(); }

// ---- Albums ----

// Sprites that outlived their album: the templates of a screen keep theirs for the next time that it is opened.
static std::map<std::string, std::vector<Sprite>>& Left()
{
    static auto& left = *new std::map<std::string, std::vector<Sprite>>; // Albums may go after all statics.
    return left;
}

Album::Album(std::string folder, Sheet packed)
    : name(std::move(folder))
{
    if (auto left = Left().extract(LowerName(name)))
        sprites = std::move(left.mapped());
    Take(std::move(packed));
}

Album::~Album()
{
    std::erase_if(sprites, [](const Sprite& sprite) { return sprite.data.use_count() == 1; });
    if (!sprites.empty())
        Left()[LowerName(name)] = std::move(sprites);
}

// Sprites that are in use stay the same ones.
void Album::Take(Sheet packed)
{
    const std::vector<Sprite> before = std::exchange(sprites, {});
    pages.clear(); // They may still be unpacked.
    sheet = std::move(packed);
    pages.resize(size_t(sheet.Pages()));
    for (const Sprite& sprite : before)
        sprite.data->album = nullptr;
    for (const SheetPicture& picture : sheet.Pictures()) {
        const auto known =
            std::ranges::find(before, picture.name, [](const Sprite& one) { return one.data->picture.name; });
        Sprite& sprite = sprites.emplace_back(known == before.end() ? Sprite() : *known);
        if (!sprite.data)
            sprite.data = std::make_shared<Sprite::Data>(
                Sprite::Data { .name = name.empty() ? picture.name : name + "/" + picture.name });
        sprite.data->picture = picture;
        sprite.data->album = this;
    }
}

void Album::Refresh()
{
    for (const auto& [key, known] : albums) {
        const std::shared_ptr<Album> album = known.lock();
        const std::optional<std::string> bytes = album ? Assets::findSheet(album->name) : std::nullopt;
        if (std::optional<Sheet> sheet = bytes ? Sheet::Read(*bytes) : std::nullopt)
            album->Take(std::move(*sheet));
    }
    missing->clear();
    for (const Ref<Graphic>& graphic : Scene::Root()->FindAllBelow<Graphic>(Object::WithHidden))
        graphic->Redraw();
}

std::shared_ptr<Album> Album::Load(std::string_view name)
{
    std::weak_ptr<Album>& known = albums[LowerName(name)];
    if (const std::shared_ptr<Album> album = known.lock())
        return album;
    const std::optional<std::string> bytes = Assets::findSheet(name);
    std::optional<Sheet> sheet = bytes ? Sheet::Read(*bytes) : std::nullopt;
    if (!sheet) {
        WriteLog(
            LogKind::Warning, (bytes ? "these are no pictures: " : "there are no pictures in ") + std::string(name));
        return nullptr;
    }
    const auto album = std::make_shared<Album>(std::string(name), std::move(*sheet));
    known = album;
    return album;
}

Sprite Album::Find(std::string_view picture) const
{
    const SheetPicture* found = sheet.Find(LowerName(picture));
    return found ? sprites[found - sheet.Pictures().data()] : Sprite();
}

std::vector<Sprite> Album::All() const
{
    std::vector<Sprite> all = sprites;
    std::erase_if(all, [](const Sprite& sprite) { return sprite.Picture().name.ends_with(SheetPicture::smallMark); });
    return all;
}

// Begins on another thread, so that all pages that a screen needs are unpacked at the same time. The sheet stays longer
// than what this gives.
static std::function<std::vector<uint8_t>()> UnpackBeside(const Sheet& sheet, int page, const std::string& name)
{
    const auto unpack = [&sheet, page, name] {
        std::optional<Pixels> pixels = sheet.Unpack(page);
        if (!pixels)
            WriteLog(LogKind::Error, "damaged pictures: " + name);
        return pixels ? std::move(pixels->rgba) : std::vector<uint8_t>();
    };
    const auto policy = hasThreads ? std::launch::async : std::launch::deferred;
    return [bytes = std::make_shared<std::future<std::vector<uint8_t>>>(std::async(policy, unpack))] {
        return bytes->get();
    };
}

Texture* Album::Page(int index)
{
    std::unique_ptr<Texture>& page = pages[index];
    if (!page) {
        page = std::make_unique<Texture>(sheet.WidthOf(index), sheet.HeightOf(index), UnpackBeside(sheet, index, name));
        const auto on = [index](const SheetPicture& picture) { return picture.page == index; };
        const auto first = std::ranges::find_if(sheet.Pictures(), on);
        page->isBackground = first != sheet.Pictures().end() && sheet.Find(first->name + SheetPicture::smallMark);
    }
    return page.get();
}

void Album::ForgetUnseen(uint32_t drawings)
{
    constexpr int large = 1 << 19;  // pixels
    constexpr uint32_t longer = 25; // so many times for what is smaller, such as 亮亮's moods: It soon comes again.
    for (const auto& [name, known] : albums)
        if (const std::shared_ptr<Album> album = known.lock())
            for (std::unique_ptr<Texture>& page : album->pages)
                if (page
                    && Texture::drawings - page->lastDrawing
                        >= (page->Width() * page->Height() >= large ? drawings : drawings * longer))
                    page.reset();
}
