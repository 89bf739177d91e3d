#include "utils/MessageDispatcher.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

namespace {
struct Screen : Thing {
    void OnUnread(TransArg isUnread) { unread = isUnread.BoolVal(); }
    void OnPair(TransArg, TransArg) { ++pairs; }
    void OnUpdate(KeyValuesUpdate update) { key = update.Key; }
    int unread = -1, pairs = 0, key = 0;
};
}

TEST(MessageDispatcher, ReachesWhoeverListensWithAsManyArguments)
{
    using namespace MessageGameName;
    Screen screen;
    {
        Screen gone;
        MessageDispatcher::AddListener<&Screen::OnUnread>(Game::OnCustomerServiceRedDotRefresh, &gone);
    }
    MessageDispatcher::AddListener<&Screen::OnUnread>(Game::OnCustomerServiceRedDotRefresh, &screen);
    MessageDispatcher::AddListener<&Screen::OnPair>("pair", &screen);
    MessageDispatcher::AddListenerWithChannel<&Screen::OnUpdate>("screen", &screen);

    MessageDispatcher::Broadcast(Game::AddPrefix("100001"), true);
    EXPECT_EQ(screen.unread, 1);
    MessageDispatcher::Broadcast("pair", 1);
    EXPECT_EQ(screen.pairs, 0);
    MessageDispatcher::SendWithChannel("screen", 7, std::any());
    EXPECT_EQ(screen.key, 7);

    MessageDispatcher::RemoveAllMsgListener();
    MessageDispatcher::SendWithChannel("screen", 8, std::any());
    EXPECT_EQ(screen.key, 7);
    MessageDispatcher::Broadcast("pair", 1, "two");
    EXPECT_EQ(screen.pairs, 1);
    MessageDispatcher::RemoveListener<&Screen::OnPair>("pair", &screen);
    MessageDispatcher::Broadcast("pair", 1, "two");
    EXPECT_EQ(screen.pairs, 1);

    EXPECT_EQ(TransArg("text").IntVal(), 0);
    EXPECT_EQ(LogLines().back().second, "TransValue is not a Int");
}
