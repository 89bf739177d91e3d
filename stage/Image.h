#pragma once
#include "stage/Sheet.h"
#include <optional>
#include <string>
#include <string_view>

// Pictures as files have them. Any thread may call these.
std::optional<Pixels> ReadImage(std::string_view bytes); // PNG or JPEG, turned upright; none when it is neither
std::string WritePng(const Pixels& pixels);
