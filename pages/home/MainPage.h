#pragma once
#include "framework/Page.h"
#include "games/framework/SingleGameManager.h"
#include "stage/Toggle.h"

class GameListPanl;
class GuideTip;
class TestPanel;
class TrainPanl;
namespace protocol {
class Msg_S2C;
class SignPageStatus;
class Task;
}

// The child's home: a bar of tabs, each with a panel that is made when it is first chosen and then slides in.
class MainPage : public Page {
public:
    FIELDS(UpLoadOfflineDataPanl, trainTab, gameTab, testTab, myTab, panlParent, toGame40, mBootom, GamelistAnim,
        TestlistAnim, mFirstGuideObj, mFirstSignIntipe, mFirstDressUp, mFirstBox, xunLianGuide, deepEvaGuideObj,
        appraisalBtn, trainPanl, gameListPanl, testPanel)
    METHODS(UploadOfflineData, OpenMainPage, OpenTrain, OpenGameListPanl, OpenTest, OpenMy, SetBackgroundSound,
        OnUserInfo, OpenTaskList, SetFirstGuide, NewGuideBood, SetSignAcess, SetMainPageToop, ShowFreeGuide,
        ShowTrainingCampGuide, EndGuide, SetSetActive, CloseFirshGuide, RequestUserAction, SetSign,
        SendMessageRequestUserAction, OpenPage, OnNetwork, SendNews, SetTabNodeParent, SetPanlAnim, PlayGameListAnim,
        PlayTestListAnim, PracticeWidth, GoOnWith)
    STATE(isDidBrainTest, sumTaskDay, defaultTabNum, signPageStatus, panls, listAnimIsPlay, chosenAt, uploadLimit,
        guide, music)

    static void OpenMainPage(InterfaceType type, bool isReLogin);
    static inline PerRun<InterfaceType> pendingInterfaceType { InterfaceType::None }; // for the next Open
    static inline PerRun<bool> isClickTaskUpLoad { false }; // The task list opens when the server has all.

    MainPage();
    ~MainPage() override;
    void Init() override;
    void Open() override;
    void Update() override;
    double Rests() const override { return untilWoken; } // Only a list that moves makes it do something.

    void OpenTrain(bool isOn);
    void OpenGameListPanl(bool isOn);
    void OpenTest(bool isOn);
    void OpenMy(bool isOn);

    void SetBackgroundSound();
    void UploadOfflineData(); // and keeps the child from tapping on, though not for long
    void OnUserInfo();        // The server has all that was played without it.
    void OpenTaskList();
    void GoOnWith(const protocol::Task& task); // A day that was left before its end goes on at the next start.
    void GoElsewhere();                        // What still waits for the network does not open over the next screen.

    // ---- What a new child is shown (Guides.cpp) ----
    void SetFirstGuide();
    void NewGuideBood(int index); // 0: 亮亮 greets; 1: the way to sign in; 2: to the dress-up room
    void SetSignAcess();          // The first sign-in is done.
    void SetMainPageToop();       // The dress-up room was closed.
    void ShowFreeGuide(bool isShow);
    bool ShowTrainingCampGuide(); // false: it is not time for it, or was shown before
    void EndGuide();              // A button of the page was tapped.
    void SetSetActive();          // For modules: ends only the way to sign in,
    void CloseFirshGuide();       // or only the greeting.
    void RequestUserAction(const protocol::Msg_S2C& answer);

    // ---- Only a loaded module does something in these ----
    void SetSign(); // The task list was closed.
    void SendMessageRequestUserAction();
    void OpenPage(InterfaceType type, bool isReLogin);

    bool isDidBrainTest = false;
    Ref<Object> appraisalBtn; // leads to the evaluation; its panel fills it in

    enum { btnTr = 1, btnGame, btnTest, btnMy };
    int defaultTabNum = 0; // the chosen one
    int sumTaskDay = 0;    // how many days the plan has
    Ref<Toggle> trainTab, gameTab, testTab, myTab;
    Ref<TrainPanl> trainPanl;
    Ref<GameListPanl> gameListPanl;
    Ref<TestPanel> testPanel;
    std::unique_ptr<protocol::SignPageStatus> signPageStatus; // none: not known yet

private:
    void PracticeWidth();
    void Route();
    void ReopenTaskGame();
    void OnNetwork(bool isOffline);
    bool OpenTab(int tab, Ref<Toggle> toggle, bool isOn); // whether it was another one
    void PlayListAnim(const std::vector<Ref<Object>>& decorations, bool isFar);
    void PlayGameListAnim(bool isFar);
    void PlayTestListAnim(bool isFar);
    void SetTabNodeParent(Ref<Object> panl); // lays it to those of the tabs
    void SetPanlAnim(Ref<Object> next, bool isDirect);
    void SendNews();
    void EndUpload(bool isDone);
    void HideUpload();

    Routine Guide();
    Routine GoOn();
    bool IsGuiding() const;
    void FreeWhenGuided();
    bool IsInSight() const; // with nothing over it
    bool PointAt(Ref<GuideTip> tip, Ref<Object> button);
    std::vector<Ref<GuideTip>> Tips() const;

    Ref<Object> UpLoadOfflineDataPanl, panlParent, toGame40, mBootom;
    std::vector<Ref<Object>> GamelistAnim, TestlistAnim; // over the tab while its list is far from the top
    Ref<Object> mFirstGuideObj;
    Ref<GuideTip> mFirstSignIntipe, mFirstDressUp, mFirstBox, xunLianGuide, deepEvaGuideObj;
    std::array<Ref<Object>, btnMy + 1> panls;
    bool listAnimIsPlay = false;
    long chosenAt = 0; // the frame in which this tab was chosen: the tap that does it is no second one
    Routine PlayMusic();
    RoutineRef uploadLimit, guide, music;
};
