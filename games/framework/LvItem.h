#pragma once
#include "games/framework/FreeLevels.h"
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"

class CommonAnimationNew;

// A level that a tap starts: its number and stars, or a lock that says why it does not open.
class LvItem : public Component {
public:
    FIELDS(lightObj, ca, lockIcon, lockAnim, starParent, staritems, upIcon, lvId, lvIdNow, lvIdNum)
    METHODS(Init, InitOffline, OnClick, TellWhyLocked, onChosen)
    STATE(gameId)

    // isLock: it can be played (the name is older than that); isPlayCa: it comes next; isUp: its result waits for
    // upload
    void Init(bool isLock, int starNum, int level, int game, bool isPlayCa, bool isUp);
    void InitOffline(const FreeLevels& levels, const OutLineGameManager::Model& won, int next);
    void OnClick();
    static void TellWhyLocked();
    Event<int> onChosen; // Whoever made it starts the level.
    int lvIdNum = 0, gameId = 0;

private:
    Ref<Object> lightObj, lockIcon, starParent, upIcon;
    Ref<CommonAnimationNew> ca, lockAnim;
    std::vector<Ref<Object>> staritems; // one star, two, three
    Ref<Label> lvId, lvIdNow;           // now: on the light
};
