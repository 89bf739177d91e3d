#include "net/OSSUtils.h"
#include "net/NetWorkConfigUtils.h"
#include "net/Transport.h"
#include "stage/HotFix.h"
#include "utils/Dates.h"
#include "utils/Hashes.h"
#include "utils/LogUtils.h"
#include "utils/Preferences.h"
#include <fmt/chrono.h>
#include <random>
#include <sstream>

constexpr std::string_view rootDirName = "tivora_app/";

std::string OSSUtils::PublicAddress(std::string_view filePath)
{
    return NetWorkConfigUtils::hosts.files + "/" + std::string(rootDirName).append(filePath);
}

std::string OSSUtils::AddressNow(std::string address)
{
    const size_t key = address.find("/" + std::string(rootDirName) + "upload_file/");
    return key == address.npos ? address : NetWorkConfigUtils::hosts.files + address.substr(key);
}

static std::string_view ContentType(UploadFileType type)
{
    switch (type) {
    case UploadFileType::ErrorLog:
    case UploadFileType::RuntimeLog:
        return "text/plain";
    case UploadFileType::Music:
        return "audio/wav";
    default:
        return "image/jpg";
    }
}

static std::string NewGuid()
{
    std::random_device random; // Not the game's source: names must never meet.
    std::string guid = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    for (char& letter : guid)
        if (letter == 'x')
            letter = "0123456789abcdef"[random() % 16];
    return guid;
}

static std::string NewKey(UploadFileType type, std::string_view ending)
{
    constexpr std::string_view folders[] = { "errorlog", "runtimelog", "user_photo", "share_pic", "feedback",
        "user_head", "music" };
    return fmt::format("upload_file/{}/{}.{}", folders[size_t(type)], NewGuid(), ending);
}

// The store knows the caller by a digest over what is asked, made with the secret.
static Transport::Request Signed(std::string method, const std::string& key, std::string_view type, std::string body)
{
    const OSSUtils::Store& store = OSSUtils::store;
    const std::string date = fmt::format("{:%a, %d %b %Y %H:%M:%S} GMT", CalendarOf(UtcNow()));
    const std::string text = fmt::format("{}\n\n{}\n{}\n/{}/{}", method, type, date, store.bucket, key);
    const std::string signature = MiscUtils::EncodeBase64(MiscUtils::HmacSha1(store.accessKeySecret, text));

    Transport::Request request { .url = (store.endpoint.empty() ? NetWorkConfigUtils::hosts.store : store.endpoint)
            + "/" + key,
        .method = std::move(method),
        .body = std::move(body),
        .headers = { { "Date", date }, { "Content-Type", std::string(type) } } };
    if (!store.accessKeyId.empty())
        request.headers["Authorization"] = "OSS " + store.accessKeyId + ":" + signature;
    return request;
}

// "one#two#": what was sent there and given to nobody yet; what was shared by a link
constexpr std::string_view unusedKey = "unusedUploads", sharedKey = "sharedUploads";

static void Note(std::string_view filePath, std::string_view key = unusedKey)
{
    const std::string noted = Preferences::GetText(key), entry = std::string(filePath) + "#";
    if (noted.find(entry) == noted.npos)
        Preferences::SetText(key, noted + entry);
}

static void Forget(std::string_view filePath)
{
    std::string unused = Preferences::GetText(unusedKey);
    if (const size_t at = unused.find(std::string(filePath) + "#"); at != unused.npos)
        Preferences::SetText(unusedKey, unused.erase(at, filePath.size() + 1));
}

void OSSUtils::Keep(std::string_view address)
{
    const size_t key = address.find(rootDirName);
    if (key == address.npos)
        return;
    const std::string_view filePath = address.substr(key + rootDirName.size());
    if (filePath.starts_with("upload_file/share_pic/")) // The account knows its other ones.
        Note(filePath, sharedKey);
    Forget(filePath);
}

std::string OSSUtils::Sent() { return Preferences::GetText(unusedKey) + Preferences::GetText(sharedKey); }

void OSSUtils::DeleteSent(const std::string& names)
{
    Preferences::SetText(unusedKey, names); // Without a network the next start goes on with it.
    DeleteUnused();
}

void OSSUtils::DeleteUnused(std::string_view folder)
{
    std::stringstream unused(Preferences::GetText(unusedKey));
    for (std::string filePath; std::getline(unused, filePath, '#');)
        if (filePath.starts_with(folder))
            Delete(std::string(rootDirName).append(filePath),
                [filePath](bool isGone) { isGone ? Forget(filePath) : Note(filePath); });
}

