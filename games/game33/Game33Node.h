#pragma once
#include "games/framework/GameOf.h"
#include "games/game33/Game33Canvas.h"
#include "games/game33/Game33ListPanl.h"
#include "games/game33/Game33Model.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"

class Game33SharePnl;

struct Game33Round { // a picture
    FIELDS(passID, mapID, gameNameId)
    int passID = 0, mapID = 0;
    std::string gameNameId;
    int Target() const { return 0; }
};

// Pictures of little squares to colour in. Nothing is right or wrong, and it ends when the child leaves.
class Game33Node : public GameOf<Game33Round> {
public:
    FIELDS(back, btn, LeftButton, RightButton, listbtn, drawItems, cards, title, painting, scenery, painter, canvas,
        palette, bottom, ShareBtn, ClearBtn, RevokeBtn, largenBtn, diminishBtn, RevokeBtnImage, panl, sharePnl,
        moveDownObjects, index)
    METHODS(Open, IsOpen, NameOf, Pictures, Say, BindButtons, Back, Close, Save, ShowCards, Browse, Select, AskToClear,
        OnAreaDone, OnDone)
    STATE(pictures, rounds, isMoving, isClose, slide, origin)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void RoundOver() override;
    void GameExit() override;
    bool OnBackKey() override;
    void SaySentence() override;

    void Open(int picture, Ref<Object> from); // It grows out of there, and goes back there.
    bool IsOpen() const { return painting->IsActive(); }
    std::string NameOf(int picture) const;
    const Game33Model& Pictures() const { return *pictures; }
    void Close();                     // the picture, as the child leaves it
    void Say(std::string_view voice); // of this game

    int index = 0;

private:
    void BindButtons();
    void Back();
    void Save();

    void ShowCards();
    void ShowCard(int place);
    void Browse(int way);
    void Choose(const TouchEvent& event);
    void Select();

    void ShowRevoke();
    void AskToClear();
    void OnAreaDone();
    void OnDone();

    std::unique_ptr<Game33Model> pictures;
    std::vector<Game33Round> rounds;
    bool isMoving = false, isClose = false;
    Tween slide;
    Ref<Object> origin; // of the open picture

    Ref<Object> back, btn, LeftButton, RightButton, listbtn;
    std::vector<Ref<Game33MapManager>> drawItems; // five cards in a row; the middle one can be taken
    Ref<Object> cards;
    Ref<Label> title;
    Ref<Object> painting, scenery;
    Ref<Liangliang> painter;
    Ref<Game33Canvas> canvas;
    Ref<Game33Palette> palette;
    Ref<Object> bottom, ShareBtn, ClearBtn, RevokeBtn, largenBtn, diminishBtn;
    Ref<Picture> RevokeBtnImage;
    Ref<Game33ListPanl> panl;
    Ref<Game33SharePnl> sharePnl;
    std::vector<Ref<Object>> moveDownObjects;
};
