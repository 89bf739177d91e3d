/*
 * Drives pages, nodes, tips, the back key and touch through a whole app made of tiny screen files.
 * The fixture writes the files, creates the app and runs frames of a sixtieth of a second, so that
 * animations and timed tips end only when a test lets time pass. Screens built on Told add their
 * object's name to one shared string as they open, which gives the tests the order of openings.
 * Refs kept from earlier steps show by testing false that a screen is really gone.
 */
#include "framework/EternalAppObject.h"
#include "framework/ImageEnlarge.h"
#include "framework/InputUtils.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/TipManager.h"
#include "stage/Input.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include <filesystem>
#include <gtest/gtest.h>

static std::string told;

namespace {
// Pages and nodes that write down what they are told
template <class Base> class Told : public Base {
public:
    void Open() override
    {
        Base::Open();
        // Written after Base::Open, so the name is the one the object has once open.
        told += "+" + this->object->name + " ";
    }
};
}
class APage : public Told<Page> { };
class BPage : public Told<Page> { };
class CPage : public Told<Page> { };
class ANode : public Told<Node> { };
class BNode : public Told<Node> { };
COMPONENT(APage, Page)
COMPONENT(BPage, Page)
COMPONENT(CPage, Page)
COMPONENT(ANode, Node)
COMPONENT(BNode, Node)

struct Screens : testing::Test {
    Screens()
    {
        const Path folder = testing::TempDir() + "screens-" + std::to_string(getpid());
        std::filesystem::remove_all(folder);
        Folders::SetData(folder);
        MiscUtils::networkState = [this] { return isOnline; };
        // ASSERT_TRUE returns from the function it stands in, which a constructor does not allow;
        // hence the lambda.
        const auto bundle = [](const std::string& name, const std::string& text) {
            ASSERT_TRUE(WriteFile(GlobalVariableUtils::BundleFolderPath() + name, text));
        };
        bundle("uiresources/page/startpage", "StartPage fill=0 APage\n");
        // Taking 32 from a small ASCII letter gives the capital: "a" makes the file apage with the
        // component APage.
        for (const char* page : { "a", "b", "c" })
            bundle(std::string("uiresources/page/") + page + "page",
                std::string("X fill=0 ") + char(*page - 32) + "Page\n");
        // The exit takes 0.2 seconds, which the node test counts on to catch this one while it
        // leaves. Unlike BNode it answers the back key.
        bundle("uiresources/node/anode/prefab/anode",
            "X fill=0 ANode isRespondDeviceKeyboard=yes animationMian=. UISwitchAnimation exitAnimationType=zoom "
            "exitAnimationTime=0.2\n");
        bundle("uiresources/node/bnode", "X fill=0 BNode\n");
        EternalAppObject::Create();
        Frames(0.1f);
        // Forgets what the start page, itself an APage, wrote while the app came up.
        told.clear();
    }
    ~Screens()
    {
        Scene::EndRun();
        // The function holds this fixture's address and would outlive it.
        MiscUtils::networkState = nullptr;
    }
    static void Frames(float seconds)
    {
        // Rounded to whole frames: 0.05 seconds are 3, and 0.04 are 2.4 and so 2.
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i)
            Scene::Frame(1 / 60.0);
    }
    static void PressBack()
    {
        // Down and up come before the next frame, so a press shorter than a frame must count too.
        Input::Key("Escape", true);
        Input::Key("Escape", false);
        Frames(0.05f);
    }
    bool isOnline = true;
};

