#pragma once

// A game's tables may come by download, and be wrong. Then the game is played with the app's own ones.
namespace DownloadedTables {
void Check(int gameId);    // as the packer does it, all of them together: if one is wrong, they are set aside
bool SetAside(int gameId); // false: none had come
}
