#include "framework/NewContent.h"
#include "framework/BundleManager.h"
#include "framework/FileTools.h"
#include "stage/Log.h"
#include "utils/Folders.h"
#include <filesystem>

Path NewContent::Folder() { return Folders::Data() + "/bundles/coming/"; }

// While this file is there, a take-over is under way. It holds the names of what goes.
static Path ObsoleteList() { return Folders::Data() + "/bundles/obsolete"; }

// Whatever of it was done already may be done again.
void NewContent::FinishTakeOver()
{
    const Result<std::string> obsolete = ReadFile(ObsoleteList());
    if (!obsolete)
        return;
    const Path folder = BundleManager::DownloadedFolder(), coming = Folder();
    bool isWhole = true;
    for (size_t at = 0, end; (end = obsolete->find('\0', at)) != obsolete->npos; at = end + 1)
        isWhole &= MiscUtils::DeleteFile(folder + obsolete->substr(at, end - at));
    for (const Path& file : MiscUtils::GetFileInfoFromFolder(coming, MiscUtils::SearchOption::AllDirectories)) {
        const std::filesystem::path place = folder + file.substr(coming.size());
        std::error_code error;
        std::filesystem::create_directories(place.parent_path(), error);
        std::filesystem::rename(file, place, error);
        if (error)
            WriteLog(LogKind::Error, "cannot take over " + file + ": " + error.message());
        isWhole &= !error;
    }
    std::error_code ignored;
    if (!isWhole) // Half of it is worse than none: what the app has brought serves.
        std::filesystem::remove_all(folder, ignored);
    std::filesystem::remove_all(coming, ignored);
    std::filesystem::remove(ObsoleteList(), ignored);
}

bool NewContent::TakeOver(const std::vector<std::string>& obsolete)
{
    std::string names;
    for (const std::string& name : obsolete)
        names.append(name) += '\0';
    const Result<void> begun = WriteFile(ObsoleteList(), names);
    if (begun)
        FinishTakeOver();
    else
        WriteLog(LogKind::Error, begun.error().text);
    return bool(begun);
}
