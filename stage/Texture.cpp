/*
 * Gathers pixel bytes in memory, in the order they were written, until drawing takes them to the
 * graphics chip.
 */
#include "stage/Texture.h"
#include <utility>

Texture::Texture(int width, int height, Kind kind)
    : width(width)
    , height(height)
    , kind(kind)
{
}

Texture::Texture(Pixels pixels)
    : Texture(pixels.width, pixels.height)
{
    Write(0, 0, width, height, std::move(pixels.rgba));
}

Texture::Texture(int width, int height, std::function<std::vector<uint8_t>()> unpack)
    : Texture(width, height)
{
    this->unpack = std::move(unpack);
    hasNews = true;
}

void Texture::Unpack()
{
    if (!unpack)
        return;
    // Emptied before the call, so the function runs at most once.
    std::vector<uint8_t> bytes = std::exchange(unpack, {})();
    if (bytes.empty())
        return;
    isOpaque = isBackground;
    // Alpha is every fourth byte from index 3; one value below 255 ends the search.
    for (size_t alpha = 3; isOpaque && alpha < bytes.size(); alpha += 4)
        isOpaque = bytes[alpha] == 255;
    // Goes in front, so that parts written before the unpacking still land on top.
    waiting.insert(waiting.begin(), { 0, 0, width, height, std::move(bytes) });
}

void Texture::Write(int x, int y, int width, int height, std::vector<uint8_t> bytes)
{
    if (width <= 0 || height <= 0)
        return;
    if (width == this->width && height == this->height)
        waiting.clear(); // Nobody will see what it covers.
    waiting.push_back({ x, y, width, height, std::move(bytes) });
    hasNews = true;
}
