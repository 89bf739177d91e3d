#pragma once
#include "framework/Node.h"
#include "pages/parents/SettingsList.h"
#include "stage/Label.h"
#include "stage/Toggle.h"
#include "widgets/Timer.h"

// The parents' settings: sound, light, time, the account, and all that helps.
class ParentsControlNode : public Node {
public:
    FIELDS(musicTog, soundTog, eyeShieldTog, timeLimitBtn, timeLimitTimer, trainRemaind, bindWQ, bindWQTxt,
        setResetPswdBtn, setPswdTxt, courses, suggestWhitHelp, recommendFriendsBtn, evaluateUsBtn, clearCacheBtn,
        clearCachePanl, checkVersionBtn, versionTxt, aboutUsBtn, exitBtn, btnLogOut, bindColor_no, bindColor_yes, lists)

    void Init() override;
    void Open() override;
    void IntoOutLine() override { Open(); }
    void PhysicClose() override;
    void Refresh();
    void InitTimeLimitTxt(); // what is left of the time to play

private:
    void Switches();
    void Report(std::string_view key, int action, bool isOn);
    void SetResetPswdBtnClick();
    void RecommendFriendsBtnClick();
    void UpdataVersionBtnClick();
    void ExitBtnClick();

    Ref<Toggle> musicTog, soundTog, eyeShieldTog;
    Ref<Object> timeLimitBtn, trainRemaind, bindWQ, setResetPswdBtn, courses, suggestWhitHelp, evaluateUsBtn,
        clearCacheBtn;
    Ref<Object> recommendFriendsBtn;
    Ref<Object> clearCachePanl, checkVersionBtn, aboutUsBtn, exitBtn, btnLogOut;
    Ref<Timer> timeLimitTimer; // tells what is left of the time to play
    Ref<Label> bindWQTxt, setPswdTxt, versionTxt;
    Color bindColor_no, bindColor_yes;
    std::vector<Ref<SettingsList>> lists;
};
