/*
 * Sends a notice before there is a badge to show it, then checks that badges made later light up
 * and that clearing puts them out.
 */
#include "framework/RedManager.h"
#include "net/tests/Net.h"

TEST_F(Net, RedDotIsRememberedAndCleared)
{
    MessageProcessor::CommonMessageEventBind();
    protocol::Msg_S2C push;
    push.set_protoid(protocol::ALERT_NEW_NOTICE_S2C);
    push.mutable_alertnewnotice()->add_alertenum(protocol::ALERT_DAILY_REPORT);
    MessageProcessor::AnalysisMessage(push);
    const auto badge = [] {
        const Ref<Object> button = Object::New("Button", Scene::Root());
        const Ref<RedItem> item = button->Add<RedItem>();
        item->redTypes = { RedType::MyPanl_TrackReport };
        item->Go_RedDot = Object::New("Dot", button);
        // Starts dark, so only the RedItem can have lit it.
        item->Go_RedDot->SetActive(false);
        Scene::Frame(0.02);
        return item->Go_RedDot;
    };
    const Ref<Object> first = badge(), second = badge();
    EXPECT_TRUE(first->IsActive() && second->IsActive());
    // SetRed must cope with an item that is already destroyed.
    second->Parent()->Destroy();
    RedManager::SetRed(RedType::MyPanl_TrackReport, false);
    EXPECT_FALSE(first->IsActive());
}
