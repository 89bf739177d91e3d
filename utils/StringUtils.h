#pragma once
#include "stage/Geometry.h"
#include <string>
#include <string_view>
#include <vector>

namespace Util::StringUtils {
std::string SpaceFree(std::string text);                                 // without blanks, tabs and line ends
std::vector<std::string> Split(const std::string& text, char separator); // "a,b" and "a,b," have two parts, "" none
std::string Escaped(std::string_view text); // as a value in a form or an address: "a b+c" is "a%20b%2Bc"
std::string ColoredString(std::string_view text, Color color); // in the rich text of labels
}
