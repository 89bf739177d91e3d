#include "stage/Image.h"
#include <csetjmp>
#include <cstdio>
#include <fstream>
#include <jpeglib.h>
#include <png.h>

constexpr size_t mostPixels = 200'000'000; // No camera makes more; a broken file may claim any number.

static bool ReadPng(std::string_view bytes, Pixels& pixels)
{
    png_image image {};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()))
        return false;
    if (size_t(image.width) * image.height > mostPixels) {
        png_image_free(&image);
        return false;
    }
    image.format = PNG_FORMAT_RGBA;
    pixels = { int(image.width), int(image.height), std::vector<uint8_t>(PNG_IMAGE_SIZE(image)) };
    if (!png_image_finish_read(&image, nullptr, pixels.rgba.data(), 0, nullptr))
        return false;
    for (size_t at = 0; at < pixels.rgba.size(); at += 4)
        if (const int alpha = pixels.rgba[at + 3]; alpha != 255)
            for (int i = 0; i < 3; ++i)
                pixels.rgba[at + i] = uint8_t((pixels.rgba[at + i] * alpha + 127) / 255);
    return true;
}

std::vector<uint8_t> Straight(const Pixels& pixels)
{
    std::vector<uint8_t> straight = pixels.rgba;
    for (size_t at = 0; at < straight.size(); at += 4)
        if (const int alpha = straight[at + 3]; alpha != 0 && alpha != 255)
            for (int i = 0; i < 3; ++i)
                straight[at + i] = uint8_t(std::min(255, (straight[at + i] * 255 + alpha / 2) / alpha));
    return straight;
}

