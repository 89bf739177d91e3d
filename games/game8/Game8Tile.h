#pragma once
#include "games/game8/Game8Controller.h"
#include "stage/Object.h"
#include "stage/Picture.h"

class Game8Board;
class CommonAnimationNew;

// A tile with what lies on it: a lantern, and the piece of a pipe, which ends here, goes straight on, or bends.
class Game8Tile : public Component {
public:
    FIELDS(background, backgroundExtensors, centerExtensor, pipe, pipeHalos, pipeBorders, pipes, endPointHalo,
        endPointBorder, endPoint, sign, teachingBorder, enterCA)
    METHODS(Show)

    void Show(const Game8Controller& rules, const Game8Board& board, int index);

    Ref<Object> teachingBorder;
    Ref<CommonAnimationNew> enterCA; // how its lantern comes

private:
    void ShowGround(const Game8Controller& rules, Color ground, int index);
    void ShowPipe(const std::array<bool, 4>& ways);

    Ref<Picture> background;
    std::vector<Ref<Picture>> backgroundExtensors; // by direction: closes the gap to a tile with the same pipe
    Ref<Picture> centerExtensor;                   // where four such tiles meet
    Ref<Object> pipe;                              // is turned
    std::vector<Ref<Picture>> pipeHalos, pipeBorders, pipes; // each: end, straight, bend
    Ref<Picture> endPointHalo, endPointBorder, endPoint, sign;
};
