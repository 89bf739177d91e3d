/*
 * Declares a tutorial around a single sea: the teaching owns the references to map and hand, and
 * its steps reach them through a common base.
 */
#pragma once
#include "games/game30/Game30MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// The submarine comes, then three stars, then two fish; then the child steers.
class Game30Teaching : public BaseTeaching {
public:
    FIELDS(map, hand)
    void Started() override;

    Ref<Game30MapManager> map;
    Ref<Object> hand;
};

class Game30Step : public BaseTeachingStep {
protected:
    // The cast is unchecked, so these steps may only be used under a Game30Teaching.
    Game30Teaching& Tutorial() const { return static_cast<Game30Teaching&>(*teaching); }
    Game30MapManager& Map() const { return *Tutorial().map; }
};

class Game30Step1 : public Game30Step {
public:
    void Started() override;
};

class Game30Step2 : public Game30Step {
public:
    void Started() override;
};

class Game30Step3 : public Game30Step {
public:
    void Started() override;
};

class Game30Step4 : public Game30Step {
public:
    void Started() override;
};
