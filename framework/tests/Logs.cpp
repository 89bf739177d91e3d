/*
 * Enters the game with the server out of reach and twelve old logs in the error folder, then
 * checks that the newest ten are still there.
 */
#include "framework/tests/App.h"
#include "utils/Folders.h"
#include "utils/Preferences.h"
#include <filesystem>

TEST_F(App, KeepsOnlyTheNewestLogsThatDoNotGetThrough)
{
    namespace files = std::filesystem;
    const Path folder = Folders::Data() + "/LogError/";
    for (int i = 10; i < 22; ++i) {
        const Path log = folder + std::to_string(i);
        ASSERT_TRUE(WriteFile(log, "log"));
        // Each file is named for its age in hours, so 10 to 19 stay while 20 and 21 go.
        files::last_write_time(log, files::file_time_type::clock::now() - std::chrono::hours(i));
    }
    Preferences::SetText("userId", "1"); // A child whom the device knows
    Reach(false);
    EternalAppObject::Guard([] { EternalAppObject::Instance->EnterGame(false); });
    Pass(1);
    for (int i = 10; i < 22; ++i)
        EXPECT_EQ(files::exists(folder + std::to_string(i)), i < 20) << i;
}
