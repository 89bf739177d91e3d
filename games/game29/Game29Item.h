#pragma once
#include "games/game29/Game29Controller.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include "stage/Picture.h"

struct Game29Look { // of a creature
    FIELDS(head, color, spots)
    Sprite head;
    Color color, spots;
};

// A cell: its leaf, or the piece of the creature that lies on it.
class Game29Item : public Component {
public:
    FIELDS(normal, selectImg, joins, joinShades, shade, spots, lines)
    METHODS(PlayAnim, Show)
    void Show(const Game29Controller& rules, int cell, const Game29Look& look);
    void PlayAnim(); // The dotted stroke is hidden.

private:
    Ref<Object> normal;                          // the leaf on its tile
    Ref<Picture> selectImg;                      // the body
    std::vector<Ref<Picture>> joins, joinShades; // to the right and down; the neighbours there have none back
    Ref<Picture> shade;
    std::vector<Ref<Picture>> spots; // up, right, down, left
    std::vector<Ref<Object>> lines;  // the dotted stroke: the middle, up, right, down, left
};
