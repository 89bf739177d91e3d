#include "utils/Folders.h"
#include "stage/Script.h"
#include <cstdlib>

static Path data;

static Path Home(const char* variable, const char* otherwise)
{
    if (const char* set = std::getenv(variable); set && *set)
        return set;
    const char* home = std::getenv("HOME");
    return Path(home && *home ? home : "/tmp") + otherwise;
}

const Path& Folders::Data()
{
    if (data.empty())
        data = Home("XDG_DATA_HOME", "/.local/share") + "/pellavo";
    return data;
}

void Folders::SetData(const Path& folder) { data = folder; }

const Path& Folders::Program() { return ProgramFolder(); }

Path Folders::Pictures() { return Home("XDG_PICTURES_DIR", "/Pictures"); }

CALLS(Folders::Data, Folders::Program, Folders::Pictures)

CALLS(GlobalVariableUtils::ConfigFolderPath, GlobalVariableUtils::BundleFolderPath,
    GlobalVariableUtils::StreamingBundleFolderPath, GlobalVariableUtils::SpriteFolderPath,
    GlobalVariableUtils::ArchiveFolderPath, GlobalVariableUtils::APKFolderPath, GlobalVariableUtils::AudioFolderPath,
    GlobalVariableUtils::FilmFolderPath, GlobalVariableUtils::DrawFolderPath, GlobalVariableUtils::TextureFolderPath,
    GlobalVariableUtils::PrintScreenPath)
