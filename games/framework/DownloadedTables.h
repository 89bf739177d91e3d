#pragma once
#include "utils/Json.h"
#include <optional>
#include <string_view>

// A game's tables may come by download, and be wrong. Then the game is played with the app's own ones.
namespace DownloadedTables {
void Check(int gameId);    // as the packer does it, all of them together: if one is wrong, they are set aside
bool SetAside(int gameId); // false: none had come
std::optional<Json> Own(std::string_view table, std::string_view gameId); // the app's, whatever has come
}
