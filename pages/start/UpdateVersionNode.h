#pragma once
#include "framework/DownloadManager.h"
#include "framework/Node.h"
#include "stage/Label.h"

class Picture;

// Shows over the start page how far the download of new content, or of a new installer, has come.
class UpdateVersionNode : public Node {
public:
    FIELDS(describeTxt, progressTxt, progressNumTxt, downLoadingProgress, star)
    METHODS(UpdateVersion, VersionUpdate, DownloadFiles, UpdateApk, BigVersionUpdate, DownloadAPK, OnInstallApp,
        AskOnMobileData, RefreshUpdateProgress)

    static void UpdateVersion(std::vector<DownloadManager::BundleInfo> list, std::string version, int64_t length);
    static void UpdateApk(std::string version, std::string apkSize); // in megabytes, as the server tells it
    void IntoOutLine() override;

private:
    static Ref<UpdateVersionNode> OpenOne();
    void AskOnMobileData(std::string size, std::function<void()> download);
    void VersionUpdate(std::vector<DownloadManager::BundleInfo> list, std::string version, int64_t length);
    void DownloadFiles(std::vector<DownloadManager::BundleInfo> list, std::string version, int64_t length);
    void BigVersionUpdate(std::string version, std::string size);
    void DownloadAPK(std::string version, std::string size);
    void OnInstallApp(std::string path);
    // On to the login. A module may also fetch something later, and the node may be closed by then.
    static void Finish(const std::string& version, Ref<UpdateVersionNode> node);
    void RefreshUpdateProgress(std::string_view describe, float progress, int64_t fileAllLength);

    Ref<Label> describeTxt, progressTxt, progressNumTxt;
    Ref<Picture> downLoadingProgress;
    Ref<Object> star; // runs ahead of the bar
};
