#pragma once
#include "stage/Fields.h"
#include "utils/Files.h"
#include <functional>
#include <optional>
#include <vector>

enum class UploadFileType { ErrorLog, RuntimeLog, User_Photo, Share_Pic, Feedback, User_Head, Music };
CHOICES(UploadFileType, ErrorLog, RuntimeLog, User_Photo, Share_Pic, Feedback, User_Head, Music)

// Puts files where the server and others can see them, and tells their public address. Nothing here waits: what is
// handed in is called when the store has answered, and only for what has arrived.
struct OSSUtils {
    using Address = std::function<void(const std::string& address)>;

    static void UploadLogErrorToOSS(const Path& file, Address callback);
    static void UploadAllLog(std::string_view fileName, std::string bytes, std::function<void(bool)> callback);
    // A picture; an empty address tells that it has not arrived.
    static void UploadFileToOSS(std::string bytes, UploadFileType uploadFileType, Address callback);
    static void UploadMusicToOSS(std::string bytes, UploadFileType uploadFileType, Address callback);
    // The addresses of those that have arrived, in order. Missing ones are skipped.
    static void UploadFilesToOSS(std::vector<std::optional<std::string>> files, UploadFileType uploadFileType,
        std::function<void(const std::vector<std::string>& addresses)> callback);

    static void Upload(std::string_view filePath, std::string bytes, UploadFileType uploadFileType,
        std::function<void(bool isThere)> callback);
    static std::string PublicAddress(std::string_view filePath);
    // Where a file lies today that had this address once: the app's own server has another port at each start.
    static std::string AddressNow(std::string address);
    static void Delete(std::string key, std::function<void(bool isGone)> callback = nullptr); // "tivora_app/…", whole

    // Pictures and recordings lie where everybody finds them who knows their address. What nobody was given is deleted,
    // at the latest when the app starts again: so whoever has handed an address on says that it must stay.
    static void Keep(std::string_view address);
    static void DeleteUnused(std::string_view folder = ""); // "upload_file/music/": recordings alone
    // All names of what lies there and came from this device, also what was shared by a link. An account that ends asks
    // for them before it empties the preferences, and has them deleted.
    static std::string Sent();
    static void DeleteSent(const std::string& names);

    // Settings of the build. The secret goes into no log.
    struct Store {
        std::string endpoint; // "https://bucket.region.example"; none: the server's own
        std::string bucket, accessKeyId, accessKeySecret;
    };
    static inline Store store;
};
