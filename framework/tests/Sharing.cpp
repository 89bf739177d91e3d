#include "framework/Native.h"
#include "framework/ShareManager.h"
#include "framework/tests/App.h"
#include "net/tests/Socket.h"

using namespace protocol;

class Sharing : public With<Socket> { };

TEST_F(Sharing, WhatWasSharedIsReportedAndToldOnceToWhoWaits)
{
    SocketClient::Connect("127.0.0.1:7000");
    Pass(11);
    line->sent.clear();
    ShareManager::shareComponent = "Painting";
    ShareManager::WechatShareText(ShareManager::WechatShareScene::Friend, "Look!");
    int told = 0;
    for (int i = 0; i < 2; ++i)
        ShareManager::SetShareWechatCallBack([&](WechatErrorCode) { ++told; });
    const auto answer = [&](const char* method, const char* text) {
        Native::Answer("ShareManager", method, text);
        Native::Deliver();
        Pass(0.1);
        return told;
    };
    EXPECT_EQ(answer("WechatCallBack", "-2"), 0);
    EXPECT_EQ(answer("QQCallBack", "3"), 0);
    EXPECT_EQ(line->sent, "");
    EXPECT_EQ(answer("WechatCallBack", "Success"), 2);
    EXPECT_EQ(answer("WechatCallBack", "0"), 2);
    EXPECT_THAT(line->sent, testing::HasSubstr("Painting"));
    EXPECT_THAT(SentIds(), testing::ElementsAre(REPORT_SHARE_C2S, REPORT_SHARE_C2S));
}
