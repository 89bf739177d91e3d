#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The module of methods that are replaced without a new installer: Lua, signed by the publisher.
struct HotFix {
    std::string module;
    std::string symbols; // "12 Card.lua": from line 12 on the module is that file
};

// The publisher's public half as PEM. A setting; the build puts in its own.
extern std::string publisherKey;

std::string WriteHotFix(const HotFix& hotFix, const std::string& privateKeyFile); // empty when the key cannot be used
std::optional<HotFix> ReadHotFix(std::string_view bundle); // none when the publisher did not sign it
