#pragma once
#include "framework/Node.h"
#include "pages/rewards/PrizeHistory.h"
#include "stage/Label.h"
#include "stage/Picture.h"

namespace protocol {
class Msg_S2C;
}

class BoxHistoryItem : public Component {
public:
    FIELDS(image, Title, Num, Time)
    METHODS(Init)
    void Init(const PrizeHistory& prize, Sprite sprite, std::string_view time);

private:
    Ref<Picture> image;
    Ref<Label> Title, Num, Time;
};

// What was won in the draws, newest first
class BoxHistoryNode : public Node {
public:
    FIELDS(item1, item2, Root, Empty, Loading)
    METHODS(InitModel)
    STATE(PrizeList)
    void Init() override;
    void InitModel(const protocol::Msg_S2C& msg);

private:
    std::vector<PrizeHistory> PrizeList;
    Ref<BoxHistoryItem> item1, item2; // by turns
    Ref<Object> Root, Empty, Loading;
};
