#pragma once
#include "games/framework/GameOf.h"
#include "games/game38/Game38ShopList.h"

// A list is heard, bought from the shelves, and checked.
class Game38Node : public GameOf<Game38Round> {
public:
    FIELDS(board, shopList, checkButton, ask, rules)
    METHODS(Appear, SayList, Check)
    STATE(saying, wanted)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    std::vector<std::string> Added() override; // the list
    Ref<Object> NextPiece() override;
    void SaySentence() override;
    int GetStarCount(float time, int rightCount, int wrongCount) override;
    float GetCurrentScoreDiffByRight(int resultCount, int targetItemId) override;

private:
    Routine Appear(std::function<void()> callback);
    Routine SayList();
    Routine Check();
    void ShowSentence(bool isShown = true); // above the board

    Game38Controller rules;
    Ref<Game38Board> board;
    Ref<Game38ShopList> shopList;
    Ref<Object> checkButton, ask; // 亮亮 says the list again.
    RoutineRef saying;
    int wanted = 0; // kinds on all lists of which something was bought
};
