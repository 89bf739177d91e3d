#pragma once
#include "games/framework/GameMap.h"
#include "games/framework/GridFinger.h"
#include "games/game29/Game29Item.h"

// The leaves and the creature on its board. The game and its tutorial are played on it.
class Game29MapManager : public Component {
public:
    FIELDS(itemTemplate, grid, finger, head, looks, allItems)
    METHODS(Init, Show, Pop, Nod, Shake, Dance)
    STATE(index)

    void Init(const Game29Controller& rules, const GameMapModel& size); // with another creature than the last one
    void Show(const Game29Controller& rules);
    void Pop();                                 // The creature wakes.
    void Nod();                                 // Here it is!
    void Shake();                               // It shakes its head.
    float Dance(const Game29Controller& rules); // along its whole body; tells how many seconds it takes

    Ref<GridFinger> finger;
    std::vector<Ref<Game29Item>> allItems;

private:
    Ref<Object> itemTemplate;
    Ref<Grid> grid;
    Ref<Picture> head;
    std::vector<Game29Look> looks;
    int index = -1; // of the creature
};
