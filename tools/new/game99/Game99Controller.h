#pragma once
#include "stage/Script.h"

// Where the star hides. The rules, without a picture or a sound.
class Game99Controller {
public:
    FIELDS(star)
    METHODS(NewBoard, IsRight)
    void NewBoard(int tiles);
    bool IsRight(int tile) const;
    int Star() const { return star; }

private:
    int star = -1;
};
