#pragma once
#include "stage/PerRun.h"
#include "utils/Dates.h"
#include "utils/Files.h"
#include <functional>
#include <map>
#include <optional>

// Turns a recording into English text, by a service on the network. The recording lies in the object store until that
// has answered, and no longer.
struct SpeechRecognition {
    // Tells what was understood, or none when that failed: within 15 s after the upload.
    static void Recognise(std::string wav, std::function<void(const std::optional<std::string>& text)> heard);
    static inline PerRun<std::optional<std::string>>
        fed;               // For scripts: all is understood as this, and nobody is asked.
    static bool IsThere(); // Without its settings nothing is understood.
    // The service knows the caller by a digest over what is asked, made with the secret key. `endpoint` is its host.
    static std::map<std::string, std::string> BuildHeaders(std::string secretId, std::string secretKey,
        std::string service, std::string endpoint, std::string action, std::string version, DateTime utc,
        std::string requestPayload);

    // The service's settings lie in a file of the device, {"Host": …, "SecretId": …, "SecretKey": …}: in no
    // source, bundle or log.
    struct Service {
        std::string secretId, secretKey;
    };
    static inline Service service;
    static void ReadSettings(const Path& file);
};
