#pragma once
#include "games/game28/Game28Controller.h"
#include "games/game28/Game28Item.h"
#include "stage/Touch.h"

// The wheel with its cabins, and the picture in its middle that the child drags to one of them: in the game and in its
// tutorial.
class Game28FerrisWheel : public Component {
public:
    FIELDS(Controller, OtherItems, CenterItem, itemTemplate, seats, painted, correctIconCA, incorrectIconCA,
        definedItemTextures, takesRightOnly, Interactable, Phase, Radius, autoRefresh)
    METHODS(Refresh, Load, PlayEnter, PlayExit, ShowOtherItems, FlipAll, ShowCenterItem, Reveal, Celebrate, CardOf,
        OnCardClick, OnDrag, OnDragEnd, RepositionCenterItem)
    STATE(finger)

    void Load(); // the Controller's cabins, which are not seen yet
    Routine PlayEnter();
    Routine PlayExit();
    Routine ShowOtherItems(float showTime); // One after the other they open and close.
    void FlipAll(bool isFace);
    Routine ShowCenterItem(); // whose turn it is; it waits until that is in a cabin
    Routine Reveal();         // who is at home, and then who is not
    float Celebrate();        // tells how many seconds it takes
    void Refresh();           // Whatever sits on the wheel goes to its place there.

    Ref<Object> CardOf(int texture) const; // the cabin where it rides

    Game28Controller Controller;
    std::vector<Ref<Game28Item>> OtherItems;
    Ref<Game28Item> CenterItem;
    std::vector<Sprite> definedItemTextures;

    float Phase = 0;          // by which it has turned, in radians
    float Radius = 0;         // of the ring on which they sit
    bool autoRefresh = false; // in each frame

    void Created() override;
    void Update() override;

private:
    static constexpr int none = Game28Controller::none;
    void Open(float part); // part: of the way to their places
    void OnCardClick(Ref<Object> card);
    void OnDrag(const TouchEvent& touch);
    void OnDragEnd(const TouchEvent& touch);
    int CardAt(Vec2 canvas) const;
    Vec2 Home() const;
    void RepositionCenterItem();

    Ref<Game28Item> itemTemplate;
    Ref<Object> seats, painted;
    Ref<Object> correctIconCA, incorrectIconCA; // large, in its middle
    bool takesRightOnly = false;                // in the tutorial
    bool Interactable = false;                  // The middle picture can be dragged.
    int finger = none;                          // that drags it
};
