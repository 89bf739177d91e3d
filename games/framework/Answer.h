#pragma once
#include "stage/Object.h"

// The three signs that a child gets for what it did, always the same: colour, shape, movement, sound, and what 亮亮
// does. Games call ShowRight, ShowWrong and ShowMissed (SingleGameBase.h); anything else, such as a tutorial:
//
//     ShowAnswer(Answer::Right, tile);
enum class Answer { Right, Wrong, Missed };
CHOICES(Answer, Right, Wrong, Missed)

float ShowAnswer(Answer answer, Ref<Object> piece); // tells how many seconds it takes
// Only the sign on the piece
void ShowSign(Answer answer, Ref<Object> piece, std::function<void()> then = nullptr);

// A sound as the table of the game has it in which this piece lies, or the common one: in a tutorial
void PlayBeside(Ref<Object> piece, std::string_view tag);

void JumpForJoy(Ref<Object> piece, float delay = 0);

// WAIT(Looking(2)); while the board is closed, the child looks at what it shows, for so many seconds. Who taps on
// meanwhile does not look yet, and waits longer.
class Looking {
public:
    explicit Looking(float seconds)
        : left(seconds)
    {
    }
    bool IsDone() const; // asked once a frame, but not while the menu is open

private:
    mutable float left, more = 4;
};
