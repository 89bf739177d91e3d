#pragma once
#include "stage/Beside.h"
#include "stage/Sheet.h"
#include <optional>
#include <string>
#include <string_view>

// Pictures as files have them. Any thread may call these.
// PNG or JPEG, turned upright; none when it is neither. One with a longer side is halved until it fits: phones can show
// no larger ones.
std::optional<Pixels> ReadImage(std::string_view bytes, int longestSide = 4096);
std::vector<uint8_t> Straight(const Pixels& pixels); // their RGBA, not multiplied by alpha, as files have it
std::string WritePng(const Pixels& pixels);
std::string WriteJpeg(const Pixels& pixels, int quality = 90); // on white where it is empty

// Reads a file on another thread while the app goes on:  WAIT(When([&] { return IsReady(photo); }));
std::future<std::optional<Pixels>> LoadImage(std::string file);
