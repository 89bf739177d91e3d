#include "utils/Hashes.h"
#include "stage/Log.h"
#include "stage/Script.h"
#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <memory>
#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>
#include <stdexcept>

namespace {
template <auto free> struct Free {
    template <class T> void operator()(T* thing) const { free(thing); }
};
using DigestContext = std::unique_ptr<EVP_MD_CTX, Free<EVP_MD_CTX_free>>;
using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, Free<EVP_CIPHER_CTX_free>>;
using Key = std::unique_ptr<EVP_PKEY, Free<EVP_PKEY_free>>;
using KeyContext = std::unique_ptr<EVP_PKEY_CTX, Free<EVP_PKEY_CTX_free>>;
using BigNumber = std::unique_ptr<BIGNUM, Free<BN_free>>;
using Builder = std::unique_ptr<OSSL_PARAM_BLD, Free<OSSL_PARAM_BLD_free>>;
using Parameters = std::unique_ptr<OSSL_PARAM, Free<OSSL_PARAM_free>>;

const uint8_t* Start(std::string_view bytes) { return reinterpret_cast<const uint8_t*>(bytes.data()); }
uint8_t* Start(std::string& bytes) { return reinterpret_cast<uint8_t*>(bytes.data()); }

void Check(bool isRight, const char* what)
{
    if (!isRight)
        throw std::invalid_argument(what);
}

class Digest {
public:
    explicit Digest(const EVP_MD* kind)
        : context(EVP_MD_CTX_new())
    {
        EVP_DigestInit_ex(context.get(), kind, nullptr);
    }
    void Add(std::string_view bytes) { EVP_DigestUpdate(context.get(), bytes.data(), bytes.size()); }
    std::string Finish()
    {
        uint8_t bytes[EVP_MAX_MD_SIZE];
        unsigned length = 0;
        EVP_DigestFinal_ex(context.get(), bytes, &length);
        return MiscUtils::Hex({ reinterpret_cast<const char*>(bytes), length });
    }

private:
    DigestContext context;
};

std::string DigestOf(const EVP_MD* kind, std::string_view text)
{
    Digest digest(kind);
    digest.Add(text);
    return digest.Finish();
}

std::string Hmac(const EVP_MD* kind, std::string_view key, std::string_view text)
{
    std::string digest(std::size_t(EVP_MD_get_size(kind)), '\0');
    HMAC(kind, key.data(), int(key.size()), Start(text), text.size(), Start(digest), nullptr);
    return digest;
}

// The number that stands in Base64 between <name> and </name>.
BigNumber ReadKeyPart(std::string_view xml, const std::string& name)
{
    const std::size_t begin = xml.find("<" + name + ">"), end = xml.find("</" + name + ">");
    Check(begin != xml.npos && end != xml.npos && begin < end, "the public key is not set, or malformed");
    const std::size_t first = begin + name.size() + 2;
    const std::string bytes = MiscUtils::DecodeBase64(xml.substr(first, end - first));
    return BigNumber(BN_bin2bn(Start(std::string_view(bytes)), int(bytes.size()), nullptr));
}

Key ReadPublicKey(std::string_view xml)
{
    const BigNumber modulus = ReadKeyPart(xml, "Modulus"), exponent = ReadKeyPart(xml, "Exponent");
    const Builder builder(OSSL_PARAM_BLD_new());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, modulus.get());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, exponent.get());
    const Parameters parameters(OSSL_PARAM_BLD_to_param(builder.get()));
    const KeyContext context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* key = nullptr;
    EVP_PKEY_fromdata_init(context.get());
    Check(EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_PUBLIC_KEY, parameters.get()) > 0, "no RSA key");
    return Key(key);
}
}

namespace MiscUtils {
std::optional<std::string> GetMD5HashFromFile(const std::string& path)
{
    std::error_code ignored;
    if (!std::filesystem::exists(path, ignored))
        return {};

    std::ifstream file(path, std::ios::binary);
    Digest digest(EVP_md5());
    char part[64 * 1024];
    while (file.read(part, sizeof part), file.gcount() > 0)
        digest.Add({ part, std::size_t(file.gcount()) });
    if (file.eof() && !file.bad())
        return digest.Finish();
    WriteLog(LogKind::Error, "cannot read " + path); // Large files are read beside the app.
    return {};
}

std::string GetMd5Hash(std::string_view text) { return DigestOf(EVP_md5(), text); }
std::string GetSha1Hash(std::string_view text) { return DigestOf(EVP_sha1(), text); }
std::string GetSha256Hash(std::string_view text) { return DigestOf(EVP_sha256(), text); }

std::string Hex(std::string_view bytes)
{
    return fmt::format("{:02x}", fmt::join(Start(bytes), Start(bytes) + bytes.size(), ""));
}

std::string HmacSha1(std::string_view key, std::string_view text) { return Hmac(EVP_sha1(), key, text); }
std::string HmacSha256(std::string_view key, std::string_view text) { return Hmac(EVP_sha256(), key, text); }

std::string EncodeBase64(std::string_view bytes)
{
    std::string base64((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(Start(base64), Start(bytes), int(bytes.size()));
    return base64;
}

std::string DecodeBase64(std::string_view base64)
{
    std::string digits(base64);
    std::erase_if(digits, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
    const std::size_t end = std::min(digits.find('='), digits.size()), padding = digits.size() - end;
    Check(padding <= 2 && digits.find_first_not_of('=', end) == digits.npos, "malformed Base64");

    std::string bytes(digits.size() / 4 * 3, '\0');
    const int length = EVP_DecodeBlock(Start(bytes), Start(std::string_view(digits)), int(digits.size()));
    Check(length == int(bytes.size()) && digits.size() % 4 == 0, "malformed Base64");
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::optional<std::string> AesEncrypt(std::string_view text, std::string_view key)
{
    if (text.empty())
        return {};
    const EVP_CIPHER* cipher = key.size() == 16 ? EVP_aes_128_ecb()
        : key.size() == 24                      ? EVP_aes_192_ecb()
        : key.size() == 32                      ? EVP_aes_256_ecb()
                                                : nullptr;
    Check(cipher, "an AES key has 16, 24 or 32 bytes");

    std::string secret(text.size() + 16, '\0');
    int length = 0, rest = 0;
    const CipherContext context(EVP_CIPHER_CTX_new());
    EVP_EncryptInit_ex(context.get(), cipher, nullptr, Start(key), nullptr);
    EVP_EncryptUpdate(context.get(), Start(secret), &length, Start(text), int(text.size()));
    EVP_EncryptFinal_ex(context.get(), Start(secret) + length, &rest);
    secret.resize(length + rest);
    return EncodeBase64(secret);
}

std::string RSAEncrypt(std::string_view text)
{
    const Key key = ReadPublicKey(*rsaPublicKey);
    const KeyContext context(EVP_PKEY_CTX_new(key.get(), nullptr));
    EVP_PKEY_encrypt_init(context.get());
    EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING);

    std::string secret(EVP_PKEY_get_size(key.get()), '\0');
    std::size_t length = secret.size();
    Check(EVP_PKEY_encrypt(context.get(), Start(secret), &length, Start(text), text.size()) > 0,
        "the text is too long for the RSA key");
    secret.resize(length);
    return EncodeBase64(secret);
}
}

CALLS(MiscUtils::GetMD5HashFromFile, MiscUtils::GetMd5Hash, MiscUtils::GetSha1Hash, MiscUtils::GetSha256Hash,
    MiscUtils::Hex, MiscUtils::HmacSha1, MiscUtils::HmacSha256, MiscUtils::AesEncrypt, MiscUtils::RSAEncrypt)