TEST_F(Screens, OnePageAtATimeAndTheWayBack)
{
    const Ref<PageManager> pages = PageManager::Instance;
    const Ref<APage> a = pages->OpenPage<APage>();
    const Ref<ANode> node = NodeManager::OpenNode<ANode>();
    ASSERT_TRUE(node);
    // The page already shown is given back and its Open runs again, hence the second "+APage"
    // below; the history does not get a second entry.
    EXPECT_EQ(pages->OpenPage<APage>(), a);
    pages->OpenPage<BPage>();
    EXPECT_FALSE(a);
    EXPECT_FALSE(node); // Nodes end with their page.
    pages->OpenPage<CPage>();
    EXPECT_EQ(told, "+APage +ANode +APage +BPage +CPage ");
    EXPECT_EQ(*PageManager::pageHistory, (std::vector<std::string> { "StartPage", "APage", "BPage", "CPage" }));
    pages->OpenLastPage();
    EXPECT_TRUE(pages->IsCurrentPage<BPage>());
    // Going back takes CPage off and adds nothing: four entries become three.
    EXPECT_EQ(PageManager::pageHistory->size(), 3u);
    // A failed opening must leave the present page in place.
    EXPECT_FALSE(pages->OpenPage("NoSuchPage"));
    EXPECT_TRUE(pages->IsCurrentPage<BPage>());
}

TEST_F(Screens, NodesOpenOverEachOtherAndClose)
{
    const Ref<ANode> a = NodeManager::OpenNode<ANode>();
    const Ref<BNode> b = NodeManager::OpenNode<BNode>();
    EXPECT_EQ(*NodeManager::currentNode, b);
    EXPECT_EQ(NodeManager::OpenNode<ANode>(), a); // comes to the front again
    EXPECT_EQ(NodeManager::GetLastNode(), a);
    // Three openings of two nodes make three entries, as coming to the front counts as well.
    EXPECT_EQ(NodeManager::nodeHistory->size(), 3u);

    PressBack();
    // With the frames in PressBack this makes 0.15 seconds, short of the 0.2 the exit takes.
    Frames(0.1f);
    EXPECT_TRUE(a); // still leaving, and gone for all who look for it
    const Ref<ANode> anew = NodeManager::OpenNode<ANode>();
    EXPECT_NE(anew, a);
    anew->Close(false);
    // Lets the exit run out; BNode is then the current one again.
    Frames(0.3f);
    EXPECT_FALSE(a);
    EXPECT_EQ(*NodeManager::currentNode, b);
    PressBack(); // This one does not hear the back key.
    Frames(0.5f);
    EXPECT_TRUE(b);

    isOnline = false;
    EXPECT_FALSE(NodeManager::OpenNode<ANode>()); // is not in the list of those that need no network
}

TEST_F(Screens, TipsTakeTheirTurn)
{
    std::string answers;
    // The word is copied, but answers is held by reference, so the string must outlive the tips.
    const auto answer = [&](const char* word) { return [&answers, word] { answers += word; }; };
    const Ref<TipManager> tips = TipManager::Instance();
    TipManager::OpenTip(TipType::AlertTip, "one", 0, answer("sure "));
    TipManager::OpenTip(TipType::AlertTip, "two", 0, answer("sure "));
    EXPECT_EQ(answers, ""); // replaced by its like
    // A tip of another kind closes the one shown and gives its answer. Only "two" says "sure",
    // because "one" was replaced without a word.
    TipManager::OpenTip(TipType::ChooseTip, "three", 0, answer("yes "), answer("no "));
    EXPECT_EQ(answers, "sure ");
    // On a tip with two answers the back key means the second.
    PressBack();
    EXPECT_EQ(answers, "sure no ");
    EXPECT_FALSE(tips->GetCurrentShowTip());
    TipManager::OpenTip(TipType::SimpleTip, "four", 1, answer("gone "));
    Clock::scale = 0; // also while the game is paused
    Frames(1.1f);
    EXPECT_EQ(answers, "sure no gone ");
    // With 0 as its time the tip is still open after 1.1 seconds, where the one given 1 second had
    // gone.
    TipManager::OpenTip(TipType::SimpleTip, "longer", 0, answer("read "));
    Frames(1.1f);
    EXPECT_EQ(answers, "sure no gone ");
    // Closing all tips gives no answers, so neither "read" nor "never" turns up.
    tips->CloseAllTip();
    TipManager::OpenTip(TipType::AlertTip, "five", 0, answer("never "));
    tips->CloseAllTip();
    EXPECT_EQ(answers, "sure no gone ");

    const auto askAgain = [] { TipManager::OpenTip(TipType::AlertTip, "still no network"); };
    // The answer opens a tip of the same kind while the first is closing. The new one must not be
    // closed along with it.
    TipManager::OpenTip(TipType::AlertTip, "no network", 0, askAgain);
    PressBack();
    EXPECT_TRUE(tips->GetCurrentShowTip());
    // A tip of another kind closes the one shown and runs its answer, which here is the very
    // answer that opens it. It must not run a second time.
    TipManager::OpenTip(TipType::AlertTip, "no network", 0, [] { TipManager::OpenTip(TipType::SimpleTip, "bye"); });
    PressBack(); // An answer that opens another kind closes this one once.
    EXPECT_EQ(tips->GetCurrentShowTip()->object->name, "SimpleTip");
}

