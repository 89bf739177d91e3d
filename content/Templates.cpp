/*
 * Checks every template of a build by reading it as the program would, with the lookups it needs
 * answered from the bundles. CheckTemplates installs static callbacks for sounds and templates,
 * reads the templates one by one and takes the callbacks away again. For each template
 * CheckTemplate adds a callback that tests named pictures and sounds, turns the reader's messages
 * into mistakes and then searches the raw text for unknown text ids. Sounds are read from the
 * packed folder, templates from the project, so the sounds have to be packed before this runs.
 */
#include "content/Templates.h"
#include "stage/Clip.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include <algorithm>
#include <cstdlib>
#include <fmt/format.h>
#include <sstream>

namespace packer {

// "panda" is the template's own picture, "Common/Icon/icon-home" one that all share.
static bool HasPicture(const Bundle& bundle, const Inventory& inventory, const std::string& name)
{
    // For a bundle "Game/Prefab/Main" the picture "panda" is looked up as
    // "Game/Sprite/DefaultLoad/panda", and after that among the common ones.
    const std::string own = bundle.name.substr(0, bundle.name.find("/Prefab/")) + "/Sprite/DefaultLoad/";
    return inventory.pictures.contains(Lower(own + name))
        || inventory.pictures.contains(Lower("CommonResources/Sprite/" + name));
}

static const Bundle* FindSound(const std::vector<Bundle>& bundles, std::string_view name)
{
    // The slash in front makes the whole last part of the name match: "pop" finds "Sound/pop" but
    // not "Sound/lollipop". The first match wins, and the result points into bundles.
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
        if (bundle.kind == Kind::Template && Lower(bundle.name) == Lower(std::string(name)))
            return *ReadFile(project + "/" + bundle.sources.front());
    return {};
}

// "@30000300672" stands for a text.
static void CheckTexts(const Path& file, const std::string& text, const Inventory& inventory, Mistakes& mistakes)
{
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number)
        for (size_t at = line.find("=@"); at != line.npos; at = line.find("=@", at + 2))
            if (const std::string id = line.substr(at + 2, line.find(' ', at) - at - 2); !inventory.texts.contains(id))
                mistakes.push_back({ file, number, "there is no text " + id });
}

static void CheckTemplate(const std::vector<Bundle>& bundles, const Bundle& bundle, const std::string& text,
    const Inventory& inventory, Mistakes& mistakes)
{
    const Path& file = bundle.sources.front();
    // Replaced for each template, because a picture's own folder depends on the bundle. An empty
    // answer means no objection, and types that want neither picture nor sound always get it.
    Template::checkNamed = [&](const Type& type, std::string_view value) -> std::string {
        const std::string name(value);
        const bool isPicture = type.wants.find("picture") != type.wants.npos;
        const bool isSound = type.wants.find("sound") != type.wants.npos;
        if ((isPicture && !HasPicture(bundle, inventory, name)) || (isSound && !FindSound(bundles, name)))
            return fmt::format("there is no {} {}", isPicture ? "picture" : "sound", name);
        return {};
    };
    const Ref<Object> tree = Template::Read(text, file, [&](const std::string& mistake) { // "FILE:7: …"
        // With the file "a.txt" the message "a.txt:7: bad" has its number at 6. atoi stops at the
        // colon, and the text begins two places after it. Searching from the number on keeps a
        // colon in the path from being taken for the end.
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
    // These callbacks refer to the arguments of this call, so they must be cleared before it
    // returns; a later call through them would use what is gone.
    Clip::find = [&](std::string_view name) -> std::optional<std::string> {
        const Bundle* sound = FindSound(bundles, name);
        const Result<std::string> bytes = ReadFile(sound ? packed + "/" + Lower(sound->name) : "");
        return bytes ? std::optional(*bytes) : std::nullopt;
    };
    Template::find = [&](std::string_view name) { return FindTemplate(project, bundles, name); };
    Template::Refresh(); // Those that others use are kept from the last time.
    for (const Bundle& bundle : bundles)
        if (bundle.kind == Kind::Template)
            CheckTemplate(bundles, bundle, *ReadFile(project + "/" + bundle.sources.front()), inventory, mistakes);
    Scene::RemoveDestroyed();
    Clip::find = nullptr;
    Template::find = nullptr;
    Template::checkNamed = nullptr;
}
}
