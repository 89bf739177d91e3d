/*
 * Sends JSON messages through the same processor as real answers and checks what the user model
 * takes over from them. A second test sets the age band directly and counts the notifications.
 */
#include "account/UserInfoModel.h"
#include "net/MessageProcessor.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

using namespace protocol;

TEST(UserInfoModel, FollowsWhatTheServerAccepted)
{
    MessageProcessor::CommonMessageEventBind();
    const auto hear = [](const char* json) {
        Msg_S2C msg;
        EXPECT_TRUE(FromJson(json, msg)) << json;
        MessageProcessor::AnalysisMessage(msg);
    };
    UserInfoModel& user = UserInfoModel::Instance();
    // Starts as a guest, so that the accepted binding has a flag to clear.
    user.other.isGuest = true;
    // Five thousand million doesn't fit into 32 bits, so this also proves the width of goldNum.
    hear(R"({"protoId": "REQUEST_REFRESH_CLIENT_CACHE_S2C",
             "RequestRefreshClientCache": {"datas": [{"caches": "CACHE_TYPE_GOLD_NUM", "result": "5000000000"}]}})");
    // A message that lacks its body must leave the gold as it was.
    hear(R"({"protoId": "REQUEST_USER_INFO_S2C"})"); // without what it should tell
    EXPECT_EQ(user.other.goldNum, 5'000'000'000);
    hear(R"({"protoId": "COMMON_RESULT_S2C",
             "commonResult": {"protoId": "REQUEST_BIND_THIRD_ACCOUNT_C2S", "success": true, "params": "BIND_QQ"}})");
    EXPECT_TRUE(user.other.isFinishBindQQ);
    EXPECT_FALSE(user.other.isGuest || user.other.isFinishBindWechat);
    EXPECT_EQ(*UserInfoModel::chackPhoneCodeType, ChackPhoneCodeType::BindWQChack);
    Scene::EndRun();
}

TEST(UserInfoModel, TellsOfAnotherAgeBand)
{
    UserInfoModel& user = UserInfoModel::Instance();
    std::vector<int> told;
    user.AgeTypeChanged.Add(&user, [&](int band) { told.push_back(band); });
    user.SetAgeType(AGE_TYPE_7_10);
    // Setting the same band again must stay silent: `told` holds one entry, not two.
    user.SetAgeType(AGE_TYPE_7_10);
    EXPECT_EQ(told, std::vector { int(AGE_TYPE_7_10) });
    EXPECT_EQ(user.Age(), 7);
    Scene::EndRun();
}
