/*
 * Declares a lesson and its two steps, of which the second keeps the objects to tap and whether
 * the right one was found.
 */
#pragma once
#include "games/teaching/BaseTeachingStep.h"

class Game99Teaching : public BaseTeaching { };

class Game99Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

class Game99Step2 : public BaseTeachingStep {
public:
    FIELDS(star, other, finger, isFound)
    METHODS(OnTapped)
    void Started() override;

private:
    void OnTapped(Ref<Object> tapped);

    Ref<Object> star, other, finger;
    bool isFound = false;
};
