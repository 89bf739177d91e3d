#include "stage/Assets.h"
#include "stage/Driver.h"
#include "tools/packer/Pictures.h"
#include <filesystem>

// start { drawings = "pages/video/src/drawings", … }: a folder of drawings that the app does not bring, as
// sprite=Drawings/sun; for films and pictures that are made by a script
static const Driver::Setting drawings { "drawings", std::string(),
    [](std::string folder) {
        if (folder.empty())
            return;
        std::vector<Path> files;
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            files.push_back(entry.path());
        packer::Mistakes mistakes;
        const std::string sheet = packer::PackPictures(".", files, mistakes);
        if (!mistakes.empty())
            throw std::runtime_error(mistakes.front().file + ": " + mistakes.front().text);
        Assets::findSheet = [sheet, findShipped = Assets::findSheet.Get()](
                                std::string_view name) { return name == "Drawings" ? sheet : findShipped(name); };
    } };
