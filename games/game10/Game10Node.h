#pragma once
#include "games/framework/GameOf.h"
#include "games/game10/Game10Board.h"

struct Game10TextureSet {
    FIELDS(sprites)
    std::vector<Sprite> sprites;
};

// Things on shelves are remembered, come back mixed up below, and are put where they stood.
class Game10Node : public GameOf<Game10Round> {
public:
    FIELDS(board, definedTextures, countDownText, endRememberingText, timer)
    METHODS(Open, Remember, OnSubmitTextClick, Correct, IncorrectWhenContinue, IncorrectWhenRefresh)
    STATE(rememberingFinish)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void Open(bool isOpen);
    Routine Remember();
    void OnSubmitTextClick(Ref<Object> button);
    void Correct();
    void IncorrectWhenContinue();
    void IncorrectWhenRefresh();

    Ref<Game10Board> board;
    std::vector<Game10TextureSet> definedTextures; // One of them serves a round.
    Ref<Label> countDownText;
    Ref<Object> endRememberingText, timer; // The timer is the clock on it.
    bool rememberingFinish = false;
};
