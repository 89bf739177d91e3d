#pragma once
#include "stage/Sheet.h"
#include <future>
#include <optional>
#include <string>
#include <string_view>

// Pictures as files have them. Any thread may call these.
std::optional<Pixels> ReadImage(std::string_view bytes); // PNG or JPEG, turned upright; none when it is neither
std::string WritePng(const Pixels& pixels);
std::string WriteJpeg(const Pixels& pixels, int quality = 90); // on white where it is empty

// Reads a file on another thread while the app goes on:  WAIT(When([&] { return IsReady(photo); }));
std::future<std::optional<Pixels>> LoadImage(std::string file);
template <class T> bool IsReady(const std::future<T>& later)
{
    return later.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