TEST_F(Screens, TheBackKeyAsksBeforeItEndsTheApp)
{
    Screen::isQuitting = false;
    // Only a press while the tip of the one before still counts ends the app. The first three
    // presses each come more than 3.2 seconds after the last, so each asks again; the fourth
    // follows at once and quits.
    PressBack();
    Frames(3.2f); // The tip has gone: it is asked anew.
    PressBack();
    TipManager::Instance()->CloseAllTip(); // as a page does that opens just then
    Frames(3.2f);
    PressBack();
    EXPECT_FALSE(Screen::isQuitting);
    PressBack();
    EXPECT_TRUE(Screen::isQuitting);
    Screen::isQuitting = false;
}

TEST_F(Screens, TwoFingersEnlargeAPictureAndATapClosesIt)
{
    const Ref<Object> photo = Object::New("Photo", PageManager::Instance->currentPage->object);
    photo->Add<Picture>()->SetSprite(Sprite::Of(std::make_unique<Texture>(Pixels(400, 200))));
    photo->Add<ImageEnlarge>();
    const auto finger = [](int finger, Input::Phase phase, Vec2 at) {
        Input::Finger(finger, phase, at);
        Frames(0.04f);
    };
    const auto tap = [&] {
        // The same tap at (0, 0) serves twice: on the photo it opens the large view, on the large
        // view it closes it.
        finger(0, Input::Phase::Down, {});
        finger(0, Input::Phase::Up, {});
        Frames(0.5f);
    };
    tap();
    const Ref<ImageEnlargeNode> node = NodeManager::GetNode<ImageEnlargeNode>();
    ASSERT_TRUE(node);
    const Ref<Object> image = node->object->Child("Frame/Image");
    // 400 by 200 grows by 1.25 on both sides and keeps its shape.
    EXPECT_EQ(image->Size(), (Vec2 { 500, 250 }));

    finger(0, Input::Phase::Down, { -100, 0 });
    finger(1, Input::Phase::Down, { 100, 0 });
    // The fingers go from 200 to 450 apart. The scale becomes 1.25, not the ratio of 2.25.
    finger(1, Input::Phase::Move, { 350, 0 });
    EXPECT_FLOAT_EQ(image->Scale().x, 1.25f);
    // Now they are only 10 apart, yet the scale stops at 1.
    finger(1, Input::Phase::Move, { -90, 0 });
    EXPECT_EQ(image->Scale().x, 1);
    finger(1, Input::Phase::Up, { -90, 0 });
    // This finger went down and up on one spot, as in a tap, but after two fingers it must not
    // close the view.
    finger(0, Input::Phase::Up, { -100, 0 });
    Frames(0.5f);
    EXPECT_TRUE(node);
    tap();
    EXPECT_FALSE(node);
}
