#pragma once
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/Sound.h"

// The mascot's greeting: while its voice is heard, it blinks, its mouth moves, and a row of bars runs beside it.
class NuviAnim : public Component {
public:
    FIELDS(eyeImg, mouthImg, audioAnimContent)
    METHODS(PlayAnim)
    STATE(audioSource, eyeTime)

    void PlayAnim();
    void Disabled() override { Rest(); }

private:
    void Rest();
    float Length() const; // of the voice's clip
    void ShowBars(bool isShown);
    Routine Blink();
    Routine OpenEyes(float from, float to);
    Routine Speak();
    Routine RunBars();

    Ref<Picture> eyeImg, mouthImg;
    Ref<Object> audioAnimContent; // Its children are the bars.
    Ref<Sound> audioSource;
    float eyeTime = 0; // since the greeting began
};
