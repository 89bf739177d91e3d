#pragma once
#include "stage/Event.h"
#include "stage/Picture.h"
#include <map>

// Shows one sprite after the other on its object's picture:
//     Sparkle  Picture  SequenceAnimation SpriteFrames=./s1,./s2,./s3 FPS=12 AutoPlay=yes isAutoDisable=yes
class SequenceAnimation : public Component {
public:
    FIELDS(ImageSource, FPS, SpriteFrames, Foward, AutoPlay, PingPong, Loop, isAutoDisable, isSetNativeSize, delayTime)
    METHODS(
        PlayReverse, Pause, Continue, Stop, Rewind, SetSprite, FrameCount, IsPlaying, onPlayEndCall, AddActionAtFrame)
    STATE(mCurFrame, mDelta, hasBegun, beginsAt, left)

    Ref<Picture> ImageSource; // none: its object's
    float FPS = 5;
    std::vector<Sprite> SpriteFrames;
    bool IsPlaying = false;
    bool Foward = true;
    bool AutoPlay = false; // each time it is shown
    bool PingPong = false; // with Loop: turns at each end
    bool Loop = false;
    bool isAutoDisable = false;  // hides its object when it has ended
    bool isSetNativeSize = true; // The picture takes each sprite's own size.
    float delayTime = 0;         // before it begins, in real time
    Event<> onPlayEndCall;       // once, at the end of a play forward

    int FrameCount() const { return int(SpriteFrames.size()); }
    void Play(bool isReset);                 // isReset: waits for the delay again
    void Play(float duration, bool isReset); // and shows the first sprite again after so many seconds of game time
    void PlayReverse();                      // turns it while it plays
    void Pause();
    void Continue();
    void Stop();
    void Rewind();
    // Each time that this sprite is shown; one for each
    void AddActionAtFrame(int frame, Thing* owner, std::function<void()> action);
    void SetSprite(int index);

    void Enabled() override;
    void Disabled() override;
    void AfterUpdate() override;
    double Rests() const override { return hasBegun ? 0 : untilWoken; }

private:
    void Tick();

    int mCurFrame = 0; // the next one to be shown
    float mDelta = 0;
    std::map<int, Event<>> diu;
    bool hasBegun = false; // It has been told to play since it was shown, and has not ended.
    double beginsAt = 0;   // in real time
    float left = 0;        // of a play for some seconds; 0: it ends by itself
};
