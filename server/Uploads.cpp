#include "server/Uploads.h"
#include "utils/Hashes.h"
#include <algorithm>
#include <openssl/crypto.h>

namespace server {

std::string UploadSignature(const WebRequest& request, const std::string& key)
{
    const std::string date = request.Header("Date"), ofPage = request.Header("X-Date"); // A page may not set the first.
    const std::string text = request.method + "\n\n" + request.Header("Content-Type") + "\n"
        + (date.empty() ? ofPage : date) + "\n/" + request.path; // An own server has one bucket, without a name.
    return MiscUtils::EncodeBase64(MiscUtils::HmacSha1(key, text));
}

bool MayChange(const WebRequest& request, const std::string& key)
{
    constexpr std::string_view folders[] = { "/tivora_app/upload_file/", "/tivora_app/error_log/" };
    const std::string given = request.Header("Authorization"), right = ":" + UploadSignature(request, key);
    return !key.empty() && std::ranges::any_of(folders, [&](auto folder) { return request.path.starts_with(folder); })
        && given.size() > right.size()
        && !CRYPTO_memcmp(given.data() + given.size() - right.size(), right.data(), right.size());
}

}
