#pragma once
#include "stage/HotFix.h"
#include "widgets/CommonAnimation.h"

// The hand of tutorials: it presses, lets go, moves, taps and drags. Places are those of its parent.
//
//     finger->PlayDrag(card, slot, 2, [this] { LetTheChildTry(); });      // −1 instead of 2: until it is hidden
class FingerTeaching : public Component {
public:
    FIELDS(fingerMoveAnim, fingerState, fingerDownAnim, fingerUpAnim)
    METHODS(PlayMove, PlayDrag, Init)
    STATE(playTime, curPlayTime, once, callBack)
    using Callback = std::function<void()>;

    void PlayDown(Callback callback = nullptr);
    void PlayDown(Vec3 at, Callback callback = nullptr);
    void PlayUp(Callback callback = nullptr);
    void PlayUp(Vec3 at, Callback callback = nullptr);
    void PlayMove(Vec3 from, Vec3 to, float time, Callback callback = nullptr);
    void PlayClick(int times, Callback callback = nullptr);
    void PlayClick(Vec3 at, int times, Callback callback = nullptr);
    void PlayDrag(Vec3 from, Vec3 to, int times, Callback callback = nullptr);

    void Created() override { Init(); }
    void Init(); // finds the animations of `fingerState`, where they are not named

private:
    void Play(Ref<CommonAnimation> animation, Callback then);
    void SinglePlayEnd();

    Ref<CommonAnimation> fingerMoveAnim, fingerDownAnim, fingerUpAnim;
    Ref<Object> fingerState;
    int playTime = 0, curPlayTime = 0; // how often, and how often it was done
    Callback once, callBack;           // one repetition; what follows the last
};
