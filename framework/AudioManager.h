#pragma once
#include "stage/Object.h"
#include "stage/Sound.h"

// The app's sounds: music, one sound effect at a time, and temporary sounds, which are known by their name: spoken
// lines and effects that may be stopped. Volumes and mutes are kept for each user.
class AudioManager : public Component {
public:
    METHODS(Instance, PlaySound, PlayMusic, PlayGameBgm, StopMusic, PauseMusic, ResumeMusic, StopMusinResum,
        IsPlayingSound, IsPlayingMusic, PlayTempSound, PlayCommon, PlayBeside, StopTargetTempSound, IsTempSoundPlaying,
        FadeOutTargetTempSound, ClearAllTempAudio, PlayMusicList, PlaySoundList, PlayMusicInBackground,
        PlayClipInBackground, ReadyForMusicInBackround, SetSoundMute, GetSoundMute, SetMusicMute, GetMusicMute,
        SetSoundVolume, GetSoundVolume, SetMusicVolume, GetMusicVolume, GetAudioByType)
    STATE(soundSource, musicSource, tempAudioParent, goesOnLater)

    static Ref<AudioManager> Instance();
    enum class SoundType { Music, Sound };
    enum class MusicSourceMode { Stream, LocalFile };

    void PlaySound(std::string_view soundName, std::string_view directoryPath = "CommonResources", bool isLoop = false);
    Clip PlayMusic(std::string_view musicName, std::string_view directoryPath = "CommonResources");
    void PlayGameBgm();
    void StopMusic();
    void PauseMusic();
    void ResumeMusic();
    void StopMusinResum(); // the sound effect
    bool IsPlayingSound() const { return soundSource->IsPlaying(); }
    bool IsPlayingMusic() const { return musicSource->IsPlaying(); }

    // A new temporary sound ends the earlier ones. Without a directory it comes from the current page's folder.
    Ref<Sound> PlayTempSound(std::string_view soundName, std::string_view directoryPath = "", bool isLoop = false,
        float pitch = 1, float playTime = 0);
    static Ref<Sound> PlayCommon(
        std::string_view soundName, float pitch = 1); // one that all share, such as "GameRight"
    // The same, whatever else is heard; the volume is a part of what the person has set.
    void PlayBeside(std::string_view soundName, float pitch = 1, float volume = 1);
    void StopTargetTempSound(std::string_view name);
    bool IsTempSoundPlaying(std::string_view name) const;
    void FadeOutTargetTempSound(std::string_view name);
    void ClearAllTempAudio();

    // Without an end: whoever wants silence stops the routine, too.
    Routine PlayMusicList(std::vector<std::string> names, std::string directoryPath = "CommonResources");
    Routine PlaySoundList(std::vector<std::string> names, std::string directoryPath = "CommonResources",
        std::function<void()> callBack = nullptr);

    // Goes on while the app is in the background.
    void PlayMusicInBackground(std::string_view musicName, bool isLoop = true, float volume = 1,
        std::string_view directoryPath = "CommonResources", MusicSourceMode srcMode = MusicSourceMode::Stream);
    // A clip of the server's, "7" from ".../[id].mp3": from the device when it was heard before, else from the web, and
    // then it is kept. It is told when one hears it, or that it cannot be had.
    void PlayClipInBackground(Ref<Thing> owner, std::string address, std::string id, std::function<void()> begins,
        std::function<void()> lost, bool isLoop = false);
    std::string ReadyForMusicInBackround(
        std::string_view musicName, std::string_view directoryPath = "CommonResources");

    void SetSoundMute(bool isMute);
    bool GetSoundMute() const;
    void SetMusicMute(bool isMute);
    bool GetMusicMute() const;
    void RefreshMute(); // as whoever is signed in now has left it
    void SetSoundVolume(float volume);
    float GetSoundVolume() const;
    void SetMusicVolume(float volume);
    float GetMusicVolume() const;

    Clip GetAudioByType(std::string_view name, std::string_view directoryPath, SoundType type);

private:
    void Created() override;
    Ref<Sound> TempSound(std::string_view name) const;
    Routine PlayFromWeb(Ref<Thing> owner, std::string address, std::string file,
        std::function<void(const std::string& from)> play, std::function<void()> lost);

    Ref<Sound> soundSource, musicSource;
    Ref<Object> tempAudioParent;
    bool goesOnLater = false; // the music, when the app is back from the background
};
CHOICES(AudioManager::MusicSourceMode, Stream, LocalFile)
CHOICES(AudioManager::SoundType, Music, Sound)
