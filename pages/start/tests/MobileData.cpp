#include "framework/EternalAppObject.h"
#include "framework/Native.h"
#include "framework/TipManager.h"
#include "pages/start/UpdateVersionNode.h"
#include "stage/Scene.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include <filesystem>
#include <gtest/gtest.h>

// Nobody's data is used up unasked.
TEST(MobileData, IsOnlyUsedForMuchAfterAQuestion)
{
    struct Case {
        bool isMobile;
        int64_t bytes;
        const char* question;
    };
    const Path folder = testing::TempDir() + "mobile-" + std::to_string(getpid());
    for (const auto& [isMobile, bytes, question] : { Case { true, 900 << 10, "" },
             { true, 1536 << 10, "需要下载1.50MB内容，当前是移动网络，要继续吗？" }, { false, 9 << 20, "" } }) {
        Folders::SetData(folder);
        MiscUtils::networkState = [] { return true; };
        Native::phone = [isMobile = isMobile](std::string_view, std::string_view method, const Native::Values&) {
            return method == "isOnMobileData" ? Native::Value(isMobile) : Native::Value();
        };
        ASSERT_TRUE(WriteFile(GlobalVariableUtils::BundleFolderPath() + "uiresources/page/startpage", "X Page\n"));
        EternalAppObject::Create();
        Scene::Frame(0.01);
        UpdateVersionNode::UpdateVersion({ { "http://127.0.0.1:1/a", folder + "/a", bytes } }, "2.7.1", bytes);
        const Ref<TipItem> tip = TipManager::Instance()->GetCurrentShowTip();
        EXPECT_EQ(tip ? tip->object->FindBelow<Label>()->Text() : "", question) << bytes;
        Scene::EndRun();
    }
    MiscUtils::networkState = nullptr;
    Native::phone = nullptr;
    std::filesystem::remove_all(folder);
}
