#include "stage/Sheet.h"
#include "stage/Beside.h"
#include "stage/Image.h"
#include <cstring>
#include <future>
#include <webp/decode.h>
#include <webp/encode.h>
#include <zstd.h>

// The file: Head, a PictureRecord for each picture, a PageRecord for each page, all names, all pages. A page is either
// zstd over the difference to the pixel on the left, which loses nothing and unpacks fastest. Or it is zstd over its
// alpha, if it has any, and strips of WebP one below the other: a third of the size and three times the work, which the
// cores share. WebP's own alpha would take as long again.
static constexpr uint32_t sheetMark = 0x31544853; // "SHT1"
static constexpr int level = 9;                   // Higher ones take twice as long for a twentieth less.
static constexpr float quality = 90;              // From 80 down flat areas show squares.
static constexpr int plainPixels = 40;            // Of a plain page so many take a byte at most without any loss.
static constexpr int stripPixels = 1 << 18, mostStrips = 4;

namespace {
struct Head {
    uint32_t mark, pictures, pages, names;
};
struct PictureRecord {
    uint16_t page, x, y, width, height, name;
    Vec2 size;
    Edges margin, fixed;
};
struct PageRecord {
    uint16_t width, height;
    uint32_t length;
};
}

template <class T> static void Append(std::string& bytes, const T& record)
{
    bytes.append(reinterpret_cast<const char*>(&record), sizeof record);
}

template <class T> static bool Take(std::string_view& bytes, T& record)
{
    if (bytes.size() < sizeof record)
        return false;
    std::memcpy(&record, bytes.data(), sizeof record);
    bytes.remove_prefix(sizeof record);
    return true;
}

static std::string Zip(const std::vector<uint8_t>& bytes)
{
    std::string zipped(ZSTD_compressBound(bytes.size()), '\0');
    zipped.resize(ZSTD_compress(zipped.data(), zipped.size(), bytes.data(), bytes.size(), level));
    return zipped;
}

static std::string PackExactly(const Pixels& page)
{
    const size_t row = size_t(page.width) * 4;
    std::vector<uint8_t> differences(page.rgba);
    for (size_t at = 0; at < differences.size(); at += row)
        for (size_t x = 4; x < row; ++x)
            differences[at + x] = uint8_t(page.rgba[at + x] - page.rgba[at + x - 4]);
    return Zip(differences);
}

static std::string PackSmall(const Pixels& page)
{
    WebPConfig config;
    WebPConfigPreset(&config, WEBP_PRESET_DRAWING, quality);
    config.method = 2;          // Higher ones take half as long again for a tenth less.
    config.filter_strength = 0; // at this quality for nothing
    std::vector<uint8_t> alpha(size_t(page.width) * page.height);
    for (size_t i = 0; i < alpha.size(); ++i)
        alpha[i] = page.rgba[i * 4 + 3];
    const bool isOpaque = std::ranges::all_of(alpha, [](uint8_t a) { return a == 255; });
    std::string packed = isOpaque ? "" : Zip(alpha);

    const std::vector<uint8_t> straight = Straight(page);
    const int count = std::clamp(page.width * page.height / stripPixels, 1, mostStrips);
    const int most = ((page.height + count - 1) / count + 15) / 16 * 16;
    for (int y = 0; y < page.height; y += most) {
        WebPPicture strip;
        WebPPictureInit(&strip);
        strip.use_argb = 1;
        strip.width = page.width;
        strip.height = std::min(most, page.height - y);
        strip.custom_ptr = &packed;
        strip.writer = [](const uint8_t* data, size_t size, const WebPPicture* of) {
            static_cast<std::string*>(of->custom_ptr)->append(reinterpret_cast<const char*>(data), size);
            return 1;
        };
        bool isPacked = WebPPictureImportRGBA(&strip, &straight[size_t(y) * page.width * 4], page.width * 4)
            && (isOpaque ? WebPPictureSharpARGBToYUVA(&strip) : WebPPictureARGBToYUVA(&strip, WEBP_YUV420A));
        if (isPacked) {
            WebPCleanupTransparentArea(&strip); // Where nothing is seen, the colour goes on: so edges are clean.
            strip.colorspace = WEBP_YUV420;
            strip.a = nullptr; // The alpha is packed already.
            isPacked = WebPEncode(&config, &strip);
        }
        WebPPictureFree(&strip);
        if (!isPacked)
            return {};
    }
    return packed;
}

