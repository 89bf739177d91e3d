#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include <memory>

class GameMoreListNode;
namespace protocol {
class TaskItem;
}

// A game of a camp's day, and the stars that were won in it
class MoreListGame : public Component {
public:
    FIELDS(star, gameName, icon)
    METHODS(Init, Play)
    STATE(gameMoreListNode, taskItem)

    MoreListGame();
    ~MoreListGame() override;
    void Started() override;
    void Init(const protocol::TaskItem& item);
    void Play();

    Ref<GameMoreListNode> gameMoreListNode;

private:
    std::vector<Ref<Object>> star;
    std::vector<Ref<Label>> gameName; // bright, and pale as long as it is closed
    std::vector<Ref<Picture>> icon;
    std::unique_ptr<protocol::TaskItem> taskItem;
};
