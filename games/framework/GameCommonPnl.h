#pragma once
#include "stage/Hook.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"
#include "stage/Picture.h"

class CommonAnimationNew;
class GameModelBase;
class RadioButton;
class SingleGameRootNode;
namespace protocol {
enum GameMode : int;
}

// The bars over every running game: they show its name, score, progress and clocks, and have the buttons for menu,
// tutorial and music.
class GameCommonPnl : public Component {
public:
    FIELDS(btnMenu, gameBack, btnTeach, btnSkip, btnSound, gameNameText, data, score, targetScore, wrongCount,
        progressBar, countdownTimerGo, roundTip, txtScore, txtTargetScore, txtWrongCount, txtRoundTip, imgProgressBar,
        imgCountdownTimerBar, gameTimer, countdownTimer, ImgPregressAnim, progressStar, top, bottom, isStartTime,
        gameTime)
    METHODS(Init, RefreshTopData, ShowRoundTip, IsRoundTipActive, StartTimer, TryGetSafeAreaYMax, TryGetSafeAreaYMin,
        GameModel, Top, Bottom, ProgressBar, CountdownTimerGo, RefreshCommonTop, Skip, OpenTeaching, ChangeSound)
    STATE(gameRootNode)

    void Init(int gameId, protocol::GameMode gameMode, bool failSwitch);
    void RefreshTopData();
    void ShowRoundTip();
    bool IsRoundTipActive() const;

    void StartTimer(); // from which on the way past this game opens after a minute

    std::optional<float> TryGetSafeAreaYMax() const; // the free band for a board, in the world
    std::optional<float> TryGetSafeAreaYMin() const;

    GameModelBase* GameModel() const;
    Ref<Object> Top() const { return top; }
    Ref<Object> Bottom() const { return bottom; }
    Ref<Object> ProgressBar() const { return progressBar; }
    Ref<Object> CountdownTimerGo() const { return countdownTimerGo; }
    Ref<SingleGameRootNode> gameRootNode;

    void Started() override;
    void Update() override;

    static inline Hook<void()> openReportOnce; // The list of tasks shows the day's report when it comes next.

private:
    struct GameCommonTop { // what shows
        bool showGameTimer = false, showScore = false, showTargetScore = false, showWrongCount = false,
             showProgressBar = false, showCountdownTimer = false;
    };
    static GameCommonTop TopOf(int gameId, protocol::GameMode gameMode, bool failSwitch);
    void RefreshCommonTop(int gameId, protocol::GameMode gameMode, bool failSwitch);
    void ShowTime();
    void ShowProgress(float part);
    void Skip();
    void OpenTeaching(int gameId, int lv);
    void ChangeSound(bool isTrue);

    Ref<Object> btnMenu, gameBack, btnTeach, btnSkip;
    Ref<RadioButton> btnSound;
    Ref<Label> gameNameText;
    Ref<Object> data, score, targetScore, wrongCount, progressBar, countdownTimerGo, roundTip;
    Ref<Label> txtScore, txtTargetScore, txtWrongCount, txtRoundTip;
    Ref<Picture> imgProgressBar, imgCountdownTimerBar;
    Ref<Label> gameTimer, countdownTimer;
    Ref<CommonAnimationNew> ImgPregressAnim;
    Ref<Object> progressStar; // stands where the progress ends
    Ref<Object> top, bottom;
    bool isStartTime = false; // The way past this game opens after a minute.
    float gameTime = 0;
};
