#pragma once
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace server {
// What is still to be read of an open file. It is read while it is sent: whole, an installer would lie in memory once
// for each phone that fetches it.
struct FileRest {
    std::shared_ptr<const int> handle {}; // Shared, since answers are copied; the last one closes it.
    size_t at = 0, length = 0;

    std::string Next(size_t most); // Shorter than it should be when the file is.
};

// What lies behind the server's public addresses. A key is an address without its first slash; one that leads out of
// the folders finds nothing and stores nothing.
struct Files {
    std::string uploads;              // Written and deleted by the app.
    std::vector<std::string> folders; // Only read.
    std::string package;              // The app's own bundles.

    std::optional<FileRest> Open(const std::string& key) const; // Throws when too many are open.
    bool Write(const std::string& key, const std::string& bytes) const;
    std::optional<size_t> Delete(const std::string& key) const; // How long it was; none when there was no such file.
    void DeleteAll(const std::string& beginning) const;         // "folder/12_": each upload whose key begins so
    void DeleteOld(const std::set<std::string>& inFeedback = {}) const; // whose time is over
};
}
