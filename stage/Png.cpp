/*
 * Packs pixels into the bytes of a PNG, in memory.
 */
#include "stage/Screen.h"
#include <png.h>

std::string WritePng(const Pixels& pixels)
{
    std::vector<uint8_t> straight = pixels.rgba; // not multiplied by alpha
    // 64 at alpha 128 becomes 127. Alpha 0 would divide by zero, and 255 changes nothing.
    for (size_t at = 0; at < straight.size(); at += 4)
        for (int i = 0; i < 3 && straight[at + 3] != 0 && straight[at + 3] != 255; ++i)
            straight[at + i] = uint8_t(std::min(255, straight[at + i] * 255 / straight[at + 3]));
    png_image image {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(pixels.width);
    image.height = png_uint_32(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    // An upper bound for the buffer; writing puts the real length here.
    png_alloc_size_t length = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(length, '\0');
    png_image_write_to_memory(&image, bytes.data(), &length, 0, straight.data(), 0, nullptr);
    bytes.resize(length);
    return bytes;
}
