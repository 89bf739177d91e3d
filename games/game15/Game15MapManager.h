#pragma once
#include "games/framework/GameMap.h"
#include "games/game15/Game15ItemView.h"
#include "stage/Event.h"

class CommonAnimationNew;

// The road on its board, and the map that shows it whole. The game and its tutorial are played on it.
class Game15MapManager : public Component {
public:
    FIELDS(ItemTemplate, ItemLayout, TargetLayout, TargetMapAnim, board, _animChestCloseMove, burst, StraightImgs,
        TurnImgs, _allItems)
    METHODS(MapInit, ShowTargetMap, MapEnterAnim, Run, RunTime, Leave, CurrentStartItem, TileAt, IsInRotate,
        ClickRotate, onClick, InitItemView)
    STATE(_TargetAllItems, road, treasure, _themeId)

    void MapInit(const Game15Model& whole, const Game15Model& mixed, const GameMapModel& size);
    void ShowTargetMap(bool isShown);
    void MapEnterAnim();
    void Run(std::function<void()> arrived); // The duckling runs to its treasure and opens it.
    float RunTime() const;
    Routine Leave(std::function<void()> over); // the tiles, and then the board

    Ref<Game15ItemView> CurrentStartItem() const;
    Ref<Object> TileAt(int tile) const { return _allItems.at(tile)->object; }
    bool IsInRotate(const std::vector<int>& tiles) const;
    void ClickRotate(const std::vector<int>& tiles); // The first one takes the others along.

    Event<int> onClick;

private:
    void InitItemView(const Game15Model& road, Ref<Grid> layout, std::vector<Ref<Game15ItemView>>& views);

    Ref<Object> ItemTemplate;
    Ref<Grid> ItemLayout, TargetLayout;
    Ref<CommonAnimationNew> TargetMapAnim;       // Its second place and first size open it, the others close it.
    Ref<CommonAnimationNew> board;               // comes in
    Ref<CommonAnimationNew> _animChestCloseMove; // the duckling on its way
    Ref<Object> burst;                           // at the treasure
    std::vector<Sprite> StraightImgs, TurnImgs;  // two and four for each look of the land
    std::vector<Ref<Game15ItemView>> _allItems, _TargetAllItems;
    std::vector<int> road; // the tiles in the order in which one walks over them, as far as they are numbered
    int treasure = 0;      // the tile on which it stands
    int _themeId = 0;
};
