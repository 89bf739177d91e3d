#include "framework/EternalAppObject.h"
#include "framework/NewContent.h"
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
static const Path bundles = root + "/data/bundles/";
static constexpr int fileCount = 30;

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

// Kills it as soon as it is so; none: lets it arrive.
static int PlayUntil(const std::function<bool()>& isTime)
{
    const pid_t process = fork();
    if (process == 0)
        Play();
    int end = 0;
    while (waitpid(process, &end, WNOHANG) == 0) {
        if (isTime && isTime())
            kill(process, SIGKILL);
        usleep(100);
    }
    return end;
}

static std::string BytesOf(const std::string& content, int number)
{
    return content + std::string(50'000, char('a' + number));
}

// The server has this content from now on: 30 files in one folder, and one in a folder that is its own.
static void Publish(const std::string& content)
{
    const Path offered =
        root + "/offered/tivora_app/client_source/Android/" + MiscUtils::GetInstalledVersion() + "/own/";
    Json files { Json::Array() };
    for (int i = 0; i <= fileCount; ++i) {
        const std::string name = (i ? "all/" : content + "/") + std::to_string(i), bytes = BytesOf(content, i);
        ASSERT_TRUE(WriteFile(offered + name, bytes));
        Json file { Json::Object() };
        file.Set("file", name);
        file.Set("md5", MiscUtils::GetMd5Hash(bytes));
        file.Set("fileLength", std::to_string(bytes.size()));
        files.Add(file);
    }
    Json list { Json::Object() };
    list.Set("version", "2.7.4");
    list.Set("files", files);
    ASSERT_TRUE(WriteFile(offered + "Bundle.txt", list.Write()));
}

// What the next start would read, with or without a network
static std::string Serves()
{
    Folders::SetData(root + "/data");
    NewContent::FinishTakeOver();
    const std::string content = fs::exists(bundles + "Android/new") ? "new" : "old";
    int count = 0;
    for (const auto& entry : fs::recursive_directory_iterator(bundles + "Android"))
        count += entry.is_regular_file();
    for (int i = 0; i <= fileCount; ++i) {
        const Result<std::string> bytes =
            ReadFile(bundles + "Android/" + (i ? "all/" : content + "/") + std::to_string(i));
        if (count != fileCount + 1 || !bytes || *bytes != BytesOf(content, i))
            return "a mixture";
    }
    return content;
}

TEST(KilledUpdate, ServesTheOldContentOrTheNewOne)
{
    Publish("old");
    ASSERT_EQ(PlayUntil(nullptr), 0);
    ASSERT_EQ(Serves(), "old");

    Publish("new");
    const auto come = [] {
        std::error_code ignored;
        int count = 0;
        for (const auto& entry : fs::recursive_directory_iterator(bundles + "coming", ignored))
            count += entry.path().extension() != ".part" && entry.is_regular_file(ignored);
        return count;
    };
    const int step = std::getenv("LONG") ? 1 : 6;
    for (int files = 1; files < fileCount; files += step) {
        PlayUntil([&] { return come() >= files; });
        const std::string serves = Serves();
        if (!fs::exists(bundles + "coming")) // All had come before it was killed.
            break;
        ASSERT_EQ(serves, "old") << files;
        ASSERT_GE(come(), files) << "what has come is kept";
    }
    ASSERT_EQ(PlayUntil(nullptr), 0);
    ASSERT_EQ(Serves(), "new");
    EXPECT_FALSE(fs::exists(bundles + "coming"));
    Preferences::Open(root + "/data/preferences");
    EXPECT_EQ(Preferences::GetText("versionNo"), "2.7.4");

    // While one content takes over from the other
    for (int i = 0, cut = 0; cut < 5; ++i) {
        ASSERT_LT(i, 100);
        const std::string next = i % 2 ? "new" : "old";
        Publish(next);
        PlayUntil([&] {
            if (!fs::exists(bundles + "obsolete"))
                return false;
            usleep(useconds_t(cut * 50));
            return true;
        });
        cut += fs::exists(bundles + "obsolete");
        ASSERT_EQ(Serves(), next);
    }
    fs::remove_all(root);
}
