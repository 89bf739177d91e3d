#include "framework/FileTools.h"
#include "stage/Script.h"
#include "utils/LogUtils.h"
#include <filesystem>
#include <fnmatch.h>

namespace files = std::filesystem;

bool MiscUtils::CreateTextFile(const Path& filePath, std::string_view text) { return CreateBytesFile(filePath, text); }

bool MiscUtils::CreateBytesFile(const Path& filePath, std::string_view bytes)
{
    const Result<void> written = WriteFile(filePath, bytes);
    if (!written)
        LogUtils::LogError("创建文件失败：" + written.error().text, false);
    return bool(written);
}

template <class Iterator> static void Gather(const Path& folder, std::string_view pattern, std::vector<Path>& found)
{
    std::error_code error;
    for (Iterator entry(folder, files::directory_options::skip_permission_denied, error), end; !error && entry != end;
         entry.increment(error)) {
        const std::string name = entry->path().filename();
        if (entry->is_regular_file(error) && !name.ends_with(".meta") && !name.ends_with(".DS_Store")
            && fnmatch(std::string(pattern).c_str(), name.c_str(), 0) == 0)
            found.push_back(entry->path());
    }
}

std::vector<Path> MiscUtils::GetFileInfoFromFolder(
    const Path& folder, SearchOption searchOption, std::string_view searchPattern)
{
    std::vector<Path> found;
    if (searchOption == SearchOption::AllDirectories)
        Gather<files::recursive_directory_iterator>(folder, searchPattern, found);
    else
        Gather<files::directory_iterator>(folder, searchPattern, found);
    return found;
}

bool MiscUtils::DeleteFile(const Path& file)
{
    std::error_code error;
    files::remove(file, error);
    if (error) {
        WriteLog(LogKind::Error, "删除失效文件失败 " + file + ": " + error.message());
        return false;
    }
    for (files::path folder = files::path(file).parent_path(); !folder.empty() && !error; folder = folder.parent_path())
        files::remove(folder, error); // The first one that holds something stays, and all above it.
    return true;
}

void MiscUtils::CopyDirectory(
    const Path& source, const Path& target, bool isDeleteExist, bool isReplace, std::string_view searchPattern)
{
    std::error_code error;
    if (isReplace)
        files::remove_all(target, error);
    for (const Path& file : GetFileInfoFromFolder(source, SearchOption::AllDirectories, searchPattern)) {
        const files::path copy = files::path(target) / files::path(file).lexically_relative(source);
        files::create_directories(copy.parent_path(), error);
        files::copy_file(file, copy,
            isDeleteExist ? files::copy_options::overwrite_existing : files::copy_options::skip_existing, error);
        if (error)
            LogUtils::LogError("a file could not be copied: " + file + ": " + error.message(), false);
    }
}

std::string MiscUtils::SafeName(std::string_view name)
{
    name = name.substr(0, name.find('\0')); // where the system would end it
    std::string safe;
    while (!name.empty()) {
        const std::string_view part = name.substr(0, name.find('/'));
        name.remove_prefix(std::min(part.size() + 1, name.size()));
        if (!part.empty() && part != "." && part != "..")
            safe.append(safe.empty() ? "" : "/").append(part);
    }
    return safe;
}

CALLS(MiscUtils::CreateTextFile, MiscUtils::CreateBytesFile, MiscUtils::CopyDirectory, MiscUtils::GetFileInfoFromFolder,
    MiscUtils::SafeName)
