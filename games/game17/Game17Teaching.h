#pragma once
#include "games/game17/Game17Item.h"
#include "games/teaching/BaseTeachingStep.h"

class Game17Teaching : public BaseTeaching { };

// Says what to do; then the child sends these home, one after another.
class Game17Step : public BaseTeachingStep {
public:
    FIELDS(voice, items, hand)
    METHODS(OnTapped)
    STATE(isTrying)
    void Started() override;

private:
    void Invite();
    void OnTapped(Ref<Game17Item> item, Ref<Object> balloon);

    std::string voice;
    std::vector<Ref<Game17Item>> items;
    Ref<Object> hand;
    bool isTrying = false;
};

class Game17Step1 : public Game17Step { };
class Game17Step2 : public Game17Step { };

// The thorn ball goes by itself.
class Game17Step3 : public BaseTeachingStep {
public:
    FIELDS(item)
    void Started() override;

private:
    Ref<Game17Item> item;
};
