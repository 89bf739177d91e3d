#pragma once
#include "stage/Picture.h"

// A cell of the board: its tile, and what lies on it
class Game22Item : public Component {
public:
    FIELDS(normal, select, wrong, resulRight, plate, target, End, bomb, awake, flash)
    METHODS(SetNormalStatu, SetSelectStatu, SetWrongStatu, SetResultWrong, SetBomb, OnShank, Stir)

    void SetNormalStatu();
    void SetSelectStatu();
    void SetWrongStatu();       // The path has woken its bomb.
    void SetResultWrong();      // The flower has opened: the path was safe.
    void SetBomb(bool isShown); // It stands upright, however the board has turned.
    void OnShank();             // It flashes.
    void Stir();                // The bomb turns over in its sleep.

    Ref<Object> target, End; // the marks of the first and the last cell

private:
    void Show(const Sprite& tile) { plate->SetSprite(tile); }

    Sprite normal, select, wrong, resulRight;
    Ref<Picture> plate;
    Ref<Object> bomb, awake, flash;
};
