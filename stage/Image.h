#pragma once
#include "stage/Beside.h"
#include "stage/Sheet.h"
#include <optional>
#include <string>
#include <string_view>

// Pictures as files have them. Any thread may call these.
std::optional<Pixels> ReadImage(std::string_view bytes); // PNG or JPEG, turned upright; none when it is neither
std::string WritePng(const Pixels& pixels);
std::string WriteJpeg(const Pixels& pixels, int quality = 90); // on white where it is empty

// Reads a file on another thread while the app goes on:  WAIT(When([&] { return IsReady(photo); }));
std::future<std::optional<Pixels>> LoadImage(std::string file);
