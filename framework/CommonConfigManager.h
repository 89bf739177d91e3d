#pragma once
#include "utils/Json.h"

// The tables that all share, kept once they were read.
struct CommonConfigManager {
    static const Json* GetCacheData(std::string_view name); // nullptr, with a line in the log, when there is none
    static const Json* AddCacheData(std::string_view name);
    static void Forget(); // Newer tables have come. What was handed out before is gone.
    // The cell `targetKey` of the first row whose cell `key` reads `value`; "" when that row has none, none without a
    // row
    static std::optional<std::string> GetValueByKey(
        std::string_view configName, std::string_view key, std::string_view value, std::string_view targetKey);
};