void OSSUtils::Upload(std::string_view filePath, std::string bytes, UploadFileType uploadFileType,
    std::function<void(bool isThere)> callback)
{
    if (uploadFileType != UploadFileType::ErrorLog && uploadFileType != UploadFileType::RuntimeLog) {
        Note(filePath);
        Preferences::Save(); // before it leaves: the app may end at any time
    }
    const std::string key = std::string(rootDirName).append(filePath);
    Transport::Current().Ask(Signed("PUT", key, ContentType(uploadFileType), std::move(bytes)),
        [filePath = std::string(filePath), callback = std::move(callback)](const Transport::Answer& answer) {
            if (!answer.IsFine()) // The status alone: an answer may repeat the signed request.
                LogUtils::LogError("上传" + filePath + "失败，" + std::to_string(answer.status), false);
            if (callback)
                callback(answer.IsFine());
        });
}

static void UploadTo(const std::string& key, std::string bytes, UploadFileType type, OSSUtils::Address callback)
{
    OSSUtils::Upload(key, std::move(bytes), type, [key, callback = std::move(callback)](bool isThere) {
        if (isThere && callback)
            callback(OSSUtils::PublicAddress(key));
    });
}

void OSSUtils::UploadLogErrorToOSS(const Path& file, Address callback)
{
    Result<std::string> bytes = ReadFile(file);
    if (!bytes)
        return LogUtils::LogError(bytes.error().text, false);
    UploadTo("error_log/" + file.substr(file.rfind('/') + 1), std::move(*bytes), UploadFileType::ErrorLog,
        std::move(callback));
}

void OSSUtils::UploadAllLog(std::string_view fileName, std::string bytes, std::function<void(bool)> callback)
{
    Upload(fmt::format("upload_file/errorLog/{}.log", fileName), std::move(bytes), UploadFileType::RuntimeLog,
        std::move(callback));
}

void OSSUtils::UploadFileToOSS(std::string bytes, UploadFileType uploadFileType, Address callback)
{
    UploadFilesToOSS({ std::move(bytes) }, uploadFileType, [callback = std::move(callback)](const auto& addresses) {
        if (callback)
            callback(addresses.empty() ? "" : addresses.front());
    });
}

void OSSUtils::UploadMusicToOSS(std::string bytes, UploadFileType uploadFileType, Address callback)
{
    UploadTo(NewKey(uploadFileType, "wav"), std::move(bytes), uploadFileType, std::move(callback));
}

void OSSUtils::UploadFilesToOSS(std::vector<std::optional<std::string>> files, UploadFileType uploadFileType,
    std::function<void(const std::vector<std::string>& addresses)> callback)
{
    struct Batch {
        std::vector<std::string> addresses; // empty where nothing has arrived
        size_t waiting;
        std::function<void(const std::vector<std::string>&)> callback;
        void End()
        {
            std::erase(addresses, "");
            if (callback)
                callback(addresses);
        }
    };
    std::erase(files, std::nullopt);
    const auto batch = std::make_shared<Batch>( // shared by the answers
        Batch { std::vector<std::string>(files.size()), files.size(), std::move(callback) });
    if (files.empty())
        return batch->End();
    for (size_t i = 0; i < files.size(); ++i) {
        const std::string key = NewKey(uploadFileType, "jpg");
        Upload(key, std::move(*files[i]), uploadFileType, [=](bool isThere) {
            if (isThere)
                batch->addresses[i] = OSSUtils::PublicAddress(key);
            if (--batch->waiting == 0)
                batch->End();
        });
    }
}

void OSSUtils::Delete(std::string key, std::function<void(bool isGone)> callback)
{
    Transport::Current().Ask(Signed("DELETE", key, "", ""), [key, callback = std::move(callback)](const auto& answer) {
        constexpr int missing = 404;
        const bool isGone = answer.IsFine() || answer.status == missing;
        if (!isGone)
            LogUtils::LogError(key + ": " + std::to_string(answer.status), false);
        if (callback)
            callback(isGone);
    });
}

CALLS(OSSUtils::UploadLogErrorToOSS, OSSUtils::UploadAllLog, OSSUtils::UploadMusicToOSS, OSSUtils::UploadFilesToOSS,
    OSSUtils::Upload, OSSUtils::PublicAddress, OSSUtils::AddressNow, OSSUtils::Delete, OSSUtils::Keep)
static const HotModule::Word upload { "OSSUtils.UploadFileToOSS", // nil: it has not arrived
    [](std::string bytes, UploadFileType type, std::function<void(std::optional<std::string>)> callback) {
        OSSUtils::UploadFileToOSS(std::move(bytes), type, [callback](const std::string& address) {
            callback(address.empty() ? std::nullopt : std::optional(address));
        });
    } };
