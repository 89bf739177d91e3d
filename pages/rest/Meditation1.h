#pragma once
#include "pages/rest/RestClock.h"
#include "pages/rest/RestTrack.h"
#include "stage/Picture.h"
#include "stage/Slider.h"

class MeditationList;
class RestMusicPnl;

// Plays one quiet piece after another while 亮亮 sleeps. It goes on while the app is in the background.
class Meditation1 : public Component {
public:
    FIELDS(musicSlider, bg, bgSps, clock, musicPnl, meditationlist, crash, alltimeTxt, nowTimeTxt, title, effectTxt,
        clockText, clockPlate, patternIcons, stopIcon, playIcon, Scene1, SwichBtn, OnABtn, NextBtn, playStatusBtn,
        musicListBtn, listBtn, clockBtn, ripple, restChildId)

    static int LastTrack(); // of this child

    void Started() override;
    void Update() override;
    void Choose(int track);      // and plays it
    void ChooseAsked(int track); // What would cost something is asked for first, what cannot be had is refused.
    void ChangeMusic(bool isNext);
    bool CloseLists(); // whether one was open

    int restChildId = 0; // the track

private:
    void Lost(); // It could not be had.
    void Show(bool isPlaying);
    void Switch();
    void OnSeek();
    void SetClock();

    Ref<Slider> musicSlider;
    Ref<Picture> bg;
    std::vector<Sprite> bgSps;
    Ref<RestClock> clock;
    Ref<RestMusicPnl> musicPnl;
    Ref<MeditationList> meditationlist;
    Ref<Label> alltimeTxt, nowTimeTxt, title, effectTxt, clockText;
    Ref<Object> crash, clockPlate, stopIcon, playIcon, Scene1; // crash: while it comes; Scene1: It is on the device.
    Ref<Object> SwichBtn, OnABtn, NextBtn, playStatusBtn, musicListBtn, listBtn, clockBtn, ripple;
    std::vector<Ref<Object>> patternIcons; // again and again; one after another

    const RestTrack* nowModel = nullptr;
    Ref<Object> loading; // waits for its file; another choice ends it
    bool isReady = false, isPlaying = true, isChange = false, isLooped = false;
    float nowTime = 0;
    double finishClockTime = 0;
};
