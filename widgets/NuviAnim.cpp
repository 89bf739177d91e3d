/*
 * Plays a sound and runs three routines beside it, one each for the eyes, the mouth and the bars.
 * PlayAnim starts the sound before the routines, because their loops run against Length(). Without
 * a sound that is 0, and the loops end at their first check.
 */
#include "widgets/NuviAnim.h"
#include "stage/Object.h"
#include "stage/Random.h"
#include "widgets/TempSound.h"

COMPONENT(NuviAnim, Component)

static void SetHeight(Ref<Picture> part, float scale) { part->object->SetScale({ 1, scale, 1 }); }

void NuviAnim::PlayAnim()
{
    HOTFIX();
    // Two sets of routines would otherwise write to the same pictures; Rest then clears what a
    // stopped one left half done.
    StopAll();
    Rest();
    audioSource = playTempSound("NuviAudio");
    Start(Blink());
    Start(Speak());
    Start(RunBars());
}

float NuviAnim::Length() const { return audioSource ? audioSource->Length() : 0; }

void NuviAnim::Rest()
{
    SetHeight(eyeImg, 1);
    SetHeight(mouthImg, 1);
    ShowBars(true);
}

void NuviAnim::ShowBars(bool isShown)
{
    for (const Ref<Object>& bar : audioAnimContent->Children())
        bar->SetActive(isShown);
}

Routine NuviAnim::Blink()
{
    for (eyeTime = 0; eyeTime < Length();) {
        eyeTime += 2;
        WAIT(Seconds(2));
        WAIT(OpenEyes(1, 0));
        WAIT(OpenEyes(0, 1));
        WAIT(Seconds(0.1f));
        WAIT(OpenEyes(0, 1)); // They shut at once the second time.
    }
}

Routine NuviAnim::OpenEyes(float from, float to)
{
    constexpr int frames = 10;
    for (int i = 1; i <= frames; ++i) {
        // i starts at 1, so the tenth frame lands exactly on `to`: from 1 to 0 the heights run
        // 0.9, 0.8 … 0.
        SetHeight(eyeImg, Mix(from, to, float(i) / frames));
        eyeTime += Clock::step;
        WAIT(NextFrame());
    }
}

Routine NuviAnim::Speak()
{
    for (float time = 0; time < Length(); time += 0.5f) {
        SetHeight(mouthImg, Random::Between(0.1f, 0.8f));
        WAIT(Seconds(0.2f));
        SetHeight(mouthImg, 1);
        WAIT(Seconds(0.3f));
    }
}

Routine NuviAnim::RunBars()
{
    for (float time = 0; time < Length(); time += Clock::step) {
        ShowBars(false);
        for (const Ref<Object>& bar : audioAnimContent->Children()) {
            bar->SetActive(true);
            // The wait is counted here, as the loop's own step covers just the one frame that ends
            // a round.
            time += 0.2f;
            WAIT(Seconds(0.2f));
        }
        WAIT(NextFrame());
    }
    ShowBars(true);
}
