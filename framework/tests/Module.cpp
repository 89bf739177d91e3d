/*
 * Loads signed bundles of Lua into the running app and checks, through pages and nodes, whose
 * methods then answer. The fixture writes small screen files into a fresh folder, creates the app
 * and runs its frames by hand. Mood is the probe: it writes a bundle, loads it and opens OldPage
 * anew, whose field is filled by the Lua Open alone. One test follows a patched node and a new one
 * from opening to their end; the other expects altered or unfit bundles to change nothing.
 */
#include "content/HotFix.h"
#include "framework/EternalAppObject.h"
#include "framework/InterpreterUtils.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "stage/Scene.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include <filesystem>
#include <gmock/gmock.h>

using testing::Contains, testing::HasSubstr, testing::Pair;

class OldPage : public Page {
public:
    // The Lua Open writes this through self.instance. Without the module it stays empty, and that
    // is how a refused bundle shows.
    FIELDS(mood)
    std::string mood;
};
class OldNode : public Node { };
COMPONENT(OldPage, Page)
COMPONENT(OldNode, Node)

// A module that came with an update: it replaces a page's Open and a node's Close, and brings a node of its own.
constexpr std::string_view module = R"(
local OldPageHotFix = class("OldPageHotFix")
function OldPageHotFix:Open()
    self.instance.object:SetActive(true)
    self.instance.mood = "new"
end
local OldNodeHotFix = class("OldNodeHotFix")
function OldNodeHotFix:Close(isActiveClose)
    self.instance.object.name = isActiveClose and "closed by hand" or "closed"
    self.instance:CloseNode()
end
local RiddleNode = class("RiddleNode")
function RiddleNode:Open()
    self.instance:Open()
    self.instance.object.name = "open"
end
function RiddleNode:Update() self.frames = (self.frames or 0) + 1 end
function RiddleNode:Close(isActiveClose)
    self.instance.object.name = "closed after " .. self.frames
    self.instance:Close(isActiveClose)
end
)";

struct ModuleTest : testing::Test {
    ModuleTest()
    {
        // The process number keeps runs side by side from deleting each other's folder.
        const Path folder = testing::TempDir() + "module-" + std::to_string(getpid());
        std::filesystem::remove_all(folder);
        Folders::SetData(folder);
        MiscUtils::networkState = [] { return true; };
        Put("uiresources/page/startpage", "X fill=0 Page\n");
        Put("uiresources/page/oldpage", "X fill=0 OldPage\n");
        Put("uiresources/node/oldnode", "X fill=0 OldNode\n");
        Put("uiresources/node/riddlenode", "X fill=0 NodeAdapter type=RiddleNode\n");
        EternalAppObject::Create();
        Frames(1);
    }
    ~ModuleTest() override
    {
        Scene::EndRun();
        MiscUtils::networkState = nullptr;
        // The channel outlives the fixture, and one test sets it to "Test".
        MiscUtils::SetChannel("own");
    }
    static void Put(const std::string& name, std::string_view bytes)
    {
        ASSERT_TRUE(WriteFile(GlobalVariableUtils::BundleFolderPath() + name, bytes));
    }
    static void Frames(int count)
    {
        while (count-- > 0)
            Scene::Frame(1 / 60.0);
    }
    // What the page's mood is after the bundle was loaded: "new" when the module holds.
    static std::string Mood(const std::string& bundle)
    {
        Put("commonresources/hotfix", bundle);
        InterpreterUtils::LoadHotFixWithInit();
        // Going by way of StartPage ends an OldPage left from an earlier call. Opening the page
        // already shown would give back the same object with its old mood.
        PageManager::Instance->OpenPage("StartPage");
        return PageManager::Instance->OpenPage<OldPage>()->mood;
    }
};

TEST_F(ModuleTest, ReplacesMethodsOfScreensAndBringsNewOnes)
{
    EXPECT_EQ(Mood(WriteHotFix({ std::string(module), "" }, PUBLISHER_KEY_FILE)), "new");

    const Ref<Node> old = NodeManager::OpenNode<OldNode>();
    old->Close(true);
    EXPECT_EQ(old->object->name, "closed by hand");
    // A third of a second, enough for the closed node to go; its Ref then tests false.
    Frames(20);
    EXPECT_FALSE(old);

    // No C++ class has this name: the node's file holds a NodeAdapter whose type names the Lua
    // class.
    const Ref<Node> riddle = NodeManager::OpenNode("RiddleNode");
    ASSERT_TRUE(riddle);
    EXPECT_TRUE(riddle->object->IsShown());
    EXPECT_EQ(riddle->object->name, "open");
    Frames(3);
    riddle->Close(true);
    EXPECT_EQ(riddle->object->name, "closed after 3");
    Frames(20);
    EXPECT_FALSE(riddle);
}

TEST_F(ModuleTest, HoldsOnlyAsThePublisherSignedIt)
{
    const std::string good = WriteHotFix({ std::string(module), "1 Module.lua\n" }, PUBLISHER_KEY_FILE);
    // Steps of a seventh spread the changes over the whole bundle: 700 bytes would be tried at 0,
    // 100 and so on to 600. The bundle must have at least seven bytes, or the step is 0 and the
    // loop does not end.
    for (size_t at = 0; at < good.size(); at += good.size() / 7) {
        std::string changed = good;
        changed[at] ^= 1;
        EXPECT_EQ(Mood(changed), "") << at;
        EXPECT_THAT(LogLines(), Contains(Pair(LogKind::Error, HasSubstr("not signed by the publisher"))));
    }
    EXPECT_EQ(Mood(good.substr(0, good.size() - 1)), "");
    EXPECT_EQ(Mood(WriteHotFix({ "function (", "" }, PUBLISHER_KEY_FILE)), "") << "signed, but no Lua";
    MiscUtils::SetChannel("Test"); // wants to know the lines of its files
    EXPECT_EQ(Mood(WriteHotFix({ std::string(module), "" }, PUBLISHER_KEY_FILE)), "");
    // Comes last, so that no module accepted earlier in this test can lend its mood to a refused
    // one.
    EXPECT_EQ(Mood(good), "new");
}
