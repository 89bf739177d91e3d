#pragma once
#include "framework/Node.h"
#include "pages/parents/SettingsList.h"
#include "stage/Label.h"
#include "stage/Toggle.h"
#include "widgets/Timer.h"

namespace protocol {
class Msg_S2C;
}

// The parents' settings: sound, light, time, the account, and all that helps.
class ParentsControlNode : public Node {
public:
    FIELDS(musicTog, soundTog, eyeShieldTog, timeLimitBtn, timeLimitTimer, trainRemaind, bindWQ, bindWQTxt,
        setResetPswdBtn, setPswdTxt, courses, suggestWhitHelp, recommendFriendsBtn, downLoadBtn, evaluateUsBtn,
        clearCacheBtn, clearCachePanl, checkVersionBtn, versionTxt, aboutUsBtn, exitBtn, btnLogOut, bindColor_no,
        bindColor_yes, lists)
    METHODS(RequestMusicAndSoundAreOn, Refresh, RefreshBindWQStatus, RefreshSetPswd, ExitBtnShowOrNot, InitTimeLimitTxt,
        RequestUserAction, Switches, Report, ReportMusicIsOn, ReportSoundIsOn, SetResetPswdBtnClick,
        RecommendFriendsBtnClick, UpdataVersionBtnClick, CheckVersionResult, ExitBtnClick)
    STATE(isTold)

    void Init() override;
    void Open() override;
    void IntoOutLine() override;
    void PhysicClose() override;
    void Refresh();
    void RefreshBindWQStatus();
    void RefreshSetPswd();
    void ExitBtnShowOrNot();
    void InitTimeLimitTxt();          // what is left of the time to play
    void RequestMusicAndSoundAreOn(); // as the server has them; for modules
    void RequestUserAction(const protocol::Msg_S2C& answer);

private:
    void Switches();
    void ReportMusicIsOn();
    void ReportSoundIsOn();
    void Report(std::string_view key, int action, bool isOn);
    void SetResetPswdBtnClick();
    void RecommendFriendsBtnClick();
    void UpdataVersionBtnClick();
    void CheckVersionResult(const protocol::Msg_S2C& answer); // tells which version there is
    void ExitBtnClick();

    Ref<Toggle> musicTog, soundTog, eyeShieldTog;
    Ref<Object> timeLimitBtn, trainRemaind, bindWQ, setResetPswdBtn, courses, suggestWhitHelp, evaluateUsBtn,
        clearCacheBtn;
    Ref<Object> recommendFriendsBtn, downLoadBtn;
    Ref<Object> clearCachePanl, checkVersionBtn, aboutUsBtn, exitBtn, btnLogOut;
    Ref<Timer> timeLimitTimer; // tells what is left of the time to play
    Ref<Label> bindWQTxt, setPswdTxt, versionTxt;
    Color bindColor_no, bindColor_yes;
    std::vector<Ref<SettingsList>> lists;
    bool isTold = false; // The server knows already how the switches stand.
};
