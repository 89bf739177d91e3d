#pragma once
#include "games/game14/Game14Car.h"
#include "games/game14/Game14Controller.h"
#include "stage/Event.h"

class CommonAnimationNew;

// A barrier or a coin on its way down. Hidden ones are used again.
class Game14Item : public Component {
public:
    FIELDS(thing, lane, fading)
    Game14Thing thing = Game14Thing::None;
    int lane = 0; // from the left
    Ref<CommonAnimationNew> fading;
};

// One road or two through the meadow, with all that comes towards the cars. The game and its tutorial are played here.
class Game14Road : public Component {
public:
    FIELDS(cars, pads, trees, dashes, middle, startPoint, barrier, coin, itemContainer)
    METHODS(Lay, DriveIn, Move, HasRoom, Bring, Place, CoinBeside, Clear, StopEngines, onPress, onReach)
    STATE(items, pressedAt, lastRow)

    void Lay(int count); // so many roads, each with its car, and empty
    void DriveIn(float seconds);
    void Move(float way); // All that stands on the ground comes down by so much.
    bool HasRoom() const; // for another row, behind the last one
    void Bring(const Game14Controller::Row& row);
    Ref<Game14Item> Place(Game14Thing thing, int lane, float y);
    Ref<Object> CoinBeside() const; // that a car would only reach in its other lane; there may be none
    void Clear();
    void StopEngines();

    Event<int> onPress;                  // the road on whose part of the screen a finger landed
    Event<Ref<Game14Item>, int> onReach; // by the car of this road

    void Created() override;

    std::vector<Ref<Game14Car>> cars; // one for each road

private:
    void OnPress(int road);
    float RowsApart() const;

    std::vector<Ref<Object>> pads;          // where taps count, for each road
    std::vector<Ref<Object>> trees, dashes; // come again from above
    Ref<Object> middle, startPoint;         // the line between two roads, and the one where they start
    Ref<Game14Item> barrier, coin;
    Ref<Object> itemContainer;
    std::vector<Ref<Game14Item>> items;
    std::vector<double> pressedAt; // for each road
    float lastRow = 0;             // how high it is now
};
