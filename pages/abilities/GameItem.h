#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include <memory>

namespace protocol {
class TaskGame;
}

// One of today's games: done, or still to come. A tap tells where to begin.
class GameItem : public Component {
public:
    FIELDS(ground, icon, titleText, desText, dot, finishState, noStartState, btnStartGame)
    METHODS(Init, RefreshView, StartGame)

    GameItem();
    ~GameItem() override;
    void Init(); // with its `data`
    void RefreshView();
    void StartGame();

    std::unique_ptr<protocol::TaskGame> data;

private:
    Ref<Picture> ground, icon, dot; // ground and dot: in the colour of what it trains
    Ref<Label> titleText, desText;
    Ref<Object> finishState, noStartState, btnStartGame;
};
