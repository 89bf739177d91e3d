/*
 * Plays a song while its download is still under way, with both the network and the clock in the
 * test's hands. The constructor puts Slow in as the transport and starts the clip, which leaves
 * its request there. Come then feeds that request piece by piece and runs a frame after each,
 * while Pass runs frames with nothing coming. The callbacks write into told, so its text shows
 * what the player reported and in which order.
 */
#include "framework/AudioManager.h"
#include "framework/NativeMusicTools.h"
#include "net/Transport.h"
#include "stage/Scene.h"
#include "utils/Files.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include <filesystem>
#include <gtest/gtest.h>

// A network over which a file comes piece by piece, as the test gives them
class Slow : public Transport {
public:
    // Holds one request; another Ask would replace it. Come uses it before running a frame, so the
    // clip must have asked by the end of the constructor.
    void Ask(Request request, Answered answered) override { asked = std::move(request), end = std::move(answered); }
    std::shared_ptr<Wire> MakeWire(const std::string&, int) override { return nullptr; }
    bool HasThreads() const override { return false; }
    void Update() override { }

    Request asked;
    Answered end;
};

struct MusicTest : testing::Test {
    MusicTest()
    {
        std::filesystem::remove_all(folder);
        Folders::SetData(folder);
        MiscUtils::networkState = [] { return true; };
        // The transport owns the object from here on; network only points to it.
        Transport::Use(std::unique_ptr<Transport>(network));
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        bytes = *ReadFile(program + "/served/tivora_app/music/Rest/55010001.mp3");
        AudioManager::Instance()->PlayClipInBackground(
            Scene::Root(), "http://a/[id].mp3", "1", [this] { told += "begins "; }, [this] { told += "lost "; }, true);
    }
    ~MusicTest() override
    {
        Scene::EndRun();
        MiscUtils::networkState = nullptr;
    }
    void Come(int seconds) // 30 KB in each
    {
        for (int i = 0; i < seconds * 10 && !bytes.empty(); ++i) {
            const size_t part = std::min<size_t>(3000, bytes.size());
            network->asked.receive({ .status = 200, .body = bytes.substr(0, part), .headers = length });
            // Taken off the front, so a second Come goes on where the first stopped.
            bytes.erase(0, part);
            Scene::Frame(0.1);
        }
    }
    static void Pass(int seconds)
    {
        for (int i = 0; i < seconds * 10; ++i)
            Scene::Frame(0.1);
    }

    // These are set before the constructor's body runs, and in this order: file is built from
    // folder.
    const Path folder = testing::TempDir() + "music-" + std::to_string(getpid());
    const Path file = folder + "/audio/1.mp3";
    Slow* const network = new Slow;
    std::string bytes, told;
    std::map<std::string, std::string> length;
};

TEST_F(MusicTest, IsHeardWhileItComesAndThenKept)
{
    length["content-length"] = std::to_string(bytes.size());
    Come(20);
    EXPECT_EQ(told, "begins ");
    EXPECT_FALSE(std::filesystem::exists(file));
    Come(60);
    network->end({ .status = 200 });
    const int before = NativeMusicTools::GetMusicPosition();
    EXPECT_GT(before, 10'000);
    Pass(1);
    EXPECT_NEAR(NativeMusicTools::GetMusicPosition(), before + 1000, 150);
    EXPECT_TRUE(std::filesystem::exists(file));
    EXPECT_EQ(told, "begins ");
}

TEST_F(MusicTest, WaitsForMoreAndIsNotKeptWhenTheNetworkBreaks)
{
    length["content-length"] = std::to_string(bytes.size());
    Come(20);
    Pass(9);
    // The 20 seconds brought at most 600,000 bytes. They reach to 120 seconds only at 40 kbit/s or
    // less, so a song of a higher rate has to wait here.
    NativeMusicTools::SeekToPosition(120'000);
    Pass(1);
    EXPECT_TRUE(NativeMusicTools::IsWaiting());
    EXPECT_FALSE(BackgroundPlayer().IsPlaying());
    Pass(2); // Nothing has come for ten seconds.
    EXPECT_EQ(told, "begins lost ");
    // is_empty throws if the folder is missing, so this wants the folder there and no partial file
    // in it.
    EXPECT_TRUE(std::filesystem::is_empty(folder + "/audio"));
}
