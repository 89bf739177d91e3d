#pragma once
#include "games/game31/Game31Controller.h"
#include "stage/Label.h"
#include "stage/Picture.h"

// A card. The side that is up narrows, and then the other one opens.
class Game31Card : public Component {
public:
    FIELDS(backSide, foreSide, backOuter, backInner, backGroupName, foreOuter, foreCardName, foreIcon, CardName, isOpen)
    METHODS(Setup, FlipToFore, FlipToBack, Flip)

    void Setup(const Game31CardModel& model, const Game31Group& group);
    Routine FlipToFore() { return Flip(true); }
    Routine FlipToBack() { return Flip(false); }

    std::string CardName;
    bool isOpen = false;

private:
    Routine Flip(bool toFore);

    Ref<Object> backSide, foreSide;
    Ref<Picture> backOuter, backInner, foreOuter, foreIcon;
    Ref<Label> backGroupName, foreCardName;
};
