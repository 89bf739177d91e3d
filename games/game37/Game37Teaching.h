/*
 * Declares the tutorial and its two steps; the steps reach the garden through the teaching that
 * owns them, and the second one also holds the hint, the sentence and the hand.
 */
#pragma once
#include "games/game37/Game37Hint.h"
#include "games/game37/Game37MapManager.h"
#include "games/teaching/BaseTeachingStep.h"
#include "games/teaching/FingerTeaching.h"

class MultilingualText;

// A short way home. The steps share it.
class Game37Teaching : public BaseTeaching {
public:
    FIELDS(map)
    void Started() override;
    Ref<Game37MapManager> map;
};

class Game37Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

class Game37Step2 : public BaseTeachingStep {
public:
    FIELDS(hint, sentence, key, finger)
    METHODS(TellWay)
    void Started() override;

private:
    void TellWay(Game37Hint::Way way);
    Routine ShowHolding();
    Ref<Game37Hint> hint;
    // Rewritten only when the ball is rolled by keys.
    Ref<MultilingualText> sentence;
    Ref<Object> key; // that rolls the ball home
    // May be null; ShowHolding then ends at once.
    Ref<FingerTeaching> finger;
};
