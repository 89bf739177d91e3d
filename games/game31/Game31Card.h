#pragma once
#include "games/game31/Game31Controller.h"
#include "stage/Event.h"
#include "stage/Label.h"
#include "stage/Picture.h"

// A card. The side that is up narrows, and then the other one opens.
class Game31Card : public Component {
public:
    FIELDS(backSide, foreSide, backOuter, backInner, backGroupName, foreOuter, foreCardName, foreIcon, CardName,
        NormalSoundName, SpecialSoundName, isOpen)
    METHODS(Setup, FlipToFore, FlipToBack, Flip, onTapped)
    using Turned = std::function<void(Ref<Game31Card>)>;

    void Created() override;
    void Changed() override;
    void Setup(const Game31CardModel& model, const Game31Group& group);
    Routine FlipToFore(Turned completed = nullptr) { return Flip(true, std::move(completed)); }
    Routine FlipToBack(Turned completed = nullptr) { return Flip(false, std::move(completed)); }

    Event<> onTapped; // A second finger turns nothing while the first one holds a card.

    std::string CardName;
    std::string NormalSoundName, SpecialSoundName; // its voice, and that for a pair
    bool isOpen = false;

private:
    Routine Flip(bool toFore, Turned completed);

    Ref<Object> backSide, foreSide;
    Ref<Picture> backOuter, backInner, foreOuter, foreIcon;
    Ref<Label> backGroupName, foreCardName;
};
