#pragma once
#include "framework/Web.h"

// Fetches files to their places on the device. Nothing is put there before it is whole.
class DownloadManager : public Component {
public:
    METHODS(Instance, DownloadFiles, DownloadFileAc, DownloadFilesUseThread, DownloadFileUseThread, CloseAllThread,
        IsThere, OriginOf)
    STATE(downloadList)

    struct BundleInfo {
        FIELDS(Url, Path, Length, md5)
        std::string Url, Path;
        int64_t Length = 0; // in bytes; 0: nobody has told
        std::string md5 {};
        bool operator==(const BundleInfo& other) const { return Url == other.Url; }
    };
    using Progress = std::function<void(float part)>;
    using Done = std::function<void()>;

    static Ref<DownloadManager> Instance();

    // One after the other, until all are there: those that failed are tried again after 2 s. When that does not help,
    // it ends, and `stuck` asks the person.
    using Stuck = std::function<void(bool isFull)>; // full: the device's storage
    void DownloadFiles(std::vector<BundleInfo> list, Progress progress, Done done, Stuck stuck = nullptr);
    void DownloadFileAc(BundleInfo info, std::function<void(bool isThere)> callback);

    // Large files, up to ten at a time. They go on where they were cut off, in this run or the next one.
    void DownloadFilesUseThread(const std::vector<BundleInfo>& list, Progress progress, Done done);
    void DownloadFileUseThread(const BundleInfo& info, Progress progress, Done done)
    {
        DownloadFilesUseThread({ info }, std::move(progress), std::move(done));
    }
    void CloseAllThread(); // What has come stays for the next time.

    static bool IsThere(const BundleInfo& info); // whole, and from that address

    // Where such a file came from, without the host: "/apk/2.8.0/loc_own.apk". Empty when nobody knows.
    static std::string OriginOf(const std::string& file);

private:
    struct DownloadItem;
    using Items = std::vector<std::shared_ptr<DownloadItem>>; // shared: the network hands them what arrives
    enum class Fetched { Kept, Lost, NoRoom };
    Routine DownloadFilesAc(std::vector<BundleInfo> list, Progress progress, Done done, Stuck stuck);
    Routine Fetch(BundleInfo info, std::function<void(Fetched)> callback);
    Routine DownloadInTurn(std::shared_ptr<Items> waiting);
    Routine Download(std::shared_ptr<DownloadItem> item);
    Routine DownloadProgress(Items items, Progress progress, Done done);

    Items downloadList;
};
