#pragma once
#include "games/game20/Game20Board.h"
#include "games/teaching/BaseTeachingStep.h"

class FingerTeaching;

// Three rings on three rods. The steps share their board.
class Game20Teaching : public BaseTeaching {
public:
    FIELDS(board, finger)
    void Started() override;

    Ref<Game20Board> board;
    Ref<FingerTeaching> finger;
};

class Game20Step : public BaseTeachingStep {
public:
    METHODS(Mark)

protected:
    Game20Teaching& Tutorial() const { return static_cast<Game20Teaching&>(*teaching); }
    Game20Board& Board() const { return *Tutorial().board; }
    Vec3 PlaceOf(int ring) const { return Board().PlaceOf(ring); }
    Vec3 Above(int ring) const { return PlaceOf(ring) + Vec3 { 0, Board().rings.front()->object->Size().y, 0 }; }

    void Tell(std::string_view voice, Routine shown); // At its end, or at a tap, the next step follows.
    void Mark(int ring);                              // It stands out; 0: none does.

private:
    Routine TellToItsEnd(Routine shown, float seconds);
};

// One ring after the other stands out.
class Game20Step1 : public Game20Step {
public:
    void Started() override;

private:
    Routine ShowRings();
};

// The hand carries ring 2 onto ring 3.
class Game20Step2 : public Game20Step {
public:
    void Started() override;

private:
    Routine Demonstrate();
};

// The child carries a ring onto the next larger one.
class Game20Step3 : public Game20Step {
public:
    FIELDS(ring)
    METHODS(OnDrop)
    void Started() override;

private:
    void Lead();
    void OnDrop(int from, int to);

    int ring = 2;
};

// What it is all about: ring 1 is missing on the tower.
class Game20Step4 : public Game20Step {
public:
    void Started() override;

private:
    Routine ShowLast();
};
