/*
 * Declares a tutorial and its four steps. Game34Teaching holds the controller and the objects on
 * show; the steps keep no progress of their own and reach both through Tutorial, so what one step
 * changes the next one finds.
 */
#pragma once
#include "games/game34/Game34Leaf.h"
#include "games/game34/Game34Scroll.h"
#include "games/teaching/Teaching.h"
#include "games/teaching/TeachingStep.h"

// A short poem, of which two characters are missing in the end
class Game34Teaching : public Teaching {
public:
    FIELDS(scroll, reader, playAudioButton, startGameButton, leafTemplate, leaves)
    STATE(game)
    void AwakeImpl() override;

    Game34Controller game;
    Ref<Game34Scroll> scroll;
    Ref<Object> reader, playAudioButton, startGameButton, leafTemplate, leaves;
};

class Game34Step : public TeachingStep {
public:
    FIELDS(hands)

protected:
    // A step needs a teaching object that has a Game34Teaching, since the result is used at once.
    Game34Teaching& Tutorial() const { return *teaching->Find<Game34Teaching>(); }
    void LetTap(Ref<Object> at, std::function<void()> deed, int hand = 0); // once

private:
    // LetTap picks one by index; the last step needs two.
    std::vector<Ref<Object>> hands;
};

class Game34Step1 : public Game34Step { // hears the poem
public:
    METHODS(Read)

    void OnEnableImpl() override;

private:
    Routine Read();
};

class Game34Step2 : public Game34Step { // may hear it again
public:
    void OnEnableImpl() override;
};

class Game34Step3 : public Game34Step { // begins
public:
    void OnEnableImpl() override;
};

class Game34Step4 : public Game34Step { // finds the characters
public:
    METHODS(OnLeafDown)

    void OnEnableImpl() override;

private:
    void OnLeafDown(Ref<Game34Leaf> leaf);
};
