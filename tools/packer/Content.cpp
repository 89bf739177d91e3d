/*
 * Finds the content files of a project and decides by their paths which bundle each goes into.
 * FindBundles takes them in a fixed order, holds each path without its ending against the rows of
 * places, and joins files that arrive at the same name. Lists of spoken lines and levels are put
 * aside and worked in last, because they must see which bundles the other files have made. The map
 * is keyed by names in lower case, so spellings that differ only in case share a bundle.
 */
#include "tools/packer/Content.h"
#include <algorithm>
#include <cctype>
#include <filesystem>
#include <map>
#include <sstream>
#include <utility>

namespace packer {
namespace files = std::filesystem;

// Where the files of a folder go, without their endings. The first row that fits holds; {1} stands for the first star.
struct Place {
    std::string_view files, bundle;
    Kind kind;
};
static constexpr Place places[] = {
    // What all share: here, and in the folder `common` of whoever adds to it
    { "content/fonts/*", "Font/{1}", Kind::Plain },
    { "content/hotfix/*", "CommonResources/HotFix", Kind::HotFix },
    { "content/styles/*", "Style/{1}", Kind::Plain },
    { "content/licences/*", "Licences/{1}", Kind::Plain },
    { "content/materials/*", "Shader/{1}", Kind::Picture },
    { "content/rendertextures/*", "RenderTexture/{1}", Kind::Plain },
    { "content/templates/**", "Prefab/{1}", Kind::Template },
    { "content/tables/*", "CommonResources/Config/{1}", Kind::Table },
    { "content/art/**/*", "CommonResources/Sprite/{1}", Kind::Picture },
    { "content/sounds/*", "CommonResources/Audio/Sound/{1}", Kind::Sound },
    { "content/music/*", "CommonResources/Audio/Music/{1}", Kind::Music },
    { "**/common/templates/**", "Prefab/{2}", Kind::Template },
    { "**/common/tables/*", "CommonResources/Config/{2}", Kind::Table },
    { "**/common/art/**/*", "CommonResources/Sprite/{2}", Kind::Picture },
    { "**/common/sounds/*", "CommonResources/Audio/Sound/{2}", Kind::Sound },
    { "**/common/music/*", "CommonResources/Audio/Music/{2}", Kind::Music },
    // Games
    { "games/game*/teaching/*", "Prefab/GameTeaching/Game{1}/{2}", Kind::Template },
    { "games/game*/teaching/sounds/*", "Prefab/GameTeaching/Game{1}/Audio/Sound/{2}", Kind::Sound },
    { "games/game*/templates/**", "Game/SingleGame/SingleGame{1}/Prefab/{2}", Kind::Template },
    { "games/game*/tables/*", "Game/SingleGame/SingleGame{1}/Config/{2}", Kind::Table },
    { "games/game*/art/*", "Game/SingleGame/SingleGame{1}/Sprite/DefaultLoad", Kind::Picture },
    { "games/game*/sounds/*", "Game/SingleGame/SingleGame{1}/Audio/Sound/{2}", Kind::Sound },
    // Pages and nodes; their pictures and tables lie in a folder named after them
    { "**/templates/*Page", "UIResources/Page/{2}Page/Prefab/{2}Page", Kind::Template },
    { "**/templates/*Page/*", "UIResources/Page/{2}Page/Prefab/{3}", Kind::Template },
    { "**/art/*Page/*", "UIResources/Page/{2}Page/Sprite/DefaultLoad", Kind::Picture },
    { "**/tables/*Page/*", "UIResources/Page/{2}Page/Config/{3}", Kind::Table },
    { "**/templates/*", "UIResources/Node/{2}/Prefab/{2}", Kind::Template },
    { "**/templates/*/*", "UIResources/Node/{2}/Prefab/{3}", Kind::Template },
    { "**/art/*/*", "UIResources/Node/{2}/Sprite/DefaultLoad", Kind::Picture },
    { "**/tables/*/*", "UIResources/Node/{2}/Config/{3}", Kind::Table },
    { "**/films/*", "CommonResources/Film/{2}", Kind::Plain },
    { "**/sounds/*", "CommonResources/Audio/Sound/{2}", Kind::Sound },
    { "**/music/*", "CommonResources/Audio/Music/{2}", Kind::Music },
};

// The folders that hold content, as far down as they may lie.
static constexpr std::string_view contentFolders[] = { "templates", "teaching", "tables", "art", "sounds", "music",
    "films", "fonts", "materials", "rendertextures", "styles", "licences", "hotfix" };
static constexpr std::string_view drawings[] = { ".svg", ".png", ".jpg" }, recordings[] = { ".ogg", ".wav", ".flac" };

// The ending comes with its dot and is compared as it is, so ".PNG" is no picture. Templates and
// plain files share the last row.
static bool CanPack(Kind kind, const std::string& ending)
{
    const auto isAmong = [&](const auto& endings) { return std::ranges::find(endings, ending) != std::end(endings); };
    return kind == Kind::Picture                     ? isAmong(drawings)
        : kind == Kind::Sound || kind == Kind::Music ? isAmong(recordings)
        : kind == Kind::Table                        ? ending == ".json" || ending == ".txt"
        : kind == Kind::HotFix                       ? ending == ".lua"
                                                     : ending == ".txt" || ending == ".ttf" || ending == ".mp4";
}

// Compares the text before the first star, then tries lengths for that star and leaves the rest to
// itself. Each failed try takes its own entry off again, so when this gives false, stars is as it
// was before.
static bool FitFrom(std::string_view pattern, std::string_view text, std::vector<std::string>& stars)
{
    const size_t star = pattern.find('*');
    if (star == pattern.npos)
        return pattern == text;
    if (!text.starts_with(pattern.substr(0, star)))
        return false;

    const bool isLong = pattern.substr(star).starts_with("**");
    const std::string_view rest = pattern.substr(star + (isLong ? 2 : 1));
    text.remove_prefix(star);
    // A single star ends before the next "/". Without one find gives npos, and min makes that the
    // whole text.
    const size_t most = isLong ? text.size() : std::min(text.find('/'), text.size());
    // The longest try comes first, the empty one last. For "Game*_*Config" and "Game7_2Config" the
    // first star starts with "7_2Config" and shrinks to "7", where "_" fits; the second then
    // shrinks from "2Config" to "2".
    for (size_t length = most + 1; length-- > 0;) {
        stars.emplace_back(text.substr(0, length));
        if (FitFrom(rest, text.substr(length), stars))
            return true;
        stars.pop_back();
    }
    return false;
}

// The whole text must fit. A pattern without stars that fits gives an empty list, which is not the
// same as none.
std::optional<std::vector<std::string>> Fit(std::string_view pattern, std::string_view text)
{
    std::vector<std::string> stars;
    if (FitFrom(pattern, text, stars))
        return stars;
    return {};
}

std::string Lower(std::string text)
{
    // tolower is undefined for negative values, which a plain char may have beyond ASCII; hence
    // the unsigned letter.
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

static std::string Fill(std::string_view bundle, const std::vector<std::string>& stars)
{
    std::string name(bundle);
    for (size_t i = 0; i < stars.size(); ++i) {
        const std::string mark = "{" + std::to_string(i + 1) + "}";
        // Replaces the mark wherever it stands, as {2} does twice in some rows. The search goes on
        // behind what was put in, so a star that holds such a mark itself cannot keep the loop
        // running.
        for (size_t at = name.find(mark); at != name.npos; at = name.find(mark, at + stars[i].size()))
            name.replace(at, mark.size(), stars[i]);
    }
    return name;
}

// game2 before game10; what lies in content/ before what others add.
static std::string SortKey(const Path& file)
{
    std::string key = file.starts_with("content/") ? "0" : "1", digits;
    // The zero at the end is no digit, so it also writes out a number that ends the name.
    for (const char letter : file + '\0') {
        if (std::isdigit(static_cast<unsigned char>(letter))) {
            digits += letter;
            continue;
        }
        // Numbers are filled up to 12 digits: 2 becomes 000000000002 and comes before
        // 000000000010, whereas as plain text "10" would come before "2".
        if (!digits.empty())
            key += std::string(12 - std::min<size_t>(digits.size(), 12), '0') + std::exchange(digits, "");
        key += letter;
    }
    return key;
}

static std::vector<Path> FindSources(const Path& project)
{
    std::vector<Path> found;
    for (const files::directory_entry& top : files::directory_iterator(project)) {
        const std::string name = top.path().filename();
        if (!top.is_directory() || name.starts_with('.') || name == "build" || name == "server")
            continue;
        constexpr auto followed = files::directory_options::follow_directory_symlink;
        for (const files::directory_entry& entry : files::recursive_directory_iterator(top, followed)) {
            // Works on the text of the path alone, so files behind a linked folder are named by
            // where the link lies.
            const Path file = entry.path().lexically_relative(project);
            // The slash in front asks for a folder above: "content/art/a.svg" counts, "art/a.svg"
            // does not.
            const bool isContent = std::ranges::any_of(contentFolders,
                [&](std::string_view folder) { return file.find("/" + std::string(folder) + "/") != file.npos; });
            const bool isCode = file.ends_with(".cpp") || file.ends_with(".h"); // games/teaching holds some.
            if (isContent && !isCode && entry.is_regular_file() && file.find("/src/") == file.npos
                && file.find("/tests/") == file.npos && !file.starts_with("tools/new/")) // what new games begin with
                found.push_back(file);
        }
    }
    // Folders are listed in no fixed order. Sorting settles the order in which sources are joined
    // and which spelling names a bundle.
    std::ranges::sort(found, {}, SortKey);
    return found;
}

// Sets bundle only when a row fits, which is why BundleOf gives an empty name otherwise.
static const Place* FindPlace(const Path& file, std::string& bundle)
{
    const std::string plain = file.substr(0, file.rfind('.'));
    for (const Place& place : places)
        if (const auto stars = Fit(place.files, plain)) {
            bundle = Fill(place.bundle, *stars);
            return &place;
        }
    return nullptr;
}

std::string BundleOf(const Path& file)
{
    std::string bundle;
    FindPlace(file, bundle);
    return bundle;
}

// Each line of a list of spoken lines becomes a sound of its own. A recording of the same name is its voice.
static void AddSpokenLines(
    const Path& project, const Path& list, std::map<std::string, Bundle>& bundles, Mistakes& mistakes)
{
    std::istringstream lines(*ReadFile(project + "/" + list));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        // A line that begins with a space has an empty name and is skipped like a blank one.
        const std::string name = line.substr(0, line.find(' '));
        if (name.empty() || name.starts_with('#'))
            continue;
        // The line gets the bundle that a recording beside the list would have: "hello" in
        // content/sounds/lines.txt becomes CommonResources/Audio/Sound/hello.
        const std::string bundle = BundleOf(files::path(list).replace_filename(name + ".ogg"));
        // Keeps the bundle if a recording has made it already. Only this function sets Kind::Line,
        // so finding that kind means that an earlier line took the name.
        Bundle& spoken = bundles.try_emplace(Lower(bundle), Bundle { bundle, Kind::Sound, {} }).first->second;
        if (spoken.kind == Kind::Line) {
            mistakes.push_back({ list, number, "a second line " + name + "; the first is in " + spoken.sources[0] });
            continue;
        }
        spoken.kind = Kind::Line;
        // The list goes in front of any recording; the message above counts on finding it at
        // sources[0].
        spoken.sources.insert(spoken.sources.begin(), list);
        spoken.line = line;
        spoken.lineNumber = number;
    }
}

// A game's levels.txt makes those of its tables that have no file of their own. Where the daily training has none, it
// plays the levels of free play.
static void AddLevels(const std::vector<Path>& lists, std::map<std::string, Bundle>& bundles)
{
    // Never replaces: a table with a file of its own is in the map already and stays.
    const auto add = [&](std::string name, const std::vector<Path>& sources) {
        bundles.try_emplace(Lower(name), Bundle { name, Kind::Table, sources });
    };
    for (const Path& list : lists) {
        // For games/game7/tables/levels.txt the star gives 7, and the tables become Game7_1Config,
        // Game7_1PassConfig and Game7ScoreToStar in the same Config folder.
        const std::string levels = BundleOf(list), game = Fit("Game/SingleGame/SingleGame*/**", levels)->front();
        for (const char* table : { "_1Config", "_1PassConfig", "ScoreToStar" })
            add(levels.substr(0, levels.rfind('/')) + "/Game" + game + table, { list });
    }
    // Goes over a copy, so that it does not meet the tables it adds. Those made just above are in
    // it: Game7_1PassConfig leads to Game7_2PassConfig, with "Pass" as the third star.
    for (const auto& [key, bundle] : std::map(bundles))
        if (const auto stars = Fit("Game/SingleGame/SingleGame*/Config/Game*_1*Config", bundle.name))
            add(Fill("Game/SingleGame/SingleGame{1}/Config/Game{2}_2{3}Config", *stars), bundle.sources);
}

std::vector<Bundle> FindBundles(const Path& project, Mistakes& mistakes)
{
    std::map<std::string, Bundle> bundles;
    std::vector<Path> lines, levels;
    for (const Path& file : FindSources(project)) {
        const files::path path = file;
        // These make no bundle and are no mistake either.
        if (path.filename() == "pictures.txt" || path.extension() == ".md")
            continue;
        if (path.filename() == "lines.txt" || path.filename() == "levels.txt") {
            (path.filename() == "lines.txt" ? lines : levels).push_back(file);
            continue;
        }
        std::string name;
        const Place* place = FindPlace(file, name);
        if (!place || !CanPack(place->kind, path.extension())) {
            mistakes.push_back({ file, 0, "no bundle is made of this file (licences lie in content/licences)" });
            continue;
        }
        // The first file of a name settles spelling and kind; later ones only add themselves as
        // sources.
        bundles.try_emplace(Lower(name), Bundle { name, place->kind, {} }).first->second.sources.push_back(file);
        if (path.extension() == ".ttf")
            bundles.try_emplace(Lower(name + "-Rare"), Bundle { name + "-Rare", place->kind, { file } });
    }
    for (const Path& list : lines)
        AddSpokenLines(project, list, bundles, mistakes);
    AddLevels(levels, bundles);

    // The map hands the bundles over in the order of their names in lower case.
    std::vector<Bundle> sorted;
    for (auto& [key, bundle] : bundles)
        sorted.push_back(std::move(bundle));
    return sorted;
}
}
