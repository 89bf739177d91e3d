#pragma once
#include "framework/MultilingualManager.h"
#include "stage/Sound.h"
#include "widgets/SequenceAnimation.h"

// Says in one sentence what a game wants, and says it again at a tap.
class BriefTeach : public Component {
public:
    FIELDS(teachText, btnPlayAudio, sequenceAnimation, audioSource)
    void Init();
    void PlayAudio();
    void Show(bool isShow); // and says it, once it is seen
    void Hush();            // also before it has begun
    bool IsSpeaking() const { return isToSpeak || beginning.IsRunning() || audioSource->IsPlaying(); }
    void SayInstead(std::string_view sound, std::string_view textId); // what a level wants besides
    void Enabled() override;

private:
    Ref<MultilingualText> teachText;
    Ref<Object> btnPlayAudio;
    Ref<SequenceAnimation> sequenceAnimation; // while it speaks
    Ref<Sound> audioSource;
    std::string soundName;
    Clip clip;
    bool isToSpeak = false;
    RoutineRef beginning;
};
