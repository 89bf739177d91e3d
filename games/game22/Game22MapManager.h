#pragma once
#include "games/game22/Game22Controller.h"
#include "games/game22/Game22Item.h"
#include "stage/Event.h"
#include "stage/Layout.h"
#include "stage/Touch.h"

class Json;

struct Game22Map { // a board, row by row
    FIELDS(mapConfigId, bombsNum, mapData)
    int mapConfigId = 0, bombsNum = 0;
    std::vector<int> mapData;
};

// The board that turns, and the finger that draws on it: in the game and in its tutorial.
class Game22MapManager : public Component {
public:
    FIELDS(game7ItemTemplate, gridGroup, dotTemplate, dots, head, nowItems, Controller, isPlaying)
    METHODS(RefreshMapData, ShowMap, ShowBombs, HideBombs, SetIsPlaying, StartItem, PlaceOf, ShowRight, ShowWrong,
        onChanged, onComplete, OnPress, OnRelease, Enter, Draw, FlipItem)
    STATE(finger)

    // The boards of Game22MapDataConfig for this, row by row
    static std::vector<std::vector<int>> Boards(const Json& table, int mapConfigId, int bombNum);
    void RefreshMapData(int mapConfigId, int bombNum); // one of them, another than the last if there is one
    void ShowMap(int mapConfigId, std::vector<int> mapData);
    void ShowBombs(); // They are seen,
    void HideBombs(); // and then where the path begins and ends.
    void FlipItem(int cell, bool toBomb);
    void SetIsPlaying(bool value);
    void Draw(std::vector<int> path); // as if the child had
    void Enter(int cell);             // The finger comes there; at the end the path is judged.
    Ref<Object> StartItem() const;    // where the path begins
    Vec3 PlaceOf(int cell) const { return nowItems.at(cell)->object->WorldAt(); }

    // How the path came out; they tell how many seconds it takes.
    float ShowRight();
    float ShowWrong();

    Event<> onChanged;  // The path is another one.
    Event<> onComplete; // It has arrived.

    void Created() override;

    Game22Controller Controller;
    std::vector<Ref<Game22Item>> nowItems;

private:
    static constexpr int none = -1;
    int CellAt(Vec2 canvas, float reach) const; // reach: in cells, from the middle of one
    void OnPress(const TouchEvent& touch);
    void OnDrag(const TouchEvent& touch);
    void OnRelease(const TouchEvent& touch);
    void ShowPath();
    void AddDot(Vec2 at);

    Ref<Game22Item> game7ItemTemplate;
    Ref<Grid> gridGroup;
    Ref<Object> dotTemplate, dots, head; // The head is light where the path goes on.
    bool isPlaying = false;              // The child may draw.
    int finger = none;                   // that draws
};
