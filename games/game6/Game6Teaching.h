#pragma once
#include "games/game6/Game6Item.h"
#include "games/teaching/BaseTeachingStep.h"

class Game6Teaching : public BaseTeaching { };

class Game6Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

class Game6Step2 : public BaseTeachingStep {
public:
    void Started() override;
};

// The child taps one of the drops.
class Game6Step : public BaseTeachingStep {
public:
    FIELDS(drops, wanted, finger)
    METHODS(OnTapped)
    STATE(tapped, _clickable)

protected:
    void LetTap(std::string_view voice, std::function<void()> then);

    std::vector<Ref<Game6Item>> drops;
    Ref<Game6Item> wanted;
    Ref<Object> finger; // and the frame round the drop

private:
    void OnTapped(Ref<Game6Item> drop);

    std::function<void()> tapped;
    bool _clickable = false;
};

class Game6Step3 : public Game6Step {
public:
    void Started() override;
};

class Game6Step4 : public Game6Step {
public:
    FIELDS(one, Mask)
    METHODS(Melt)
    void Started() override;

private:
    void Melt();

    Ref<Game6Item> one;
    Ref<Object> Mask; // darkens all but the drop that is wanted
};
