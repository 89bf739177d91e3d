#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"

class CommonAnimationNew;
class GameReadyNode;

// A level that a tap starts: its number and stars, or a lock that says why it does not open.
class LvItem : public Component {
public:
    FIELDS(gameReadyNode, lightObj, ca, lockIcon, lockAnim, starParent, staritems, upIcon, lvId, lvIdNum)
    METHODS(Init)

    // isLock: it can be played (the name is older than that); isPlayCa: it comes next; isUp: its result waits for
    // upload
    void Init(bool isLock, int starNum, int level, int game, bool isPlayCa, bool isUp);
    void OnClick();
    int lvIdNum = 0, gameId = 0;

private:
    Ref<GameReadyNode> gameReadyNode;
    Ref<Object> lightObj, lockIcon, starParent, upIcon;
    Ref<CommonAnimationNew> ca, lockAnim;
    std::vector<Ref<Object>> staritems; // one star, two, three
    Ref<Label> lvId;
};
