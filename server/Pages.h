#pragma once
#include "server/Desk.h"
#include "server/Files.h"
#include "server/ServerOptions.h"
#include "server/Speech.h"
#include "server/Web.h"
#include <atomic>

namespace server {
// All that is behind the server's port: the gate for messages, the status probe, files to get, put and delete, the two
// map requests and the speech recogniser.
class Pages {
public:
    using Send = std::function<void(const std::vector<Push>& pushes)>;

    Pages(Desk& desk, Troubles& troubles, Speech& speech, Files files, const ServerOptions& options, Send send);
    WebAnswer Answer(const WebRequest& request);
    bool IsUpload(const WebRequest& request) const; // Its head tells: only these may be large.
    void Announce(const std::string& newNotice);    // why the server rests; empty: it runs

private:
    WebAnswer FileAt(const std::string& key, const std::string& range) const;
    WebAnswer Gate(const WebRequest& web);
    WebAnswer Keep(const std::string& key, const WebRequest& upload);
    WebAnswer Delete(const std::string& key, const std::string& address);
    void TidyUp(); // once an hour

    Desk& desk;
    Troubles& troubles;
    Speech& speech;
    const Files files;
    std::mutex lock; // of the notice
    std::string notice;
    std::atomic<int64_t> tidiedAt = 0; // the hour
    const std::string uploadKey;
    const Send send;
    const bool isVerbose;
};
}
