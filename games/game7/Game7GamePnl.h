#pragma once
#include "games/game7/Game7Controller.h"
#include "games/game7/Game7Item.h"
#include "stage/Layout.h"
#include "stage/Touch.h"

// The board and the numerals below it, as the child plays on them: in the game and in its tutorial. A cell is tapped
// and then a numeral, or a numeral is dragged to its cell.
class Game7GamePnl : public Component {
public:
    FIELDS(Controller, items, CurrentItem, Interactable, itemTemplate, itemParent, lineTemplate, lineParent, numsTf,
        Colors, Sprites, DragImg, isRandom)
    METHODS(CreateMap, PlayItemAnim, Choose, Celebrate, Next, onChosen, onWon, ItemClick, ItemNumClick, LookAgain,
        Enter, Remove, CheckClash, RefreshGameResult)
    STATE(carrier, looking)

    void CreateMap(bool hasLines); // shows the Controller's board
    void PlayItemAnim();           // All numerals pop in.
    void Choose(int cell);
    float Celebrate(std::string_view voice); // tells how many seconds it takes
    Ref<Object> Next() const;                // a cell to choose, or the numerals when that is done; there may be none

    Event<> onChosen, onWon;

    void Created() override;

    Game7Controller Controller;
    std::vector<Ref<Game7Item>> items;
    static constexpr int none = -1;
    int CurrentItem = none; // the chosen cell
    bool isRandom = false;  // Crooked colours wind.
    bool Interactable = false;

private:
    void AddLine(Vec2 middle, Vec2 size);
    int CellAt(Vec2 canvas) const;
    void ShowFrames(int hovered = none);
    void ItemClick(int cell);
    void ItemNumClick(int numeral);
    Routine LookAgain(int cell);
    bool IsOpen() const; // for numerals
    void Enter(int cell, int numeral);
    void Remove(int cell);
    void CheckClash();
    bool RefreshGameResult(); // tells whether the board is solved now
    void PickUp(int numeral, const TouchEvent& touch);
    bool Carries(const TouchEvent& touch);
    void LetGo();
    void HearItem(int cell);
    void HearNumeral(int numeral);

    Ref<Object> itemTemplate, lineTemplate, lineParent;
    Ref<Object> numsTf; // the numerals to choose from
    Ref<Grid> itemParent;
    std::vector<Color> Colors;   // of the boxes
    std::vector<Sprite> Sprites; // of the numerals, from 1 on
    Ref<Picture> DragImg;        // what a finger carries,
    int carrier = none;          // and which one
    RoutineRef looking;          // after a mistake
    int mistakes = 0;            // on this board
};
