#pragma once
#include <cstdint>
#include <functional>
#include <string>

namespace server {
// A file layer for SQLite that plays a power loss: what was written but not synced may be gone.
namespace ForgetfulDisk {
extern const char* const name; // for Store

void Register();
void CutPower(); // From now on nothing reaches the disk.
// Gives the files back as they may be found afterwards: each write since the last sync survives or does not. Close them
// all first.
void Return(const std::function<uint64_t()>& random);
}
}
