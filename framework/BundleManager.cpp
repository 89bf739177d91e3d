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

// Whether each row has what each row of the app's own copy has: the app reads it without asking. Where it reads rows as
// structs, they may lack columns, and capitals don't count.
static bool HasAllColumns(std::string_view name, const Json& table, const Json& own)
{
    if (own.Rows().empty() || table.IsObject())
        return own.Rows().empty();
    const Table* const described = Table::Find(name);
    return std::ranges::all_of(own.Rows()[0].Properties(), [&](const Json::Property& column) {
        const Table::Column* const known = described ? described->FindColumn(column.name) : nullptr;
        const auto has = [&](const Json& row) {
            return row.Find(column.name)
                || (known && known->reads && std::ranges::any_of(row.Properties(), [&](const Json::Property& one) {
                       return IsSameName(one.name, column.name);
                   }));
        };
        return (known && known->holds == Table::Optional) || std::ranges::all_of(table.Rows(), has)
            || !std::ranges::all_of(own.Rows(), has);
    });
}

std::optional<Json> BundleManager::GetCommonJsonData(std::string_view jsonName, std::string_view diretoryPath)
{
    HOTFIX_STATIC(jsonName, diretoryPath);
    const std::string path = std::string(diretoryPath) + "/Config/" + std::string(jsonName);
    const std::vector<std::string> files = FilesOf(path);
    Result<Json> table = Error { "there is none" };
    for (size_t i = 0; i < files.size(); ++i) {
        const Result<std::string> text = ReadFile(files[i]);
        table = text ? Json::Parse(*text) : text.error();
        const Result<std::string> ownText = i + 1 < files.size() ? ReadFile(files[i + 1]) : Error {};
        const Result<Json> own = ownText ? Json::Parse(*ownText) : ownText.error();
        if (table && (!own || HasAllColumns(jsonName, *table, *own)))
            return std::move(*table);
        SetAside(path);
    }
    if (!files.empty())
        WriteLog(LogKind::Error, std::string(jsonName) + ": " + table.error().text);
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

CALLS(BundleManager::Has, BundleManager::GetSpriteBundle, BundleManager::GetSprite, BundleManager::GetSprites,
    BundleManager::GetAnimationSprites, BundleManager::GetCommonJson, BundleManager::GetCommonJsonData,
    BundleManager::GetAudioClip, BundleManager::GetSceneObject, BundleManager::GetSceneObjectByUI,
    BundleManager::DownloadedFolder, BundleManager::PackagedFolder)
