#pragma once
#include "games/game5/Game5Board.h"
#include "games/teaching/BaseTeachingStep.h"

class FingerTeaching;

// A melon in three slices. The steps share their board.
class Game5Teaching : public BaseTeaching {
public:
    FIELDS(board, finger, mapID)
    void Started() override;
    Ref<Game5Board> board;
    Ref<FingerTeaching> finger;

private:
    int mapID = 0;
};

class Game5Step : public BaseTeachingStep {
protected:
    Game5Teaching& Tutorial() const { return static_cast<Game5Teaching&>(*teaching); }
    Game5Board& Board() const { return *Tutorial().board; }
    void LetTry() { trigger->SetActive(false); } // The board lies below it.
    void End();
};

class Game5Step1 : public Game5Step {
public:
    void Started() override;
};

// A piece is dragged. If there is something to say, the hand shows it, too.
class Game5Step2 : public Game5Step {
public:
    FIELDS(voice)
    METHODS(OnDrop)
    STATE(placed)
    void Started() override;

private:
    void OnDrop();
    Ref<Object> NextPiece() override;
    std::vector<Vec3> NextWay() override;

    std::string voice;
    int placed = 0; // when it begins
};

// The finished picture is opened and closed.
class Game5Step2_1 : public Game5Step {
public:
    FIELDS(TeachingHintTxt)
    METHODS(OnTarget)
    void Started() override;

private:
    void OnTarget();
    Ref<MultilingualText> TeachingHintTxt;
};
