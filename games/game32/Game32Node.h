#pragma once
#include "games/framework/GameOf.h"
#include "games/framework/Map.h"
#include "games/game32/Game32Board.h"
#include "stage/Label.h"

// Find the English word among the letters: it is heard then.
class Game32Node : public GameOf<Game32Round> {
public:
    FIELDS(board, noticeBoard, noticeBoardWord, m_txt_Process, rules)
    METHODS(ShowWord, OnTraced, Help)
    STATE(wordCount, size)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    bool IsRoundOver(bool isRightAction) override;
    std::string GetDepValue() override;
    Ref<Object> NextPiece() override;

private:
    Routine NextBoard();
    void ShowWord();
    void OnTraced();
    void Help(Game32Controller::Traced traced);

    Game32Controller rules;
    int wordCount = 0; // of all rounds so far
    int failures = 0;  // with the word that is asked
    Games::GameCommon::Map::MapModel size;
    Ref<Game32Board> board;
    Ref<Object> noticeBoard, noticeBoardWord; // the word's letters
    Ref<Label> m_txt_Process;                 // how many words of this board were found
};
