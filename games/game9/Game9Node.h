#pragma once
#include "games/framework/GameOf.h"
#include "games/game9/Game9Lane.h"

// Cards glide past; those that the hint shows are to be caught.
class Game9Node : public GameOf<Game9Round> {
public:
    FIELDS(lane, hint, openingHint)
    METHODS(LegacySetLayout, OnDown, OnAnswerDown, OnNonAnswerDown)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    std::vector<std::string> Added() override; // what is to be caught
    std::string GetDepValue() override;

    void LegacySetLayout(); // An earlier one: hint and ropes below the progress, or the countdown

private:
    Routine ShowHints();
    void OnDown(Ref<Game9Card> card);
    void OnAnswerDown(Ref<Game9Card> card);
    void OnNonAnswerDown(Ref<Game9Card> card);

    Ref<Game9Lane> lane;
    Ref<Game9Hint> hint;        // above the ropes
    Ref<Game9Hint> openingHint; // at the beginning of each round, as a copy
};
