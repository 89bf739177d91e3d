#pragma once
#include "games/game32/Game32Board.h"
#include "games/teaching/BaseTeachingStep.h"
#include "stage/Label.h"

// A small board with "fish" and "cat"; the tutorial's steps share it.
class Game32Teaching : public BaseTeaching {
public:
    FIELDS(board, notice, noticeBoardWord, m_txt_Process, finger)
    METHODS(ShowWord)
    STATE(rules)
    void Created() override;
    void ShowWord();

    Ref<Game32Board> board;
    Ref<Object> notice, noticeBoardWord, finger;
    Ref<Label> m_txt_Process;
    Game32Controller rules;
};

class Game32Step : public BaseTeachingStep {
protected:
    Game32Teaching& Shared() const { return static_cast<Game32Teaching&>(*teaching); }
};

// There stands a word.
class Game32Step1 : public Game32Step {
public:
    void Started() override;
};

// A hand traces it, again and again, until the child does.
class Game32Step2 : public Game32Step {
public:
    void Started() override;

private:
    Routine Demonstrate();
};

// The child traces the word that is asked.
class Game32Step3 : public Game32Step {
public:
    METHODS(OnTraced)
    STATE(showing)

    void Started() override;

protected:
    void Listen(); // to the child's finger
    void Invite(); // The hand shows the way, until a finger comes.

private:
    void OnTraced();
    RoutineRef showing;
};

// And another one
class Game32Step4 : public Game32Step3 {
public:
    void Started() override;
};
