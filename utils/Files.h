#pragma once
#include "utils/Result.h"
#include <string_view>

using Path = std::string;

const Path& ProgramFolder(); // what was installed, the packaged bundles among it

Result<std::string> ReadFile(const Path& file);

// Whole or not at all: whoever reads the file, also after a crash, finds the old bytes or all of the new ones.
// Makes the folders that are missing.
Result<void> WriteFile(const Path& file, std::string_view bytes);
