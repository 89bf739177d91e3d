#pragma once
#include <optional>
#include <string>

std::string EncodeBase64(const std::string& bytes);
std::optional<std::string> DecodeBase64(const std::string& text);
