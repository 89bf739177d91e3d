#pragma once
#include "framework/SecondaryWindow.h"
#include "games/framework/GameConfig.h"
#include "stage/Label.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/SequenceAnimation.h"
#include "widgets/Timer.h"

// How a game went: stars, a cheer, coins that fly to their counter; and again, on, or out. After a success it goes on
// by itself.
class LibertyPnl : public SecondaryWindow {
public:
    FIELDS(title, btnReset, btnNextRound, nextRoundText, btnExit, gold, goldNum, GoldBG, success, failed, goldicon,
        target, targetSA, goldBgCA, abilityTxt, upTxt, upIcon, abilityAnimTrans, starAnims, timer, m_TimerTxt,
        successMoods, successFaces, failedFaces)
    METHODS(Init, Open, RefreshGold, ShowStars, SetUp, RefreshView, PlayStarAnim, OnExit, RePlay, NextLevel, GoldFly,
        PlayRandomSound)
    STATE(closeAction, targetSound)

    void Init(); // once
    void Open();
    void RefreshGold();
    void ShowStars(); // as many as the server has counted
    void Close(Ref<Object> go = nullptr) override;
    void UIAdapt() override;

    std::function<void()> closeAction; // leaves the game

private:
    void SetUp();
    void RefreshView();
    void PlayStarAnim();
    void StartTimer();
    Routine GoldFly(int64_t before, int64_t after);
    Routine PlayRandomSound();
    void OnExit(std::function<void()> action);
    void RePlay();
    void NextLevel();

    Ref<Label> title, nextRoundText, goldNum, abilityTxt, upTxt, m_TimerTxt;
    Ref<Object> btnReset, btnNextRound, btnExit, gold, GoldBG, success, failed;
    Ref<CommonAnimationNew> goldicon, goldBgCA; // a coin on its way; the counter
    Ref<Object> target;                         // where coins land
    Ref<SequenceAnimation> targetSA;
    Ref<Picture> upIcon;
    std::vector<Ref<Object>> abilityAnimTrans;          // named after their abilities: "10" to "60"
    std::vector<Ref<Object>> starAnims;                 // in the order in which they are won
    std::vector<Ref<Object>> successMoods;              // for one star, two, three
    std::vector<Ref<Object>> successFaces, failedFaces; // of the buttons: the one that leads on shines
    Ref<Timer> timer;                                   // goes on by itself at its end
    std::string targetSound;                            // the voice
};
