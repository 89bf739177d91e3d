#pragma once
#include "games/framework/GameOf.h"
#include "games/game2/Game2Controller.h"
#include "stage/Label.h"
#include "stage/Layout.h"
#include "stage/Picture.h"

struct Game2SpriteArray { // a family of shapes
    FIELDS(sprites)
    std::vector<Sprite> sprites;
};

struct Game2House {
    FIELDS(side, house, arrow, windows)
    Ref<Object> side; // all that slides in
    Ref<Object> house, arrow;
    Ref<Grid> windows;
};

// Send the shape in the centre to the house where its twin lives.
class Game2Node : public GameOf<Game2Round> {
public:
    FIELDS(spriteArrays, houses, member, cards, sky, swapSign, swapTime, answer, controller)
    METHODS(LightWindows, ShowCentre, Operation, SendHome, SwapNeighbours, ExchangeElement)
    STATE(members, card, inTheAir, swapping)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    std::string GetDepValue() override;
    Ref<Object> NextPiece() override;

private:
    void BuildHouses(bool areSwapping);
    void FitMembers(); // into their windows
    Ref<Object> WindowOf(int shape) const;
    void DrawCurtains();
    void LightWindows();
    void ShowCentre();
    void Operation(bool isLeft); // This house was chosen.
    void SendHome(Ref<Object> sent, int shape);
    Routine SwapNeighbours(int interval, int sooner);
    void ExchangeElement();

    Game2Controller controller;
    std::vector<Game2SpriteArray> spriteArrays;
    std::vector<Game2House> houses; // left and right
    Ref<Picture> member;            // copied for each who lives in a window
    Ref<Object> cards;              // Those that fly home lie here; the first is copied.
    Ref<Object> sky;                // Neighbours fly across it.
    Ref<Object> swapSign;
    Ref<Label> swapTime;
    int answer = 0; // 0 left, 1 right: for scripts

    std::vector<Ref<Object>> members; // by their number in the family
    Ref<Object> card;                 // the one in the centre
    int inTheAir = 0;
    RoutineRef swapping;
};
