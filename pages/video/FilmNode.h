#pragma once
#include "framework/Node.h"
#include "stage/Film.h"
#include "stage/Label.h"
#include "stage/Slider.h"

// Plays a film over the whole screen. Its bars go by themselves, and come back at a tap.
class FilmNode : public Node {
public:
    FIELDS(videoPlayer, area, topBar, bottomBar, playSlider, btnPlay, btnPause, btnReplay, btnReduce, loadingOj,
        currentTimeTxt, allTimeTxt)
    METHODS(PlayMovie, FullScreen, Tap, Play, Pause, Seek, End, Fail, AtEnd)
    STATE(isPause, isOver, isDown, areBarsShown, isTapped, hiding)

    void Init() override;
    void Open() override;
    void Close(bool isActiveClose) override;
    void PlayMovie(const std::string& from); // a packaged film's name, or an address
    // As seen by someone who watches a small picture of it: from this frame on, and back there with the last one.
    void FullScreen(int frame, std::function<void(int frame)> closeCallback);
    void Update() override;

protected:
    virtual void AtEnd();

private:
    static std::string TimeText(int seconds); // "01:15", "01:02:05"
    void ShowBars(bool areShown);
    void Tap();
    void ShowBarsAWhile();
    void Play();
    void Pause();
    void ShowFrame(int frame);
    void Seek();
    void End();
    void Fail();

    Ref<Film> videoPlayer;
    Ref<Object> area, topBar, bottomBar;
    Ref<Slider> playSlider;
    Ref<Object> btnPlay, btnPause, btnReplay, btnReduce, loadingOj;
    Ref<Label> currentTimeTxt, allTimeTxt;
    bool isPause = false, isOver = false, isDown = false; // isDown: a finger holds the slider
    bool areBarsShown = true;
    bool isTapped = false; // Only then a pause sign may lie on the picture.
    RoutineRef hiding;
};
