#pragma once
#include "games/framework/GameOf.h"
#include "games/game40/Game40Panel.h"

// Find the picture without a partner, and say its English word.
class Game40Node : public GameOf<Game40Round> {
public:
    FIELDS(Cover, Finger, pages, itemTemplate, Root, rowItemTemplate, targetRow, flying, Smile, panel, controller)
    METHODS(ResetState, BeginMic, PlayPages, Deal, Click, ShowPair, OnSaid, Right)
    STATE(homes, items, wanted, asked, isOpened, isDone)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    void ResetState(int page); // hides all its pictures

private:
    Routine BeginMic();
    Routine PlayPages();
    void Deal(int page);
    void Click(int place);
    Routine ShowPair(int place);
    void OnSaid(bool wasSaid);
    Routine Right();

    Game40Controller controller;
    Ref<Object> Cover, Finger;                    // of the closed album
    std::vector<Ref<Object>> pages;               // the first one lies on top
    std::vector<std::pair<Vec2, Vec3>> homes;     // where each lies, and how it is turned; the cover comes last
    Ref<Object> itemTemplate;                     // a place on a page
    Ref<Object> Root, rowItemTemplate, targetRow; // what is to be found
    Ref<Object> flying, Smile;
    Ref<Game40Panel> panel;
    std::vector<Ref<Game40Item>> items, wanted; // of the page, by place; in the row, as the controller's targets
    int asked = 0;                              // the place whose word is to be said
    bool isOpened = false, isDone = false;
};
