#pragma once
#include "games/game28/Game28Controller.h"
#include "games/game28/Game28Item.h"
#include "stage/Touch.h"

// The wheel with its cabins, and the picture in its middle that the child drags to one of them: in the game and in its
// tutorial.
class Game28FerrisWheel : public Component {
public:
    FIELDS(Controller, OtherItems, CenterItem, itemTemplate, seats, painted, definedItemTextures, takesRightOnly,
        Interactable)

    void Load(); // the Controller's cabins, which are not seen yet
    Routine PlayEnter();
    Routine PlayExit();
    Routine ShowOtherItems(float showTime); // One after the other they open and close.
    void FlipAll(bool isFace);
    Routine ShowCenterItem();     // whose turn it is; it waits until that is in a cabin
    Routine Reveal(bool isRight); // those that were sent to the right cabin, or to a wrong one
    void Dance();

    Ref<Object> CardOf(int texture) const; // the cabin where it rides

    Game28Controller Controller;
    std::vector<Ref<Game28Item>> OtherItems;
    Ref<Game28Item> CenterItem;
    std::vector<Sprite> definedItemTextures;

    void Created() override;

private:
    static constexpr int none = Game28Controller::none;
    void Refresh(float part); // part: of the way to their places
    void OnCardClick(Ref<Object> card);
    void OnDrag(const TouchEvent& touch);
    void OnDragEnd(const TouchEvent& touch);
    int CardAt(Vec2 canvas) const;
    Vec2 Home() const;
    void RepositionCenterItem();

    Ref<Game28Item> itemTemplate;
    Ref<Object> seats, painted;
    bool takesRightOnly = false; // in the tutorial
    bool Interactable = false;   // The middle picture can be dragged.
    int finger = none;           // that drags it
};
