#include "pages/rewards/BoxHistoryNode.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"

COMPONENT(BoxHistoryNode, Node)
COMPONENT(BoxHistoryItem, Component)

void BoxHistoryItem::Init(const PrizeHistory& prize, Sprite sprite, std::string_view time)
{
    HOTFIX(prize, sprite, time);
    image->SetSprite(sprite);
    const std::string number = std::to_string(prize.Num);
    std::string name = prize.Name();
    if (name.starts_with(number)) // "10金币 x10" would read like a hundred.
        name.erase(0, name.find_first_not_of(' ', number.size()));
    Title->SetText(name);
    Num->SetText("x" + number);
    Time->SetText(time.substr(0, std::string_view("yyyy-MM-dd").size()));
}

void BoxHistoryNode::Init()
{
    HOTFIX();
    Node::Init();
    PrizeList = PrizeHistory::All();
    MessageProcessor::Hear<&BoxHistoryNode::InitModel>(this, protocol::REQUEST_USER_HISTORY_PRIZE_RECORD_S2C);
    MessageProcessor::Await(this, MessageProcessor::Request(protocol::REQUEST_USER_HISTORY_PRIZE_RECORD_C2S), nullptr,
        nullptr, { .how = Asking::UntilAnswered });
}

void BoxHistoryNode::InitModel(const protocol::Msg_S2C& msg)
{
    HOTFIX(msg);
    constexpr int most = 20;
    const auto& history = msg.requestuserhistoryprizerecord().userhistoryprize();
    UIUtils::DestroyChildren(Root);
    Loading->SetActive(false);
    Empty->SetActive(history.empty());
    for (int i = 0; i < std::min(most, history.size()); ++i) {
        const PrizeHistory* prize = PrizeHistory::Find(PrizeList, history[i].prizeid());
        if (!prize)
            continue;
        const Ref<Object> line = (i % 2 ? item2 : item1)->object->Copy(Root);
        line->Find<BoxHistoryItem>()->Init(*prize, prize->Picture(), history[i].wintime());
        line->SetActive(true);
    }
}
