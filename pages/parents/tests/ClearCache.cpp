/*
 * Checks how the size of the cache is written, and that clearing it removes pictures, sounds and
 * films but leaves the bundles. The second test sets global folders and a network state, and has
 * to undo them at its end.
 */
#include "framework/EternalAppObject.h"
#include "framework/TipManager.h"
#include "pages/parents/ClearCachePanl.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

TEST(ClearCache, TellsTheSizeAsPeopleReadIt)
{
    // Kilobytes are cut off, megabytes rounded: 1'048'575 bytes are just under 1024 kb and give
    // "1023kb", while 1.25 M gives "1M" and 1.75 M gives "2M".
    const std::pair<int64_t, const char*> cases[] = { { 500, "0kb" }, { 10'240, "10kb" }, { 1'048'575, "1023kb" },
        { 1'310'720, "1M" }, { 1'835'008, "2M" }, { 1'073'741'823, "1024M" }, { 1'073'741'824, "" } };
    for (const auto& [size, label] : cases)
        EXPECT_EQ(ClearCachePanl::SizeLabel(size), label);
}

TEST(ClearCache, EmptiesTheCachesAndNothingElse)
{
    // The process id keeps runs at the same time apart.
    const Path folder = testing::TempDir() + "cache-" + std::to_string(getpid());
    Folders::SetData(folder);
    MiscUtils::networkState = [] { return true; };
    ASSERT_TRUE(WriteFile(GlobalVariableUtils::BundleFolderPath() + "uiresources/page/startpage", "X Page\n"));
    ASSERT_TRUE(WriteFile(GlobalVariableUtils::SpriteFolderPath() + "faces/anna.png", std::string(5000, ' ')));
    ASSERT_TRUE(WriteFile(GlobalVariableUtils::AudioFolderPath() + "song", std::string(400, ' ')));
    ASSERT_TRUE(WriteFile(GlobalVariableUtils::FilmFolderPath() + "film.mp4", std::string(5000, ' ')));
    EternalAppObject::Create();
    const Ref<ClearCachePanl> panel =
        Template::Make("UIResources/Node/ClearCachePanl/Prefab/ClearCachePanl", EternalAppObject::Instance->rootCanvas)
            ->Find<ClearCachePanl>();
    Scene::Frame(0.02);
    // 5000 + 400 + 5000 bytes are 10'400, which is 10.2 kb and is cut to 10.
    EXPECT_EQ(panel->object->Child("Panel/Text")->Find<Label>()->Text(), "缓存共10kb，要清理吗？");
    panel->ConfirmBtnClick();
    // The clearing isn't done when the click returns; the frame after the wait lets the panel take
    // up its result.
    while (Clock::Awaited::count > 0)
        std::this_thread::yield();
    Scene::Frame(0.02);
    EXPECT_FALSE(panel->object->IsShown());
    EXPECT_EQ(TipManager::Instance()->GetCurrentShowTip()->tipType, TipType::SimpleTip);
    EXPECT_EQ(ClearCachePanl::Size(), 0);
    EXPECT_TRUE(std::filesystem::exists(GlobalVariableUtils::BundleFolderPath() + "uiresources/page/startpage"));
    Scene::EndRun();
    MiscUtils::networkState = nullptr;
    std::filesystem::remove_all(folder);
}
