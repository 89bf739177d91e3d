#include "framework/BundleManager.h"
#include "content/Table.h"
#include "framework/EternalAppObject.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "stage/Assets.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Script.h"
#include "stage/Template.h"
#include "stage/text/Font.h"
#include "stage/text/Style.h"
#include "utils/Folders.h"
#include <charconv>
#include <filesystem>
#include <fmt/format.h>
#include <set>

// Capitals of the English alphabet only: names may be Chinese.
static std::string Lower(std::string_view name)
{
    std::string lower(name);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
    return lower;
}

std::string BundleManager::DownloadedFolder() { return GlobalVariableUtils::BundleFolderPath(); }
std::string BundleManager::PackagedFolder() { return GlobalVariableUtils::StreamingBundleFolderPath(); }

static PerRun<std::set<std::string>> setAside;

// The files that may serve a bundle, the better one first
static std::vector<std::string> FilesOf(std::string_view relativePath)
{
    const std::string name = Lower(relativePath);
    const bool isLocal = EternalAppObject::Instance && EternalAppObject::Instance->isLocalVersion;
    std::vector<std::string> files;
    if (!isLocal && !setAside->contains(name))
        files.push_back(BundleManager::DownloadedFolder() + name);
    files.push_back(BundleManager::PackagedFolder() + name);
    std::erase_if(files, [](const std::string& file) { return !std::filesystem::is_regular_file(file); });
    return files;
}

bool BundleManager::Has(std::string_view relativePath) { return !FilesOf(relativePath).empty(); }

std::string BundleManager::FileOf(std::string_view relativePath)
{
    const std::vector<std::string> files = FilesOf(relativePath);
    return files.empty() ? "" : files[0];
}

bool BundleManager::SetAside(std::string_view relativePath)
{
    if (FilesOf(relativePath).size() < 2)
        return false;
    WriteLog(LogKind::Error, "the downloaded copy cannot be used: " + std::string(relativePath));
    setAside->insert(Lower(relativePath));
    Template::Forget(relativePath);
    return true;
}

void BundleManager::TrustAll() { setAside->clear(); }

std::optional<std::string> BundleManager::Read(std::string_view relativePath)
{
    for (const std::string& file : FilesOf(relativePath)) {
        Result<std::string> bytes = ReadFile(file);
        if (bytes)
            return std::move(*bytes);
        WriteLog(LogKind::Error, "文件读取失败！path：" + bytes.error().text);
    }
    return {};
}

void BundleManager::Init()
{
    // Templates of the stage's own kind name what all share by its last part.
    const auto find = [](std::string_view shared) {
        return [shared](std::string_view name) {
            std::optional<std::string> bytes = Read(name);
            return bytes ? bytes : Read(std::string(shared).append(name));
        };
    };
    Assets::findSheet = [](std::string_view name) -> std::optional<std::string> {
        for (const std::string& path : { std::string(name), "CommonResources/Sprite/" + std::string(name) })
            while (std::optional<std::string> bytes = Read(path)) {
                if (FilesOf(path).size() < 2 || Sheet::Read(*bytes))
                    return bytes;
                SetAside(path);
            }
        return {};
    };
    Template::find = find("Prefab/");
    Template::setAside = [](std::string_view name) {
        return SetAside(name) || SetAside("Prefab/" + std::string(name));
    };
    Clip::find = [](std::string_view name) {
        std::optional<std::string> bytes = Read(name);
        for (const char* folder : { "CommonResources/Audio/Sound/", "CommonResources/Audio/Music/" })
            if (!bytes)
                bytes = Read(folder + std::string(name));
        return bytes;
    };
    Font::file = [](std::string_view name) {
        const std::vector<std::string> files = FilesOf("Font/" + std::string(name));
        return files.empty() ? std::string() : files[0];
    };
    TextStyle::list = [] { return Read("Style/Text").value_or(""); };
}

// ---- Pictures ----

SpriteBundle BundleManager::GetSpriteBundle(std::string_view filePath, std::string_view directoryPath)
{
    HOTFIX_STATIC(filePath, directoryPath);
    const std::string name = std::string(directoryPath) + "/Sprite/" + std::string(filePath);
    if (!Has(name))
        return nullptr;
    return Album::Load(Lower(directoryPath) == "commonresources" ? filePath : name); // as templates name it
}

Sprite BundleManager::GetSprite(std::string_view spriteName, const SpriteBundle& spriteBundle)
{
    HOTFIX_STATIC(spriteName, spriteBundle);
    return spriteBundle ? spriteBundle->Find(Lower(spriteName)) : Sprite();
}

std::vector<Sprite> BundleManager::GetSprites(const SpriteBundle& spriteBundle)
{
    HOTFIX_STATIC(spriteBundle);
    return spriteBundle ? spriteBundle->All() : std::vector<Sprite>();
}

