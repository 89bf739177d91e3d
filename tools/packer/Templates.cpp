/*
 * Writes out the short names in a template's text, and tries each template by building its objects
 * once. CheckTemplates lends the stage its own lookups for sounds, templates and fonts, reads each
 * packed text through CheckTemplate, and takes the lookups back at the end. Templates and fonts
 * come from the project's sources but sounds from the packed folder, so sounds must be packed
 * first. Mistakes go to the caller's list with file and line.
 */
#include "tools/packer/Templates.h"
#include "stage/Clip.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include "stage/text/Font.h"
#include "stage/text/Style.h"
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <sstream>

namespace packer {

std::string PackTemplate(const Path& project, const Bundle& bundle)
{
    const std::filesystem::path source = bundle.sources.front(), folder = source.parent_path();
    // For x/templates/Home.txt and its piece x/templates/Home/Tile.txt alike, art becomes x/art;
    // the sheet is that of x/art/Home unless x/art has one itself.
    const bool isPiece = folder.parent_path().filename() == "templates"; // of the page or node that its folder names
    const std::filesystem::path art = (isPiece ? folder.parent_path() : folder).parent_path() / "art";
    const std::string beside = bundle.name.substr(0, bundle.name.rfind('/') + 1);
    std::string pictures = BundleOf(art / "x.svg"); // A game has one sheet, pages and nodes have one each.
    if (pictures.empty())
        pictures = BundleOf(art / (isPiece ? folder : source).stem() / "x.svg");
    std::string text = *ReadFile(project + "/" + bundle.sources.front());
    // Only a "./" right after "=" or "," is widened, so "../" stays as it is. "picture=./sun" gets
    // the sheet's name, "use=./Tile" the folder part of this template's own name.
    for (size_t at = text.find("./"); at != text.npos; at = text.find("./", at + 1))
        if (at > 0 && (text[at - 1] == '=' || text[at - 1] == ','))
            text.replace(at, 2, std::string_view(text).substr(0, at).ends_with(" use=") ? beside : pictures + "/");
    return text;
}

// "Common/Icon/icon-home" is short for what all share.
static bool HasPicture(const Inventory& inventory, const std::string& name)
{
    return inventory.pictures.contains(Lower(name))
        || inventory.pictures.contains(Lower("CommonResources/Sprite/" + name));
}

static bool HasStyle(const Path& project, const std::string& name)
{
    // The line break put in front lets the first style match like the others, and the space behind
    // keeps Title from matching a style TitleSmall.
    const Result<std::string> styles = ReadFile(project + "/content/styles/Text.txt");
    return styles && ("\n" + *styles).find("\n" + name + " ") != styles->npos;
}

static const Bundle* FindSound(const std::vector<Bundle>& bundles, std::string_view name)
{
    // The slash makes whole parts of the name match: "Tick" finds ".../tick", not ".../bigtick".
    // The first match wins, and the pointer holds only while the vector stays unchanged.
    const std::string end = "/" + Lower(std::string(name));
    const auto found = std::ranges::find_if(bundles, [&](const Bundle& bundle) {
        const bool isHeard = bundle.kind == Kind::Sound || bundle.kind == Kind::Music || bundle.kind == Kind::Line;
        return isHeard && Lower(bundle.name).ends_with(end);
    });
    return found == bundles.end() ? nullptr : &*found;
}

static std::optional<std::string> FindTemplate(
    const Path& project, const std::vector<Bundle>& bundles, std::string_view name)
{
    for (const Bundle& bundle : bundles)
        if (bundle.kind == Kind::Template
            && (IsSameName(bundle.name, name) || IsSameName(bundle.name, "Prefab/" + std::string(name))))
            return PackTemplate(project, bundle);
    return {};
}

// "@30000300672" stands for a text.
static void CheckTexts(const Path& file, const std::string& text, const Inventory& inventory, Mistakes& mistakes)
{
    std::istringstream lines(text);
    std::string line;
    // An id with no space behind it runs to the end of the line: find gives npos, and substr cuts
    // the huge count to what is left.
    for (int number = 1; std::getline(lines, line); ++number)
        for (size_t at = line.find("=@"); at != line.npos; at = line.find("=@", at + 2))
            if (const std::string id = line.substr(at + 2, line.find(' ', at) - at - 2); !inventory.texts.contains(id))
                mistakes.push_back({ file, number, "there is no text " + id });
}

static void CheckTemplate(const Path& project, const std::vector<Bundle>& bundles, const Bundle& bundle,
    const std::string& text, const Inventory& inventory, Mistakes& mistakes)
{
    const Path& file = bundle.sources.front();
    // Pictures and sounds are told by the words in their type's wants, so another type with such a
    // word there is checked too. Styles are told by the address of their type.
    Template::checkNamed = [&](const Type& type, std::string_view value) -> std::string {
        const std::string name(value);
        const bool isPicture = type.wants.find("picture") != type.wants.npos;
        const bool isSound = type.wants.find("sound") != type.wants.npos;
        if ((isPicture && !HasPicture(inventory, name)) || (isSound && !FindSound(bundles, name)))
            return fmt::format("there is no {} {}", isPicture ? "picture" : "sound", name);
        if (&type == &Value<StyleName>::type && !HasStyle(project, name))
            return fmt::format("there is no text style {}; they stand in content/styles/Text.txt", name);
        return {};
    };
    const Ref<Object> tree = Template::Read(text, file, [&](const std::string& mistake) { // "FILE:7: …"
        // With the file "a.txt" and the mistake "a.txt:7: bad", number is 6, end is 7, and the
        // text starts at 9.
        const size_t number = file.size() + 1, end = mistake.find(": ", number);
        mistakes.push_back({ file, std::atoi(mistake.c_str() + number), mistake.substr(end + 2) });
    });
    if (tree)
        tree->Destroy();
    CheckTexts(file, text, inventory, mistakes);
}

void CheckTemplates(const Path& project, const Path& packed, const std::vector<Bundle>& bundles,
    const Inventory& inventory, Mistakes& mistakes)
{
    Clip::find = [&](std::string_view name) -> std::optional<std::string> {
        const Bundle* sound = FindSound(bundles, name);
        const Result<std::string> bytes = ReadFile(sound ? packed + "/" + Lower(sound->name) : "");
        return bytes ? std::optional(*bytes) : std::nullopt;
    };
    Template::find = [&](std::string_view name) { return FindTemplate(project, bundles, name); };
    Font::file = [&](std::string_view name) {
        const Path file = fmt::format("{}/content/fonts/{}", project, name);
        return std::filesystem::exists(file + ".ttf") ? file + ".ttf" : file + ".txt";
    };
    Template::Refresh(); // Those that others use are kept from the last time.
    for (const Bundle& bundle : bundles)
        if (bundle.kind == Kind::Template)
            CheckTemplate(project, bundles, bundle, PackTemplate(project, bundle), inventory, mistakes);
    Scene::RemoveDestroyed();
    // The lookups refer to this call's arguments, so they must not stay behind when it returns.
    Clip::find = nullptr;
    Template::find = nullptr;
    Font::file = nullptr;
    Template::checkNamed = nullptr;
}
}
