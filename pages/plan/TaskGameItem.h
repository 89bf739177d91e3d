#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include <memory>

class GameTaskListNode;
namespace protocol {
class TaskItem;
}

// A game of the day: the ability that it trains, and the stars that were won
class TaskGameItem : public Component {
public:
    FIELDS(star, gameName, gameName1, icon, icon1, sps, sps1)
    METHODS(Init, Play)
    STATE(gameTaskListNode, taskItem)

    TaskGameItem();
    ~TaskGameItem() override;
    void Started() override;
    void Init(const protocol::TaskItem& item);
    void Play();

    Ref<GameTaskListNode> gameTaskListNode;

private:
    std::vector<Ref<Object>> star;
    Ref<Label> gameName, gameName1; // bright, and pale as long as it is closed
    Ref<Picture> icon, icon1;
    std::vector<Sprite> sps, sps1; // by ability
    std::unique_ptr<protocol::TaskItem> taskItem;
};
