#pragma once
#include "games/game5/Game5Controller.h"
#include "games/game5/Game5Item.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/Touch.h"

// The figure, the tray with its pieces, and the finger that carries one. The game and its tutorial are played on it.
class Game5Board : public Component {
public:
    FIELDS(checker, gridClone, shadow, normal, light, block, itemNode, itemClone, itemNodeLayout, itemNodeClone, text,
        btnTarget, look, lookBack, RightAnim, OverAnim, back, front, root, IsInput, Controller)
    METHODS(OnHelp, LightHome, LoadRound, GameRoundEnd, Show, ShowTarget, IsTargetShown, IsSecondRowFree, LowerEdge,
        Next, InWay, Drop, UnDrop, onDrop, onTarget, onDone, onOver, Rules, OnDown, OnUp, OverAnimPlay)
    STATE(cells, items, slots, gridSize, itemScale, isTargetShown, fidgeting, carried, finger, held, target, lit)

    void LoadRound(const Json& figure);
    void GameRoundEnd(); // Board and tray are empty.
    void Show();         // Its cells come one after the other, and the finger counts.
    void ShowTarget(bool isShown);
    void OnHelp(); // lays the first piece that waits where it belongs; what is in its way goes back into the tray
    void LightHome(bool isLit);                         // where the next piece belongs
    void Drop(int piece, Game5Controller::Cell corner); // onto the board, if it fits there
    void UnDrop(int piece);                             // back into the tray
    bool IsTargetShown() const { return isTargetShown; }
    bool IsSecondRowFree() const; // of the tray
    float LowerEdge() const;      // of that row, on the canvas
    Ref<Game5Item> Next() const;  // a piece that fits where it belongs; there may be none
    Ref<Game5Item> InWay() const; // Then this one lies where another one belongs.

    Event<> onDrop;      // A piece was let go, wherever that was.
    Event<> onTarget;    // The finished picture was opened or closed.
    Event<float> onDone; // All pieces lie on the board; the finished picture shows for so many seconds,
    Event<> onOver;      // and has been seen.
    const Game5Controller& Rules() const { return Controller; }
    Ref<Object> btnTarget;
    bool IsInput = false;

    void Created() override;

private:
    void GenChecker();
    void GenItems();
    Ref<Object> Put(Ref<Object> clone, Ref<Object> into, Game5Controller::Cell at, int rows, int columns) const;
    void Color(std::optional<Game5Controller::Cell> under);
    void ShowBlock(Ref<Picture> cell, ::Color color) const;
    void OnDown(int piece, const TouchEvent& touch);
    void OnMove(const TouchEvent& touch);
    void OnUp(const TouchEvent& touch);
    void Settle(int piece);              // It was let go.
    void Rest(int piece, float seconds); // where it lies, or in the tray
    void ShowSecondRow();                // unless it is free
    void Tell();                         // to scripts
    Routine Fidget();
    Routine OverAnimPlay();
    Vec2 Middle(int piece, Game5Controller::Cell corner) const; // from the middle of the board
    Vec2 SlotOf(int piece) const;

    Game5Controller Controller;
    Ref<Object> checker, gridClone, shadow, itemNode, itemClone, itemNodeLayout, itemNodeClone, RightAnim, OverAnim,
        back, front, root;
    std::vector<Ref<Picture>> cells;
    std::vector<Ref<Game5Item>> items;
    std::vector<Ref<Object>> slots;
    Sprite normal, light, block, look, lookBack;
    Ref<Label> text;
    float gridSize = 0, itemScale = 1;
    bool isTargetShown = false;
    RoutineRef fidgeting;

    int carried = none, finger = 0;              // which piece, and by which finger
    Vec2 held;                                   // from the finger to its middle
    std::optional<Game5Controller::Cell> target; // where it would land
    static constexpr int none = -1;
    int lit = none; // the piece whose home is shown
};