std::string WritePng(const Pixels& pixels)
{
    if (pixels.rgba.empty())
        return {};
    const std::vector<uint8_t> straight = Straight(pixels);
    png_image image {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(pixels.width);
    image.height = png_uint_32(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST; // twice as quick
    png_alloc_size_t length = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(length, '\0');
    png_image_write_to_memory(&image, bytes.data(), &length, 0, straight.data(), 0, nullptr);
    bytes.resize(length);
    return bytes;
}

// ---- JPEG ----

namespace {
struct JpegFailure : jpeg_error_mgr {
    std::jmp_buf back;
};
}

// A camera writes the picture as the chip lay, and in the tag "orientation" (0x112) how to turn it; 1 is upright.
static int Orientation(const jpeg_decompress_struct& jpeg)
{
    for (const jpeg_marker_struct* marker = jpeg.marker_list; marker; marker = marker->next) {
        const std::string_view data(reinterpret_cast<const char*>(marker->data), marker->data_length);
        if (!data.starts_with(std::string_view("Exif\0\0", 6)) || data.size() < 16)
            continue;
        const std::string_view tags = data.substr(6);
        const bool isLittle = tags[0] == 'I';
        const auto number = [&](size_t at, int size) {
            uint32_t value = 0;
            for (int i = 0; i < size && at + size_t(size) <= tags.size(); ++i)
                value |= uint32_t(uint8_t(tags[at + size_t(i)])) << 8 * (isLittle ? i : size - 1 - i);
            return value;
        };
        const size_t first = number(4, 4);
        for (uint32_t i = 0, count = number(first, 2); i < count && first + 2 + i * 12 < tags.size(); ++i)
            if (const size_t tag = first + 2 + i * 12; number(tag, 2) == 0x112)
                return int(number(tag + 8, 2));
    }
    return 1;
}

static Pixels Upright(Pixels lying, int orientation)
{
    if (orientation <= 1 || orientation > 8)
        return lying;
    const int w = lying.width, h = lying.height;
    const bool isTurned = orientation >= 5;
    Pixels pixels { isTurned ? h : w, isTurned ? w : h, std::vector<uint8_t>(lying.rgba.size()) };
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            const int from[][2] { { x, y }, { w - 1 - x, y }, { w - 1 - x, h - 1 - y }, { x, h - 1 - y }, { y, x },
                { y, h - 1 - x }, { w - 1 - y, h - 1 - x }, { w - 1 - y, x } };
            const int* place = from[orientation - 1];
            std::copy_n(&lying.rgba[(size_t(place[1]) * w + place[0]) * 4], 4,
                &pixels.rgba[(size_t(y) * pixels.width + x) * 4]);
        }
    return pixels;
}

// A failure jumps out of it, so it has nothing of its own to clean up.
static bool ReadJpeg(std::string_view bytes, int longestSide, Pixels& pixels, int& orientation)
{
    jpeg_decompress_struct jpeg {};
    JpegFailure failure {};
    jpeg.err = jpeg_std_error(&failure);
    failure.error_exit = [](j_common_ptr common) { std::longjmp(static_cast<JpegFailure*>(common->err)->back, 1); };
    failure.output_message = [](j_common_ptr) {};
    if (setjmp(failure.back)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
    jpeg_save_markers(&jpeg, JPEG_APP0 + 1, 0xffff);
    jpeg_read_header(&jpeg, true);
    jpeg.out_color_space = JCS_EXT_RGBA;
    while (int(std::max(jpeg.image_width, jpeg.image_height) / jpeg.scale_denom) > longestSide && jpeg.scale_denom < 8)
        jpeg.scale_denom *= 2;
    jpeg_calc_output_dimensions(&jpeg);
    if (size_t(jpeg.output_width) * jpeg.output_height > mostPixels) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_start_decompress(&jpeg);
    pixels.width = int(jpeg.output_width), pixels.height = int(jpeg.output_height);
    pixels.rgba.resize(size_t(pixels.width) * pixels.height * 4);
    while (jpeg.output_scanline < jpeg.output_height) {
        uint8_t* row = &pixels.rgba[size_t(jpeg.output_scanline) * pixels.width * 4];
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    orientation = Orientation(jpeg);
    jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    return true;
}

static Pixels Halved(const Pixels& whole)
{
    Pixels half { std::max(1, whole.width / 2), std::max(1, whole.height / 2), {} };
    half.rgba.reserve(size_t(half.width) * half.height * 4);
    const size_t right = whole.width > 1 ? 4 : 0, below = whole.height > 1 ? size_t(whole.width) * 4 : 0;
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x)
            for (size_t channel = 0; channel < 4; ++channel) {
                const uint8_t* at = &whole.rgba[(size_t(y) * 2 * whole.width + x * 2) * 4 + channel];
                half.rgba.push_back(uint8_t((at[0] + at[right] + at[below] + at[right + below] + 2) / 4));
            }
    return half;
}

std::optional<Pixels> ReadImage(std::string_view bytes, int longestSide)
{
    Pixels pixels {};
    int orientation = 1;
    const bool isJpeg = bytes.starts_with("\xff\xd8");
    if (!(isJpeg ? ReadJpeg(bytes, longestSide, pixels, orientation) : ReadPng(bytes, pixels)))
        return {};
    while (std::max(pixels.width, pixels.height) > longestSide)
        pixels = Halved(pixels);
    return Upright(std::move(pixels), orientation);
}

std::string WriteJpeg(const Pixels& pixels, int quality)
{
    if (pixels.rgba.empty())
        return {}; // The library would end the app.
    jpeg_compress_struct jpeg {};
    jpeg_error_mgr failure {};
    jpeg.err = jpeg_std_error(&failure);
    jpeg_create_compress(&jpeg);
    uint8_t* bytes = nullptr;
    unsigned long length = 0;
    jpeg_mem_dest(&jpeg, &bytes, &length);
    jpeg.image_width = JDIMENSION(pixels.width);
    jpeg.image_height = JDIMENSION(pixels.height);
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, quality, true);
    jpeg_start_compress(&jpeg, true);
    std::vector<uint8_t> row(size_t(pixels.width) * 3);
    for (int y = 0; y < pixels.height; ++y) {
        const uint8_t* from = &pixels.rgba[size_t(y) * pixels.width * 4];
        for (size_t x = 0; x < size_t(pixels.width); ++x)
            for (size_t i = 0; i < 3; ++i)
                row[x * 3 + i] = uint8_t(std::min(255, from[x * 4 + i] + 255 - from[x * 4 + 3]));
        uint8_t* one = row.data();
        jpeg_write_scanlines(&jpeg, &one, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    const std::string all(reinterpret_cast<char*>(bytes), length);
    std::free(bytes);
    return all;
}

std::future<std::optional<Pixels>> LoadImage(std::string file)
{
    return Beside([file = std::move(file)]() -> std::optional<Pixels> {
        std::ifstream in(file, std::ios::binary);
        return ReadImage(std::string(std::istreambuf_iterator<char>(in), {}));
    });
}
