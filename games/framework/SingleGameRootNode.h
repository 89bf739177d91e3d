#pragma once
#include "framework/Node.h"
#include "games/framework/GameCommonPnl.h"
#include "games/framework/SingleGameBase.h"
#include "stage/Clock.h"

class BriefTeach;
class CommonAnimationNew;

enum class SingleGameStatu { None, GameLoading, GameAnimationPlaying, GamePlaying, GameRoundOver, GameOver };
CHOICES(SingleGameStatu, None, GameLoading, GameAnimationPlaying, GamePlaying, GameRoundOver, GameOver)

// The node that a game, or its tutorial, runs in: it makes it, leads it through its rounds, and ends with the result.
class SingleGameRootNode : public Node {
public:
    FIELDS(gamePnl, gameCommonPnl, briefTeachParent, motifParent, currentGame, currentTeachStep, curGameState)
    METHODS(CreateGame, GameRoundOver, RightAction, WrongAction, MissAction, EndRoundIfOver, SetGameStatu,
        IsEnableFailure, KeepWin, IsMenuOpen, IsCovered, WasCovered, LetFinish, Watched, PlayRightEffect,
        PlayScreenInputEffect, ShowBriefTeach, ChangeMotif, ClearMotif, GameStart, GameRoundStart, PlaySceneAnimation,
        NextRoundOrSettle, CaculateGameFinalScore, OpenSettle, EndByTime, IsSuccess, LoadSingleGameTemplate,
        LoadGameTeachingTemplate)
    STATE(briefTeach, isBetweenRounds, isWon, motifs, curMotif, screenInputEffects, watchedUntil, touchedAt, coveredAt,
        isLeaving, endByTime, teachingSprites)

    // ---- Called by the manager and by games ----
    void CreateGame(int gameId, int level, std::string_view gameName);
    void GameRoundOver(bool isRoundSuccess, bool timeEnd);
    void RightAction(int resultCount, int targetItemId);
    void WrongAction(int resultCount, int targetItemId);
    void MissAction(int resultCount, int targetItemId);
    void EndRoundIfOver(bool isRightAction); // as the game's rules tell
    void SetGameStatu(SingleGameStatu statu);
    bool IsEnableFailure() const;
    bool IsSuccess() const; // The child has reached what the level wants.
    void KeepWin();         // The result comes, and not the tutorial that was asked for before.
    bool IsOver() const { return isWon || (isLeaving && !isBetweenRounds) || currentGame->IsTimeUp(); }
    static bool IsMenuOpen();
    static bool IsCovered();       // by the menu or a question: Nobody can be blamed for what happens behind it,
    bool WasCovered() const;       // or just afterwards.
    void LetFinish(float seconds); // The next round, the result and the end of the time wait so long.
    float Watched() const { return std::max(float(watchedUntil - Clock::now), 0.f); }  // seconds that are left of it
    void PlayRightEffect(Ref<Object> at, std::function<void()> rightAction = nullptr); // the sign alone
    void PlayScreenInputEffect();

    void ShowBriefTeach(bool isShow, Ref<Object> parent);
    void ChangeMotif(bool isShow, bool isRandom, int motifMax, int index);
    void ClearMotif();

    // ---- The node ----
    void UIAdapt() override;
    void IntoOutLine() override; // Play goes on.
    void PhysicClose() override; // opens the menu
    void Update() override;

    Ref<SingleGameBase> currentGame; // none during a tutorial
    Ref<Object> currentTeachStep;    // the running tutorial
    Ref<GameCommonPnl> gameCommonPnl;
    Ref<Object> briefTeachParent;
    Ref<BriefTeach> briefTeach;
    SingleGameStatu curGameState = SingleGameStatu::None;
    bool isBetweenRounds = false; // One is over, but the model tells of the next one already.
    bool isWon = false;           // though the last answer may still be shown

private:
    Ref<SingleGameBase> LoadSingleGameTemplate(int gameId);
    Ref<Object> LoadGameTeachingTemplate(int gameId, int index);
    void GiveUp();
    void BeginAnew(const std::string& why);
    void GameStart(int gameId, int level);
    void GameRoundStart(bool isRoundSuccess);
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback);
    void NextRoundOrSettle(bool isRoundSuccess, bool isGameOver);
    void CaculateGameFinalScore();
    void OpenSettle();
    Routine EndByTime();

    Ref<Object> gamePnl, motifParent;
    std::map<std::string, Ref<Object>> motifs;
    Ref<Object> curMotif;
    std::vector<Ref<CommonAnimationNew>> screenInputEffects;
    double watchedUntil = 0, touchedAt = 0, coveredAt = -INFINITY;
    bool isLeaving = false; // The round's board goes, or has gone.
    RoutineRef endByTime;
    SpriteBundle teachingSprites;
};
