#pragma once
#include "stage/Event.h"
#include "stage/Layout.h"
#include "stage/Touch.h"

// The finger that landed on the cells of a grid. However quick it is, it skips none on its way. Another one does
// nothing meanwhile.
//
//     Cells  size=900,900  Grid columns=5 …   GridFinger light=Light
class GridFinger : public Component {
public:
    FIELDS(light, inner, isOpen)
    METHODS(SetOpen, IsOpen, IsDown, onDown, onEnter, onUp)
    STATE(holder, finger, reached)
    void SetOpen(bool value); // It counts.
    bool IsOpen() const { return isOpen; }
    bool IsDown() const { return holder != none; }

    // By the cell's number, row by row
    Event<int> onDown, onEnter;
    Event<> onUp;

    void Created() override;

private:
    static constexpr int none = -1;
    void OnPress(const TouchEvent& touch);
    void OnDrag(const TouchEvent& touch);
    void OnRelease(const TouchEvent& touch);
    int Rows() const;
    Vec2 InCells(Vec2 canvas) const; // from the upper left corner, the gaps shared by the cells beside them
    int CellAt(Vec2 cells) const;
    void PassMiddles(Vec2 from, Vec2 way);
    void Reach(int cell);

    Ref<Object> light; // where it is
    float inner = 1;   // so much of a cell is entered: below 1 a slip onto the one beside it does no harm
    bool isOpen = false;
    int holder = none;  // which finger it is
    Vec2 finger;        // where it is, in cells
    int reached = none; // the cell on which it is
};
