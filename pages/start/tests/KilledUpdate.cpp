#include "framework/EternalAppObject.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "stage/Scene.h"
#include "tools/server/DirectTransport.h"
#include "utils/Folders.h"
#include "utils/Hashes.h"
#include "utils/Json.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

static const Path root = testing::TempDir() + "update-" + std::to_string(getpid());
static const Path bundles = root + "/data/bundles/Android/";

// The app from its start to the login, in a process of its own.
[[noreturn]] static void Play()
{
    Folders::SetData(root + "/data");
    MiscUtils::networkState = [] { return true; };
    server::DirectServer server(
        server::ServerOptions { .folder = root + "/server", .files = { root + "/offered" } },
        [] { return int64_t(Clock::WallSeconds() * 1000); }, std::mt19937_64());
    Transport::Use(std::make_unique<server::DirectTransport>(server));
    EternalAppObject::Create();
    RuntimeTool::KeepConsent();
    while (!PageManager::Instance->currentPage || PageManager::Instance->currentPage->object->name != "LoginPage")
        Scene::Frame(0.01);
    Preferences::Save();
    _exit(0);
}

// Kills it when so many files have come; 0: lets it arrive.
static int PlayUntil(int files)
{
    const pid_t process = fork();
    if (process == 0)
        Play();
    int end = 0;
    while (waitpid(process, &end, WNOHANG) == 0) {
        usleep(500);
        std::error_code ignored;
        const fs::directory_iterator there(bundles + "new", ignored);
        if (files && std::distance(begin(there), fs::directory_iterator()) >= files)
            kill(process, SIGKILL);
    }
    return end;
}

TEST(KilledUpdate, LeavesNothingBrokenAndGoesOn)
{
    std::map<std::string, std::string> digests;
    Json files { Json::Array() };
    const Path offered =
        root + "/offered/tivora_app/client_source/Android/" + MiscUtils::GetInstalledVersion() + "/own/";
    for (int i = 0; i < 40; ++i) {
        const std::string name = "new/" + std::to_string(i), bytes(500'000, char('a' + i % 26));
        ASSERT_TRUE(WriteFile(offered + name, bytes));
        Json file { Json::Object() };
        file.Set("file", name);
        file.Set("md5", digests[name] = MiscUtils::GetMd5Hash(bytes));
        file.Set("fileLength", std::to_string(bytes.size()));
        files.Add(file);
    }
    Json list { Json::Object() };
    list.Set("version", "2.7.4");
    list.Set("files", files);
    ASSERT_TRUE(WriteFile(offered + "Bundle.txt", list.Write()));

    const auto countWhole = [&] {
        size_t count = 0;
        for (const auto& [name, digest] : digests)
            if (fs::exists(bundles + name)) {
                EXPECT_EQ(MiscUtils::GetMD5HashFromFile(bundles + name), digest);
                ++count;
            }
        return count;
    };
    for (const int files : { 1, 7, 20, 33 }) {
        PlayUntil(files);
        EXPECT_GE(countWhole(), size_t(files - 1)); // One may have been under way.
        EXPECT_LT(countWhole(), digests.size());
    }
    EXPECT_EQ(PlayUntil(0), 0);
    EXPECT_EQ(countWhole(), digests.size());
    for (const auto& entry : fs::recursive_directory_iterator(bundles))
        EXPECT_TRUE(entry.is_directory() || digests.contains(entry.path().lexically_relative(bundles)))
            << entry.path() << " is left over";
    Preferences::Open(root + "/data/preferences");
    EXPECT_EQ(Preferences::GetText("versionNo"), "2.7.4");
    fs::remove_all(root);
}
