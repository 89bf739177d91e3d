#pragma once
#include <string>

namespace packer {
// A font with the characters of every day, and all that is no Chinese; or with the rare ones alone. Most people never
// need those, and they are two thirds of its bytes.
std::string PackFont(const std::string& font, const std::string& common, bool isRare);
}
