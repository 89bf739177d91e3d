/*
 * Plays server messages to the one guide manager and follows which guide it offers next and what
 * it stores in Preferences. The manager keeps its state between the steps, so their order matters:
 * each expectation rests on the messages before it.
 */
#include "account/NewGuideManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/Scene.h"
#include "utils/Preferences.h"
#include <gtest/gtest.h>

using namespace protocol;

TEST(NewGuideManager, FollowsTheServer)
{
    MessageProcessor::CommonMessageEventBind();
    NewGuideManager& guides = NewGuideManager::Instance();
    EXPECT_TRUE(guides.IsFinished(ACTION_TASK_GUIDE)) << "Nobody knows yet: it must not be offered.";
    guides.Init();
    // Each message tells of a single action.
    const auto hear = [](ActionType type, bool isFinished) {
        Msg_S2C msg;
        msg.set_protoid(REQUEST_USER_ACTION_S2C);
        ActionStatus& status = *msg.mutable_requestuseraction()->add_actions();
        status.mutable_action()->set_type(type);
        status.set_finish(isFinished);
        MessageProcessor::AnalysisMessage(msg);
    };
    EXPECT_EQ(guides.SearchIsFinishGuide(), ACTION_TASK_GUIDE);
    hear(ACTION_TASK_GUIDE, true);
    EXPECT_TRUE(Preferences::Has("FirstGuideObjGameTaskListNode"));
    EXPECT_EQ(guides.SearchIsFinishGuide(), ACTION_VIEW_TASK_REPORT);
    // A false must take back both the remembered state and the stored key.
    hear(ACTION_TASK_GUIDE, false); // another child on the same device
    EXPECT_FALSE(guides.IsFinished(ACTION_TASK_GUIDE) || Preferences::Has("FirstGuideObjGameTaskListNode"));

    hear(ACTION_HOME_DRESS_UP, true); // one that is only remembered
    EXPECT_TRUE(Preferences::Has("DressUpNodeGuide"));
    // The loop walks a copy, since hearing a message may change the dictionary itself.
    for (const auto& [type, isFinished] : std::vector(guides.allGuidStatusDic))
        hear(type, true);
    EXPECT_TRUE(guides.isFinishMornTrain);
    EXPECT_EQ(guides.SearchIsFinishGuide(), ACTION_NORMAL);
    Scene::EndRun();
}
