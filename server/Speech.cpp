#include "server/Speech.h"
#include "utils/Hashes.h"
#include "utils/Json.h"
#include <ctime>

namespace server {

namespace {

std::string SignatureOf(const WebRequest& request, const std::string& key)
{
    using namespace MiscUtils;
    const std::string timestamp = request.Header("X-TC-Timestamp");
    const std::time_t seconds = std::strtoll(timestamp.c_str(), nullptr, 10);
    std::tm utc;
    gmtime_r(&seconds, &utc);
    char date[16];
    std::strftime(date, sizeof date, "%Y-%m-%d", &utc);

    const std::string canonical = "POST\n/\n\ncontent-type:" + request.Header("Content-Type")
        + "\nhost:" + request.Header("Host") + "\n\ncontent-type;host\n" + GetSha256Hash(request.body);
    const std::string text =
        "TC3-HMAC-SHA256\n" + timestamp + "\n" + date + "/asr/tc3_request\n" + GetSha256Hash(canonical);
    return Hex(HmacSha256(HmacSha256(HmacSha256(HmacSha256("TC3" + key, date), "asr"), "tc3_request"), text));
}

std::string Response(std::string name, Json value)
{
    return Json(Json::Object { { "Response", Json::Object { { std::move(name), std::move(value) } } } }).Write();
}

std::string Failure(const std::string& code, const std::string& message)
{
    return Response("Error", Json::Object { { "Code", code }, { "Message", message } });
}

}

void Speech::Set(std::string heard, std::string code)
{
    const std::lock_guard guard(lock);
    text = std::move(heard);
    errorCode = std::move(code);
}

std::string Speech::Answer(const WebRequest& request, const Files& files)
{
    if (!request.Header("Authorization").ends_with("Signature=" + SignatureOf(request, key)))
        return Failure("AuthFailure.SignatureFailure", "The signature does not fit the request.");
    const Result<Json> body = Json::Parse(request.body);
    const std::string url = body ? body->TryGetString("Url", "") : "";
    // Recordings lie in this server's own store, whatever name it was reached by.
    const size_t host = url.find("://");
    const size_t path = host == std::string::npos ? host : url.find('/', host + 3);
    auto recording = path == std::string::npos ? std::nullopt : files.Open(url.substr(path + 1));
    constexpr std::string_view begin = "RIFF";
    if (!recording || recording->Next(begin.size()) != begin)
        return Failure("FailedOperation.ErrorDownFile", "There is no recording at this address.");

    const std::lock_guard guard(lock);
    if (!errorCode.empty())
        return Failure(errorCode, text);
    return Response("Result", text);
}

}
