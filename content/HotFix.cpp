/*
 * Packs a module and its symbols into one signed string and takes it apart again. The 64 bytes of
 * the signature come first, then four of length, so the module begins at byte 68. Writer and
 * reader must keep to the same layout, as the signature covers everything behind it.
 */
#include "content/HotFix.h"
#include "utils/Files.h"
#include <cstring>
#include <memory>
#include <openssl/evp.h>
#include <openssl/pem.h>

std::string publisherKey = PUBLISHER_KEY;

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Digest = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;
static constexpr size_t signatureLength = 64; // Ed25519

// The BIO reads the string's own memory, so `pem` must outlive the call. A text that is no key
// gives a null Key.
template <class Read> static Key ReadKey(const std::string& pem, Read read)
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> text(BIO_new_mem_buf(pem.data(), int(pem.size())), BIO_free);
    return { read(text.get(), nullptr, nullptr, nullptr), EVP_PKEY_free };
}

static const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

// The bundle: the signature of all that follows, the module's length, the module, the symbols.
std::string WriteHotFix(const HotFix& hotFix, const std::string& privateKeyFile)
{
    const Result<std::string> pem = ReadFile(privateKeyFile);
    const Key key = ReadKey(pem ? *pem : "", PEM_read_bio_PrivateKey);
    const Digest digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    const uint32_t length = uint32_t(hotFix.module.size());
    std::string signedPart(reinterpret_cast<const char*>(&length), sizeof length);
    signedPart += hotFix.module + hotFix.symbols;

    std::string signature(signatureLength, '\0');
    size_t written = signatureLength;
    // Ed25519 does its own hashing, hence no digest is named and the data is signed in one call.
    if (!key || !EVP_DigestSignInit(digest.get(), nullptr, nullptr, nullptr, key.get())
        || !EVP_DigestSign(
            digest.get(), reinterpret_cast<uint8_t*>(signature.data()), &written, Bytes(signedPart), signedPart.size()))
        return {};
    return signature + signedPart;
}

std::optional<HotFix> ReadHotFix(std::string_view bundle)
{
    uint32_t length;
    if (bundle.size() < signatureLength + sizeof length)
        return {};
    const std::string_view signature = bundle.substr(0, signatureLength), signedPart = bundle.substr(signatureLength);
    const Key key = ReadKey(publisherKey, PEM_read_bio_PUBKEY);
    const Digest digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // Errors can be negative, which would count as true, so only 1 is accepted.
    if (!key || EVP_DigestVerifyInit(digest.get(), nullptr, nullptr, nullptr, key.get()) != 1
        || EVP_DigestVerify(digest.get(), Bytes(signature), signature.size(), Bytes(signedPart), signedPart.size())
            != 1)
        return {};

    std::memcpy(&length, signedPart.data(), sizeof length);
    const std::string_view texts = signedPart.substr(sizeof length);
    // A start beyond the end would throw, hence the min; the symbols are whatever follows the
    // module.
    return HotFix { std::string(texts.substr(0, length)),
        std::string(texts.substr(std::min<size_t>(length, texts.size()))) };
}
