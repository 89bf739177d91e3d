/*
 * Reads packed files from a folder and hands finders for sheets, templates, fonts, styles and
 * sounds to the stage. Names that are asked for are lowered first, so the files are expected in
 * lower case. Only the sounds are listed ahead, by path; their bytes are read when one is wanted.
 */
#include "stage/Assets.h"
#include "stage/Clip.h"
#include "stage/Template.h"
#include "stage/text/Font.h"
#include "stage/text/Style.h"
#include <filesystem>
#include <fstream>
#include <map>

static std::optional<std::string> Read(const std::string& file)
{
    std::error_code none;
    if (!std::filesystem::is_regular_file(file, none))
        return {};
    std::string bytes(std::filesystem::file_size(file, none), '\0');
    std::ifstream in(file, std::ios::binary);
    // A read that comes up short gives nothing, while an empty file gives an empty string.
    return in.read(bytes.data(), std::streamsize(bytes.size())) ? std::optional(bytes) : std::nullopt;
}

std::string LowerName(std::string_view name)
{
    std::string lower(name);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
    return lower;
}

void Assets::UseFolder(const std::string& folder)
{
    // "Common/Icon" is short for what all share; others give the whole name of their bundle.
    const auto find = [folder](std::string_view shared, std::string_view name) {
        // For sheets, "Common/Icon" is tried as common/icon in the folder first, then as
        // commonresources/sprite/common/icon.
        std::optional<std::string> bytes = Read(folder + "/" + LowerName(name));
        return bytes ? bytes : Read(folder + std::string(shared) + LowerName(name));
    };
    const Filler sheets(findSheet, [find](std::string_view name) { return find("/commonresources/sprite/", name); });
    const Filler templates(Template::find, [find](std::string_view name) { return find("/prefab/", name); });
    const Filler fonts(Font::file, [folder](std::string_view name) { return folder + "/font/" + LowerName(name); });
    const Filler styles(TextStyle::list, [folder] { return Read(folder + "/style/text").value_or(""); });

    std::map<std::string, std::string> sounds; // by their last name: "gameright"
    // Walking a folder that does not exist would throw.
    if (std::filesystem::is_directory(folder))
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && entry.path().string().find("/audio/") != std::string::npos)
                sounds.emplace(entry.path().filename(), entry.path());
    // The finder owns the list of paths, since it is used after this call has returned. Of two
    // sounds with the same file name, the first one met stays.
    const Filler clips(Clip::find, [sounds = std::move(sounds)](std::string_view name) -> std::optional<std::string> {
        const auto sound = sounds.find(LowerName(name));
        return sound == sounds.end() ? std::nullopt : Read(sound->second);
    });
}
