#pragma once
#include "games/framework/GameMap.h"
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"

class CommonAnimationNew;

// A board of pictures: the one that shows them all, or the stage, which turns. The game and its tutorial use both.
class Game24Board : public Component {
public:
    FIELDS(turning, coming, cellTemplate, cells, room)
    METHODS(Show, Come, Leave, Turn, TurnBack, Reveal, onClick)

    // In each cell its picture from the list; −1: none
    void Show(const std::vector<int>& grid, const std::vector<Sprite>& pictures, const GameMapModel& size);
    void Come();
    void Leave();
    float Turn(const std::vector<float>& angles); // from the last one on; tells how many seconds it takes
    void TurnBack();
    void Reveal(int cell); // its picture

    Event<int> onClick;
    std::vector<Ref<Object>> cells;

private:
    Ref<Grid> turning;
    Ref<CommonAnimationNew> coming; // comes by its first sizes, and leaves by the second ones
    Ref<Object> cellTemplate;
    float room = 580; // as high as it may be
};