std::vector<Sprite> BundleManager::GetAnimationSprites(
    std::string_view name, const std::vector<Sprite>& allAnimationSprites)
{
    HOTFIX_STATIC(name, allAnimationSprites);
    const std::string wanted = Lower(name);
    std::vector<std::pair<int, Sprite>> frames;
    for (const Sprite& sprite : allAnimationSprites) {
        std::string_view own = sprite.Name();
        own.remove_prefix(own.rfind('/') + 1);
        const size_t line = own.rfind('_');
        if (own != wanted && own.substr(0, line) != wanted)
            continue;
        int number = 0;
        if (line != own.npos)
            std::from_chars(own.data() + line + 1, own.data() + own.size(), number);
        frames.emplace_back(number, sprite);
    }
    std::ranges::stable_sort(frames, {}, &std::pair<int, Sprite>::first);
    std::vector<Sprite> sprites;
    for (auto& [number, sprite] : frames)
        sprites.push_back(std::move(sprite));
    return sprites;
}

// ---- Tables, sounds, templates ----

std::optional<std::string> BundleManager::GetCommonJson(std::string_view jsonName, std::string_view diretoryPath)
{
    HOTFIX_STATIC(jsonName, diretoryPath);
    return Read(std::string(diretoryPath) + "/Config/" + std::string(jsonName));
}

// What came by download has the columns that its readers ask for, and can be used. A game's tables are asked when it
// begins, all of them together.
static Result<Json> ReadDownloaded(std::string_view text, std::string_view name, std::string_view folder)
{
    Result<Json> rows = Json::Parse(text);
    const Table* const table = Table::Find(name, folder);
    if (!rows || !table)
        return rows;
    if (!rows->IsArray() || !std::ranges::all_of(rows->Rows(), &Json::IsObject))
        return Error { "rows are wanted" };
    Json whole = table->Complete(*rows);
    const auto read = [folder](std::string_view other) { return BundleManager::GetCommonJsonData(other, folder); };
    if (!Lower(folder).starts_with("game/") && !table->IsSound(whole, name, read, Table::OddCell::LeftOut))
        return Error { "it cannot be used" };
    return whole;
}

std::optional<Json> BundleManager::GetCommonJsonData(std::string_view jsonName, std::string_view diretoryPath)
{
    HOTFIX_STATIC(jsonName, diretoryPath);
    const std::string path = std::string(diretoryPath) + "/Config/" + std::string(jsonName);
    for (const std::string& file : FilesOf(path)) {
        const Result<std::string> text = ReadFile(file);
        Result<Json> table = !text                 ? text.error()
            : file.starts_with(DownloadedFolder()) ? ReadDownloaded(*text, jsonName, diretoryPath)
                                                   : Json::Parse(*text);
        if (table)
            return std::move(*table);
        WriteLog(LogKind::Error, fmt::format("{}: {}", jsonName, table.error().text));
        SetAside(path);
    }
    return {};
}

Clip BundleManager::GetAudioClip(
    std::string_view soundName, std::string_view soundType, std::string_view directoryPath, std::string_view path)
{
    HOTFIX_STATIC(soundName, soundType, directoryPath, path);
    const std::string name(soundName), type(soundType), common = "CommonResources/Audio/" + type + "/";
    const std::string own =
        path.empty() ? std::string(directoryPath) + "/Audio/" + type + "/" : common + std::string(path) + "/";
    for (const std::string& folder : { own, common })
        if (std::optional<std::string> bytes = Read(folder + name))
            return Clip::Read(name, std::move(*bytes));
    return {};
}

Ref<Object> BundleManager::GetSceneObject(std::string_view gameObjectName, std::string_view directoryPath)
{
    HOTFIX_STATIC(gameObjectName, directoryPath);
    return GetSceneObjectByUI("Prefab/" + std::string(directoryPath) + "/" + std::string(gameObjectName));
}

Ref<Object> BundleManager::GetSceneObjectByUI(std::string_view gameObjectPath)
{
    HOTFIX_STATIC(gameObjectPath);
    if (!Has(gameObjectPath))
        return nullptr;
    const Ref<Object> made = Template::Make(gameObjectPath, nullptr);
    if (made)
        made->name = FrameworkNecessaryUtils::NameOf(gameObjectPath);
    return made;
}

static const HotModule::Word sprites { "BundleManager.GetSprites", // nil: there is no such bundle
    [](SpriteBundle bundle) { return bundle ? std::optional(BundleManager::GetSprites(bundle)) : std::nullopt; } };
CALLS(BundleManager::Has, BundleManager::GetSpriteBundle, BundleManager::GetSprite, BundleManager::GetAnimationSprites,
    BundleManager::GetCommonJson, BundleManager::GetCommonJsonData, BundleManager::GetAudioClip,
    BundleManager::GetSceneObject, BundleManager::GetSceneObjectByUI, BundleManager::DownloadedFolder,
    BundleManager::PackagedFolder)
