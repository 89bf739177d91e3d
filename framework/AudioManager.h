#pragma once
#include "stage/Object.h"
#include "stage/Sound.h"

// Music, one sound effect at a time, and temporary sounds: spoken lines and effects that are known by their name.
class AudioManager : public Component {
public:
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
    bool IsPlayingSound() const;
    bool IsPlayingMusic() const;

    // A new temporary sound ends the earlier ones. Without a directory it comes from the current page's folder.
    Ref<Sound> PlayTempSound(std::string_view soundName, std::string_view directoryPath = "", bool isLoop = false,
        float pitch = 1, float playTime = 0);
    void StopTargetTempSound(std::string_view name);
    bool IsTempSoundPlaying(std::string_view name) const;
    void FadeOutTargetTempSound(std::string_view name);
    void ClearAllTempAudio();

    Routine PlayMusicList(std::vector<std::string> names, std::string directoryPath = "CommonResources");
    Routine PlaySoundList(std::vector<std::string> names, std::string directoryPath = "CommonResources",
        std::function<void()> callBack = nullptr);
    // Goes on while the app is in the background.
    void PlayMusicInBackground(std::string_view musicName, bool isLoop = true, float volume = 1,
        std::string_view directoryPath = "CommonResources", MusicSourceMode srcMode = MusicSourceMode::Stream);

    void SetSoundMute(bool isMute);
    bool GetSoundMute() const;
    void SetMusicMute(bool isMute);
    bool GetMusicMute() const;
    void SetSoundVolume(float volume);
    float GetSoundVolume() const;
    void SetMusicVolume(float volume);
    float GetMusicVolume() const;
};
