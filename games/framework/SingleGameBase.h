#pragma once
#include "framework/BundleManager.h"
#include "games/framework/GameConfig.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

class SingleGameRootNode;
class Sound;

enum class BriefTeachPosEnum { TOP, FreeGame };
CHOICES(BriefTeachPosEnum, TOP, FreeGame)

// What every game is: it makes its model and board, shows rounds, and says what was right and wrong. The root node
// counts the rounds, the score and the stars.
class SingleGameBase : public Component {
public:
    FIELDS(main, isChangeMotif, maxMotif, isBriefTeach, briefTeachParent, briefTeachPosEnum, isScreenInputEffect,
        Interactable)

    // ---- What a game supplies, in the order in which it is called ----
    virtual void RefreshAdaptUI() { }
    virtual void InitGameModel(int gameId, int level) = 0; // makes gameModel, which then gets its first round
    virtual void InitGameDataAndPnl() = 0;                 // the board, from the model
    virtual void LoadRoundScene() = 0;                     // the round that is about to start
    virtual void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback);
    virtual void RoundStart() = 0; // The child may play.
    virtual void RoundOver() = 0;
    virtual std::string GetDepValue() { return {}; }
    virtual void GameExit() { } // The player leaves or starts again.

    // ---- What a game tells ----
    virtual void RightAction(int resultCount, int targetItemId);
    virtual void WrongAction(int resultCount, int targetItemId);
    virtual void MissingAction(int resultCount, int targetItemId);
    virtual void OperationResult() { }

    // ---- Rules that a game may replace ----
    virtual bool IsRoundOver(bool isRightAction);
    virtual int GetStarCount(float time, int rightCount, int wrongCount);
    virtual float GetCurrentScoreDiffByRight(int resultCount, int targetItemId);
    virtual float GetRightActionScore(int itemId);
    virtual float GetCurrentScoreDiffByWrong(int resultCount, int targetItemId);
    virtual float GetWrongActionScore(int itemId);
    virtual int GetThemeIndex() const { return themeIndex; }
    virtual void SetThemeIndex(int value) { themeIndex = value; }

    // ---- What a game may use ----
    float TimeSpent() const;
    bool IsLastRound() const;
    float SafeAreaYMax() const; // of the world, between the bars
    float SafeAreaYMin() const;
    int RandomThemeIndex() const;
    static int DayAndNightThemeIndex(); // 1 at night
    std::string GetLanguage(std::string_view id) const;
    std::optional<Json> GetJsonData(std::string_view name) const; // a table of this game
    Sprite GetSpriteByDefaultAB(std::string_view name) const;
    Ref<Sound> PlayTempSound(std::string_view tag); // a common sound
    void StopSound();
    Routine WaitWhileRoundTipsExisting();

    void GameInit(int id, int level);
    bool HasOwnMusic() const; // so the framework plays none
    void Update() override;

    // The child can answer now. The framework opens each round and closes it; a game closes it in between, while it
    // shows or judges something.
    bool Interactable = false;
    std::unique_ptr<GameModelBase> gameModel;
    Ref<SingleGameRootNode> gameRoot;
    int gameId = 0, gameLevel = 0;
    SpriteBundle SpriteAB;

protected:
    Ref<Object> main, briefTeachParent;
    bool isChangeMotif = false, isBriefTeach = false, isScreenInputEffect = true;
    int maxMotif = 0, themeIndex = 0;
    BriefTeachPosEnum briefTeachPosEnum = BriefTeachPosEnum::TOP;

private:
    void ApplyTheme();
    void PlayGameBgm();
    std::optional<Json> _languageConfig;
};
