#include "games/framework/DownloadedTables.h"
#include "content/Table.h"
#include "framework/BundleManager.h"
#include "games/framework/SingleGameManager.h"
#include "utils/Files.h"
#include <cctype>
#include <filesystem>
#include <fmt/format.h>
#include <set>

static std::set<std::string> NamesIn(const std::string& root, int gameId)
{
    std::set<std::string> names;
    std::error_code missing;
    const std::string folder = root + fmt::format("game/singlegame/singlegame{}/config", gameId);
    for (const auto& file : std::filesystem::directory_iterator(folder, missing))
        names.insert(file.path().filename());
    return names;
}

static std::string PathOf(const std::string& table, int gameId)
{
    return fmt::format("Game/SingleGame/SingleGame{}/Config/{}", gameId, table);
}

static bool AreSound(int gameId)
{
    const auto read = [gameId](std::string_view table) {
        return SingleGameManager::GetGameJsonDataByGameId(table, std::to_string(gameId));
    };
    std::set<std::string> names = NamesIn(BundleManager::PackagedFolder(), gameId);
    names.merge(NamesIn(BundleManager::DownloadedFolder(), gameId));
    bool areSound = true;
    for (const std::string& name : names) {
        const Table* const table = Table::Find(name, fmt::format("SingleGame{}", gameId));
        const std::optional<Json> rows = table ? read(name) : std::nullopt;
        areSound &= !rows || table->IsSound(*rows, name, read);
    }
    return areSound;
}

void DownloadedTables::Check(int gameId)
{
    const std::set<std::string> all = NamesIn(BundleManager::DownloadedFolder(), gameId);
    const auto serves = [gameId](const std::string& name) {
        return BundleManager::FileOf(PathOf(name, gameId)).starts_with(BundleManager::DownloadedFolder());
    };
    if (std::ranges::any_of(all, serves) && !AreSound(gameId))
        SetAside(gameId);
}

bool DownloadedTables::SetAside(int gameId)
{
    bool hadCome = false;
    for (const std::string& name : NamesIn(BundleManager::DownloadedFolder(), gameId))
        hadCome |= BundleManager::SetAside(PathOf(name, gameId));
    return hadCome;
}

std::optional<Json> DownloadedTables::Own(std::string_view table, std::string_view gameId)
{
    std::string name = fmt::format("game/singlegame/singlegame{}/config/{}", gameId, table);
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    const Result<std::string> text = ReadFile(BundleManager::PackagedFolder() + name);
    Result<Json> rows = text ? Json::Parse(*text) : text.error();
    return rows ? std::optional(std::move(*rows)) : std::nullopt;
}
