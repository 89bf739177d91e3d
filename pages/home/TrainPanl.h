#pragma once
#include "framework/Doors.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/ScrollView.h"
#include "stage/Toggle.h"
#include "widgets/CommonAnimationNew.h"

class AbilityItem;
class Label;
class PanelScrollRectCenter;
struct SimpleUserInfoModel;
namespace protocol {
class Msg_S2C;
class SurveyInfo;
class Task;
enum ActionType : int;
enum Page : int;
enum TrainingCampEnum : int;
}

// The tab of training: the child with its figure, today's games with the one big button, abilities and camps beside
// them, more to do further down.
class TrainPanl : public Component {
public:
    FIELDS(moveDownObjects, head, headImage, nickName, AgeText, figure, taskModelBtn, taskStartBtnTxt, taskItems,
        showHeadBtn, boxBtn, tempSigninBtn, drawBtn, TestBtn, ListenBtn, vadioBtn, reportBtn, tranBtn1, tranBtn2,
        tranBtn3, abilityItems, scrollRect, rectCenter, tabs, arrival, testRecommendBtn, testIcon, testTitle, testNum,
        GoTest, DressBtn, activeNums, GameIds, musicIds, drawLvs)
    METHODS(SendMessageUserAction, ShowToday, SendRequest, RequestPageStatusS2C, RefreshOrInitSimpleInfo, RefreshAnim,
        SetSignBtnStatus, TaskGuide, BindListen, SetClickAnimStatus, SendMessageRequestUserAction, BindButtons,
        InitTodaySurvey, TabSelect, Change, Upload, StartTask, RequestPageStatusC2STrainPanl, InitTodayTask,
        LateTaskModelBtnClick, GetConfig, ShowHeadSprite, ClickTran)
    STATE(longer, currDateTime)

    void Started() override;
    void Update() override;
    double Rests() const override { return untilWoken; } // until the window has another size
    void Disabled() override;

    void ShowToday();   // the first of its pages, at once
    void SendRequest(); // the child's state on the home page
    void RequestPageStatusS2C(const protocol::Msg_S2C& msg);
    void InitTodaySurvey(const protocol::SurveyInfo& survey); // the assessment on offer
    void RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info);
    void RefreshAnim();
    void ShowHeadSprite(Sprite head);
    void ClickTran(protocol::TrainingCampEnum camp); // opens it

    // ---- Only a loaded module does something then ----
    void SetSignBtnStatus();             // The state of the sign-in has changed.
    void TaskGuide(bool isShown);        // A guide that leads through the first task comes or goes.
    void BindListen();                   // The buttons are bound.
    void SetClickAnimStatus();           // This tab was chosen.
    void SendMessageRequestUserAction(); // The task list was closed, or home has opened again.

    // For modules: with the number of the one that comes next
    void SendMessageUserAction(protocol::ActionType actionType);
    void GetConfig(); // for modules: what the table recommends, in its order
    std::vector<int> GameIds, musicIds, drawLvs;

    Ref<ScrollView> scrollRect;
    Ref<PanelScrollRectCenter> rectCenter;
    Ref<Object> taskModelBtn, tempSigninBtn, showHeadBtn, boxBtn; // A new child is shown what they are for.
    std::vector<Ref<Toggle>> tabs;                                // one for each page of rectCenter
    Ref<CommonAnimationNew> arrival;                              // brings 亮亮 in

private:
    void BindButtons();
    void AskToBind(const Doors::Door& bind);
    void Swing();
    void ShowAbilities();
    void RequestPageStatusC2STrainPanl(protocol::Page page);
    void InitTodayTask(const protocol::Task& task);

    void TabSelect(bool isOn);
    void Change(Ref<Object> page);

    Routine LateTaskModelBtnClick();
    void Upload();
    void EndOfflineMode();
    void StartTask(bool isServerRunning);

    std::vector<Ref<Object>> moveDownObjects;
    Ref<Object> head; // all that stands above the three pages
    float longer = 0; // than on a short screen
    Ref<Picture> headImage, testIcon;
    Ref<Label> nickName, AgeText, taskStartBtnTxt, testTitle, testNum;
    Ref<Object> figure;
    std::vector<Ref<Object>> taskItems; // today's games, each with its looks: NowImg, FinishImg and LockImg
    Ref<Object> drawBtn, TestBtn, ListenBtn, vadioBtn, reportBtn, tranBtn1, tranBtn2, tranBtn3, testRecommendBtn,
        GoTest, DressBtn;
    std::vector<Ref<AbilityItem>> abilityItems; // of the child's age

    int activeNums = 0;
    double currDateTime = -INFINITY; // of the last press of the task button
};
