#pragma once
#include "stage/Geometry.h"
#include <string>
#include <string_view>

namespace Util::StringUtils {
std::string SpaceFree(std::string text);                       // without blanks, tabs and line ends
std::string ColoredString(std::string_view text, Color color); // in the rich text of labels
}
