#pragma once
#include "stage/PerRun.h"
#include <optional>
#include <string>
#include <string_view>

// Digests are texts of lower-case hexadecimal digits. Texts are UTF-8, and bytes stand in a std::string too. What
// cannot be decoded or enciphered throws std::invalid_argument.
namespace MiscUtils {
std::optional<std::string> GetMD5HashFromFile(const std::string& path); // none when there is no such file
std::string GetMd5Hash(std::string_view text);
std::string GetSha1Hash(std::string_view text);
std::string GetSha256Hash(std::string_view text);
std::string Hex(std::string_view bytes);

// What proves that someone knows the key, as bytes
std::string HmacSha1(std::string_view key, std::string_view text);
std::string HmacSha256(std::string_view key, std::string_view text);

std::string EncodeBase64(std::string_view bytes);
std::string DecodeBase64(std::string_view base64);

std::optional<std::string> AesEncrypt(std::string_view text, std::string_view key); // none for an empty text

// The key is a setting: <RSAKeyValue> with <Modulus> and <Exponent> in Base64.
std::string RSAEncrypt(std::string_view text);
inline PerRun<std::string> rsaPublicKey;
}
