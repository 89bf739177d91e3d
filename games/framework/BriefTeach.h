#pragma once
#include "framework/MultilingualManager.h"
#include "stage/Sound.h"
#include "widgets/SequenceAnimation.h"

// Shows in one sentence what a game wants, and has it said again at a tap.
class BriefTeach : public Component {
public:
    FIELDS(teachText, btnPlayAudio, sequenceAnimation)
    METHODS(Init, PlayAudio, Show, Hush, IsToSpeak, SayInstead)
    STATE(audioSource, soundName, clip, isToSpeak, beginning)
    void Init();
    void PlayAudio();       // this sentence alone; the game adds to it what the round wants
    void Show(bool isShow); // and says it, once it is seen
    void Hush();            // also before it has begun
    bool IsToSpeak() const { return isToSpeak || beginning.IsRunning(); }
    void SayInstead(std::string_view sound, std::string_view textId); // what a level wants besides
    void Enabled() override;

    Ref<Sound> audioSource; // the game's, so that it is heard where this is hidden

private:
    Ref<MultilingualText> teachText;
    Ref<Object> btnPlayAudio;
    Ref<SequenceAnimation> sequenceAnimation; // while it speaks
    std::string soundName;
    Clip clip;
    bool isToSpeak = false;
    RoutineRef beginning;
};
