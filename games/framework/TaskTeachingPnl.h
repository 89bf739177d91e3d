#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "widgets/CommonAnimationNew.h"

class GameSettleNode;

// Cheers after the tutorial of a task's game. Its one button leads back to the real game.
class TaskTeachingPnl : public Component {
public:
    FIELDS(title, winIcon, btnClose_1, countCa, winRobot)
    METHODS(Init, Exit)
    STATE(settleNode, isCanClick)
    void Init(bool isRight, int time);
    void Exit();
    void Started() override;

    Ref<GameSettleNode> settleNode;

private:
    Ref<Label> title;
    Ref<Object> winIcon, btnClose_1;
    Ref<CommonAnimationNew> countCa; // Its first way is how it comes, the second how it goes.
    Ref<Picture> winRobot;
    bool isCanClick = true;
};
