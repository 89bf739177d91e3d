#pragma once
#include "games/framework/GameOf.h"
#include "games/game34/Game34Leaf.h"
#include "games/game34/Game34Scroll.h"
#include "stage/Touch.h"

struct Game34Round {
    FIELDS(roundId, poemGroup, downSpeed, leavesAtOnce, spaceCount, cycleCount)
    int roundId = 0, poemGroup = 0;  // the poem's ID
    float downSpeed = 0;             // seconds for a swing of a leaf
    int leavesAtOnce = 4;            // can be read
    int spaceCount = 0;              // gaps in each sentence
    int cycleCount = 0;              // falls until the right leaves glow, and one more
    int Target() const { return 0; } // all gaps of the poem
};

// Listen to a poem, and catch the characters that are missing in it.
class Game34Node : public GameOf<Game34Round> {
public:
    FIELDS(scroll, learningPanel, learningPanelPlayAudioButton, learningPanelStartGameButton, reader, leafTemplate,
        leavesContainers, flying, controller)
    METHODS(Play, Learn, Read, PlayGroup, HangLeaves, DropLeaves, DropNext, OnLeafDown)
    STATE(leaves, reading, HasReady, sentences)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void RoundStart() override;
    std::string GetDepValue() override;
    Ref<Object> NextPiece() override;
    void SaySentence() override;

private:
    Routine Play();
    Routine Learn();
    Routine Read();
    Routine PlayGroup();
    void ShowReader(Vec2 at);
    void HangLeaves();
    Routine DropLeaves();
    bool DropNext();
    void TellAnswers();
    void OnPress(const TouchEvent& touch);
    void OnLeafDown(Ref<Game34Leaf> leaf);

    Game34Controller controller;
    Ref<Game34Scroll> scroll;
    Ref<Object> learningPanel, learningPanelPlayAudioButton, learningPanelStartGameButton;
    Ref<Object> reader; // 亮亮 with a book
    Ref<Object> leafTemplate, leavesContainers, flying;
    std::vector<Ref<Game34Leaf>> leaves; // that were not caught, in the order in which they fall
    RoutineRef reading;
    bool HasReady = false;
    int sentences = 0; // of all poems
};
