#pragma once
#include "utils/Files.h"
#include <vector>

// Files and folders. What fails is told in the log and by the result, never thrown.
namespace MiscUtils {
bool CreateTextFile(const Path& filePath, std::string_view text);
bool CreateBytesFile(const Path& filePath, std::string_view bytes);
bool DeleteFile(const Path& file); // and the folders that it leaves empty

// `searchPattern`: "*.png"; left-overs of tools are passed over. isReplace empties the target first; isDeleteExist
// replaces files that are there already.
void CopyDirectory(const Path& source, const Path& target, bool isDeleteExist = true, bool isReplace = false,
    std::string_view searchPattern = "*");
enum class SearchOption { TopDirectoryOnly, AllDirectories };
std::vector<Path> GetFileInfoFromFolder(const Path& folder, SearchOption searchOption = SearchOption::TopDirectoryOnly,
    std::string_view searchPattern = "*");

// A name from outside, as part of a path: it may have folders, and cannot lead out of the one that it is put into.
std::string SafeName(std::string_view name);
}