// isStretched: one of its pictures has nine parts. Drawn larger, the least noise in it would be seen as squares.
static std::string Pack(const Pixels& page, bool isStretched)
{
    std::string exact = PackExactly(page);
    if (isStretched || exact.size() * plainPixels <= size_t(page.width) * page.height)
        return exact;
    std::string small = PackSmall(page);
    return small.empty() || exact.size() <= small.size() ? exact : small;
}

namespace {
struct Strip {
    std::string_view bytes;
    int height;
};
// Without threads the work is done where its result is asked for.
const std::launch policy = hasThreads ? std::launch::async : std::launch::deferred;

struct Strips {
    std::string_view alpha; // empty: none is seen through
    std::vector<Strip> strips;
};
}

// None when these are no strips that fill the page.
static std::optional<Strips> StripsOf(std::string_view packed, int width, int height)
{
    Strips page;
    if (ZSTD_getFrameContentSize(packed.data(), packed.size()) == size_t(width) * height) {
        const size_t length = ZSTD_findFrameCompressedSize(packed.data(), packed.size());
        if (ZSTD_isError(length))
            return {};
        page.alpha = packed.substr(0, length);
        packed.remove_prefix(length);
    }
    while (packed.size() > 8) {
        uint32_t length; // of what follows it
        std::memcpy(&length, &packed[4], 4);
        Strip strip { packed.substr(0, size_t(length) + 8), 0 };
        int ownWidth = 0;
        if (!WebPGetInfo(
                reinterpret_cast<const uint8_t*>(strip.bytes.data()), strip.bytes.size(), &ownWidth, &strip.height)
            || strip.bytes.size() != size_t(length) + 8 || ownWidth != width)
            return {};
        packed.remove_prefix(strip.bytes.size());
        height -= strip.height;
        page.strips.push_back(strip);
    }
    return height == 0 && packed.empty() && !page.strips.empty() ? std::optional(page) : std::nullopt;
}

// alpha: of its pixels, or nullptr
static bool Unpack(const Strip& strip, int width, const uint8_t* alpha, uint8_t* to)
{
    const size_t pixels = size_t(width) * strip.height;
    if (!WebPDecodeRGBAInto(
            reinterpret_cast<const uint8_t*>(strip.bytes.data()), strip.bytes.size(), to, pixels * 4, width * 4))
        return false;
    for (size_t i = 0; alpha && i < pixels; ++i)
        if (const uint32_t a = alpha[i]; a == 0)
            std::memset(to + i * 4, 0, 4);
        else if (a < 255)
            for (int channel = 0; channel < 4; ++channel) // The fourth is 255 until now.
                to[i * 4 + channel] = uint8_t((to[i * 4 + channel] * a + 127) / 255);
    return true;
}

static bool Unpack(const Strips& page, Pixels& pixels)
{
    std::vector<uint8_t> alpha(page.alpha.empty() ? 0 : size_t(pixels.width) * pixels.height);
    if (ZSTD_isError(ZSTD_decompress(alpha.data(), alpha.size(), page.alpha.data(), page.alpha.size())))
        return false;
    std::vector<std::future<bool>> others;
    size_t done = 0; // pixels
    const auto unpack = [&](const Strip& strip, size_t from) {
        return Unpack(strip, pixels.width, alpha.empty() ? nullptr : &alpha[from], &pixels.rgba[from * 4]);
    };
    for (const Strip& strip : std::span(page.strips).first(page.strips.size() - 1)) {
        others.push_back(std::async(policy, unpack, strip, done));
        done += size_t(pixels.width) * strip.height;
    }
    bool isWhole = unpack(page.strips.back(), done);
    for (std::future<bool>& one : others)
        isWhole &= one.get();
    return isWhole;
}

