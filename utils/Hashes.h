#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Digests are texts of lower-case hexadecimal digits; all texts count as UTF-8. What cannot be decoded or enciphered
// throws std::invalid_argument.
namespace MiscUtils {
using Bytes = std::vector<uint8_t>;

std::optional<std::string> GetMD5HashFromFile(const std::string& path); // none when there is no such file
std::string GetMd5Hash(std::string_view text);
std::string GetSha1Hash(std::string_view text);

std::string EncodeBase64(std::string_view text);
std::optional<std::string> EncodeBase64(const Bytes& bytes); // none for no bytes
std::string DecodeBase64(std::string_view base64);
Bytes DecodeBase64ToBytes(std::string_view base64);

std::optional<std::string> AesEncrypt(std::string_view text, std::string_view key); // none for an empty text

// The key is a setting: <RSAKeyValue> with <Modulus> and <Exponent> in Base64.
std::string RSAEncrypt(std::string_view text);
inline std::string rsaPublicKey;
}
