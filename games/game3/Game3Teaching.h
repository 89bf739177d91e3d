/*
 * Declares a tutorial whose steps either just speak, or speak and then count taps on an object.
 */
#pragma once
#include "games/teaching/BaseTeachingStep.h"

class Game3Teaching : public BaseTeaching { };

class Game3Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

// The child taps who has come up.
class Game3TapStep : public BaseTeachingStep {
public:
    FIELDS(Item, SeqAnim, Finger, HP)
    METHODS(OnTapped)
    STATE(done)

protected:
    // Keeps `then` for after the answer, and listens for taps only in the callback of the voice,
    // so earlier ones don't lower HP.
    void LetTap(std::string_view voice, std::function<void()> then);

private:
    void OnTapped(Ref<Object> tapped);

    Ref<Object> Item, SeqAnim, Finger;
    int HP = 1; // taps that it still wants
    std::function<void()> done;
};

class Game3Step2 : public Game3TapStep {
public:
    void Started() override;
};

class Game3Step3 : public Game3TapStep {
public:
    void Started() override;
};
