#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"

struct Game18Round {
    FIELDS(RoundId, ItemTypeCount, ItemCounts, MoveTime, MinGenTime, MaxGenTime, QuestionCount, Question1Num,
        Question2Num, OpinionCount, AnswerStepRatio, Rewrite)
    int RoundId = 0;
    int ItemTypeCount = 0;                // kinds of cakes
    std::vector<int> ItemCounts;          // cakes on each belt
    float MoveTime = 0;                   // seconds from one edge of the screen to the other
    float MinGenTime = 0, MaxGenTime = 0; // seconds between two cakes of a belt
    int QuestionCount = 0;
    int Question1Num = 0, Question2Num = 0; // questions about a single oven and about all of them, from which is drawn
    int OpinionCount = 0;                   // numbers to choose from
    float AnswerStepRatio = 0;              // how far these are apart, as a part of the answer
    bool Rewrite = false;                   // After a mistake the question stays.

    Game18Round Possible(int cakes) const; // with as many kinds and questions as there can be
    bool operator==(const Game18Round&) const = default;
    int Target() const { return QuestionCount; }
};

struct Game18Sent { // a cake on its belt
    FIELDS(cake, at)
    int cake = 0;
    float at = 0; // seconds after the belts begin to run
};

struct Game18Question {
    FIELDS(oven, cake, opinions, correctIndex)
    int oven = 0; // −1: all together
    int cake = 0;
    std::vector<int> opinions;
    int correctIndex = 0;
};

// Which cakes ride into the ovens, and what is asked about them.
class Game18Controller {
public:
    FIELDS(kinds, lines, ObservationTime, Questions)
    METHODS(CalculateValues, Count)
    void CalculateValues(const Game18Round& round, int cakes);

    std::vector<std::vector<Game18Sent>> lines; // each ends in an oven of its own
    float ObservationTime = 0;
    std::vector<Game18Question> Questions;
    int kinds = 0;                       // of cakes
    int Count(int oven, int cake) const; // that rode into this oven; -1: into any

private:
    void SendCakes(const Game18Round& round, const std::vector<int>& kinds);
    void Ask(const Game18Round& round, const std::vector<int>& kinds);
};
