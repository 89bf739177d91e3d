#include "server/Uploads.h"
#include "utils/Hashes.h"
#include <algorithm>
#include <openssl/crypto.h>
#include <openssl/hmac.h>

std::string UploadSignature(const WebRequest& request, const std::string& key)
{
    const std::string text = request.method + "\n\n" + request.Header("Content-Type") + "\n" + request.Header("Date")
        + "\n/" + request.path; // An own server has one bucket, without a name.
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    HMAC(EVP_sha1(), key.data(), static_cast<int>(key.size()), reinterpret_cast<const unsigned char*>(text.data()),
        text.size(), digest, &size);
    return MiscUtils::EncodeBase64({ reinterpret_cast<const char*>(digest), size });
}

bool MayChange(const WebRequest& request, const std::string& key)
{
    constexpr std::string_view folders[] = { "/tivora_app/upload_file/", "/tivora_app/error_log/" };
    const std::string given = request.Header("Authorization"), right = ":" + UploadSignature(request, key);
    return !key.empty() && std::ranges::any_of(folders, [&](auto folder) { return request.path.starts_with(folder); })
        && given.size() > right.size()
        && !CRYPTO_memcmp(given.data() + given.size() - right.size(), right.data(), right.size());
}
