#pragma once
#include "games/game10/Game10Controller.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/Touch.h"
#include "widgets/Liangliang.h"

struct Game10Layout { // where all stands when there are so many shelves, from the board's middle
    FIELDS(shelves, pitch, tray, room, buttons, liangliang, width, isNarrow)
    float shelves = 0, pitch = 0; // the upper edge, and from shelf to shelf
    float tray = 0, room = 0;     // its upper edge; how high it may be
    Vec2 buttons, liangliang;
    float width = 0;       // of 亮亮
    bool isNarrow = false; // Its bubble stands where the buttons are.
};

struct Game10Tray { // the places for things that wait
    FIELDS(columns, rows, side, gap, height)
    int columns = 1, rows = 1;
    float side = 0, gap = 0, height = 0;
};

// One of the things. It has the size of the place where it is.
class Game10Item : public Component {
public:
    FIELDS(icon, light)
    METHODS(Appear, Disappear)
    STATE(ErrorDuringDragging)
    void Appear(float delay);
    void Disappear();

    Ref<Picture> icon;
    Ref<Object> light;                // It is chosen.
    bool ErrorDuringDragging = false; // The rest of this drag moves nothing.
};

// The shelves, and the tray below them, as the child plays on them: in the game and in its tutorial. A thing is tapped
// and then its place, or it is dragged there; a tap on a shelf sends it back.
class Game10Board : public Component {
public:
    FIELDS(Controller, items, places, layouts, trays, PreviousClickedItem, shelfTemplate, itemTemplate, pocketTemplate,
        shelvesContainer, itemsContainer, tray, buttons, submitText, liangliang, definedTextures, Interactable)
    METHODS(Load, ShowItems, HideItems, Deal, SetInteractable, ShowButton, Next, ShowAnswers, DropIncorrect, Dance,
        onMoved, onReady, OnClick, OnGridDown, OnDragStart, NearestPlace, ThrowItemBack)
    STATE(dragged, layout, pockets)

    void Load(int rowCount); // empty shelves, and the Controller's things, not yet to be seen
    void ShowItems();        // Those that stand appear.
    void HideItems();
    void Deal(); // All appear below.
    void SetInteractable(bool value);
    void ShowButton(Ref<Object> button); // one at a time, or none

    Ref<Object> Next() const; // the thing that is missing, its place when it is chosen, or the button

    void ShowAnswers(); // signs on all that stand
    void DropIncorrect();
    void Dance();

    static constexpr int none = Game10Controller::none;
    int PreviousClickedItem = none; // tapped below, and waiting for a place

    Event<> onMoved; // The child has chosen, put or sent back something.
    Event<> onReady; // It can be submitted.

    Game10Controller Controller;
    std::vector<Ref<Game10Item>> items;
    std::vector<Ref<Object>> places;
    std::vector<Sprite> definedTextures;
    Ref<Object> submitText;
    Ref<Liangliang> liangliang;

private:
    static constexpr float iconSize = 184, fills = 0.855f; // on a shelf; so much of its place in the tray
    void OnClick(int item);
    void OnGridDown(int place);
    void OnDragStart(int item);
    void OnDrag(int item, const TouchEvent& touch);
    void OnDragEnd(int item, const TouchEvent& touch);
    bool IsCrowded() const;
    bool IsOverTray(Vec2 canvas) const;
    int NearestPlace(Vec2 canvas) const; // none: it is out of reach, or over the tray
    void ThrowItemBack(int item);
    void Choose(int item);
    void ShowPlaces(int hovered = none);
    void Arrange(float seconds);

    void BuildShelves(int count);
    void BuildTray();
    Vec2 PocketAt(int index) const;
    void AddItem(int item);

    bool Interactable = false;
    int dragged = none;
    std::vector<Game10Layout> layouts;
    std::vector<Game10Tray> trays;
    Game10Layout layout; // those that hold now
    Game10Tray pockets;
    Ref<Object> shelfTemplate, itemTemplate, pocketTemplate, shelvesContainer, itemsContainer, tray, buttons;
};
