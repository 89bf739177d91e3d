/*
 * Hands the home page a server message, built by hand, with a brain test that isn't finished yet.
 * The page must then choose the tab btnMy by itself and show the evaluation tip.
 */
#include "framework/PageManager.h"
#include "framework/tests/App.h"
#include "net/protocol/messages.pb.h"
#include "pages/home/MainPage.h"
#include "utils/Preferences.h"

// Only the server begins this guide, so that no script can.
TEST_F(App, TheEvaluationIsShownAlthoughItsTabWasNeverOpened)
{
    SignIn();
    Preferences::SetText("FirstGuideObjGameTaskListNode", "yes"); // The child knows the house.
    MainPage::OpenMainPage(InterfaceType::None, false);
    Pass(0.2);
    // The message goes straight to RequestUserAction, so the test doesn't depend on when a server
    // would send it.
    protocol::Msg_S2C answer;
    protocol::ActionStatus& status = *answer.mutable_requestuseraction()->add_actions();
    status.mutable_action()->set_type(protocol::ACTION_BRAIN_TEST);
    status.set_finish(false);
    const Ref<MainPage> home = PageManager::Instance->GetPage<MainPage>();
    home->RequestUserAction(answer);
    Pass(0.5);
    EXPECT_EQ(home->defaultTabNum, MainPage::btnMy);
    EXPECT_TRUE(home->object->Child("EvaluationTip")->IsShown());
}
