#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace server {
// What lies behind the server's public addresses. A key is an address without its first slash; one that leads out of
// the folders finds nothing and stores nothing.
struct Files {
    std::string uploads;              // Written and deleted by the app.
    std::vector<std::string> folders; // Only read.
    std::string package;              // The app's own bundles.

    std::optional<std::string> Read(const std::string& key) const;
    bool Write(const std::string& key, const std::string& bytes) const;
    bool Delete(const std::string& key) const;
    void DeleteAll(const std::string& beginning) const;                 // "folder/12_": each upload whose key begins so
    void DeleteOld(const std::set<std::string>& inFeedback = {}) const; // whose time is over
};
}
