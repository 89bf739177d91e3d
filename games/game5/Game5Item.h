#pragma once
#include "stage/Object.h"

// A piece as scripts see it.
class Game5Item : public Component {
public:
    FIELDS(isPlaced, isHome, fitsHome, home, slot)
    METHODS(SetRight, SetNormal)
    STATE(number, group)
    bool isPlaced = false, isHome = false;
    bool fitsHome = false; // Nothing lies where it belongs.
    int number = 0;        // among the board's pieces
    int group = 0;         // and in the table of figures
    Vec2 home, slot;       // where its middle belongs, and where it waits, on the canvas

    void SetRight(); // a sign on each of its cells
    void SetNormal();

private:
    void ShowRight(bool isRight)
    {
        for (const Ref<Object>& cell : object->Children())
            if (const Ref<Object> sign = cell->Child("Right"))
                sign->SetActive(isRight);
    }
};
