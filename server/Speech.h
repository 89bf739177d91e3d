#pragma once
#include "server/Files.h"
#include "server/Web.h"

namespace server {
// Stands in for the service that turns a recording into text. It hears whatever it was told to hear.
class Speech {
public:
    // `text` is a sentence; with a code it is the message of an error.
    void Set(std::string text, std::string errorCode = "");

    std::string Answer(const WebRequest& request, const Files& files);

    std::string key = "development"; // The secret that signs the requests.

private:
    std::mutex lock;
    std::string text = "Apple.";
    std::string errorCode;
};
}