std::string Sheet::Write(std::span<const SheetPicture> pictures, std::span<const Pixels> pages)
{
    std::string records, names, packed;
    for (const SheetPicture& picture : pictures) {
        names += picture.name;
        Append(records,
            PictureRecord { uint16_t(picture.page), uint16_t(picture.x), uint16_t(picture.y), uint16_t(picture.width),
                uint16_t(picture.height), uint16_t(picture.name.size()), picture.size, picture.margin, picture.fixed });
    }
    std::vector<std::future<std::string>> packing;
    for (const Pixels& page : pages) {
        const bool isStretched = std::ranges::any_of(
            pictures, [&](const SheetPicture& one) { return one.page == &page - pages.data() && one.IsNinePart(); });
        packing.push_back(std::async(policy, Pack, std::cref(page), isStretched));
    }
    for (size_t i = 0; i < pages.size(); ++i) {
        const std::string one = packing[i].get();
        Append(records, PageRecord { uint16_t(pages[i].width), uint16_t(pages[i].height), uint32_t(one.size()) });
        packed += one;
    }
    std::string bytes;
    Append(bytes, Head { sheetMark, uint32_t(pictures.size()), uint32_t(pages.size()), uint32_t(names.size()) });
    return bytes + records + names + packed;
}

std::optional<Sheet> Sheet::Read(std::string bytes)
{
    std::string_view rest = bytes;
    Head head;
    if (!Take(rest, head) || head.mark != sheetMark || head.pictures > rest.size() || head.pages > rest.size())
        return {};

    Sheet sheet;
    sheet.pictures.reserve(head.pictures);
    std::vector<uint16_t> nameLengths;
    for (PictureRecord record; sheet.pictures.size() < head.pictures;) {
        if (!Take(rest, record) || record.page >= head.pages)
            return {};
        sheet.pictures.push_back({ {}, record.page, record.x, record.y, record.width, record.height, record.size,
            record.margin, record.fixed });
        nameLengths.push_back(record.name);
    }
    std::vector<PageRecord> pages(head.pages);
    for (PageRecord& page : pages)
        if (!Take(rest, page))
            return {};
    for (size_t i = 0; i < nameLengths.size(); ++i) {
        if (rest.size() < nameLengths[i])
            return {};
        sheet.pictures[i].name = rest.substr(0, nameLengths[i]);
        rest.remove_prefix(nameLengths[i]);
    }
    for (const PageRecord& page : pages) {
        if (rest.size() < page.length
            || (ZSTD_getFrameContentSize(rest.data(), page.length) != size_t(page.width) * page.height * 4
                && !StripsOf(rest.substr(0, page.length), page.width, page.height)))
            return {};
        const int index = int(sheet.pages.size());
        if (std::ranges::any_of(sheet.pictures, [&](const SheetPicture& picture) {
                return picture.page == index
                    && (picture.x + picture.width > page.width || picture.y + picture.height > page.height);
            }))
            return {};
        sheet.pages.push_back({ page.width, page.height, size_t(rest.data() - bytes.data()), page.length });
        rest.remove_prefix(page.length);
    }
    sheet.bytes = std::move(bytes);
    return sheet;
}

const SheetPicture* Sheet::Find(std::string_view name) const
{
    const auto found = std::ranges::lower_bound(pictures, name, {}, &SheetPicture::name);
    return found != pictures.end() && found->name == name ? &*found : nullptr;
}

std::optional<Pixels> Sheet::Unpack(int index) const
{
    const Page& page = pages.at(index);
    Pixels pixels { page.width, page.height, std::vector<uint8_t>(size_t(page.width) * page.height * 4) };
    const std::string_view packed = std::string_view(bytes).substr(page.at, page.length);
    if (const std::optional<Strips> strips = StripsOf(packed, page.width, page.height))
        return ::Unpack(*strips, pixels) ? std::optional(std::move(pixels)) : std::nullopt;
    if (ZSTD_decompress(pixels.rgba.data(), pixels.rgba.size(), bytes.data() + page.at, page.length)
        != pixels.rgba.size())
        return {};

    const size_t row = size_t(page.width) * 4;
    for (size_t at = 0; at < pixels.rgba.size(); at += row)
        for (size_t x = 4; x < row; ++x)
            pixels.rgba[at + x] += pixels.rgba[at + x - 4];
    return pixels;
}
