#pragma once
#include "games/framework/MapFlip.h"
#include "games/game13/Game13Controller.h"
#include "stage/Picture.h"

// What a card shows: its friend, the star behind it, or what it was found to be
enum class Game13Face { Normal, Answer, Right, Wrong };
CHOICES(Game13Face, Normal, Answer, Right, Wrong)

class Game13Item : public Component {
public:
    FIELDS(normal, right, wrong, answer, icons, plate, icon, shine, tick, isTarget, face)
    METHODS(Init, Click, TurnUp, Flip, Show)
    STATE(ColorIndex)

    void Init(Game13Controller::Card card, int colorIndex);
    void Click();  // It is tapped.
    bool TurnUp(); // shows what is behind it; false: that was known already
    void Flip(Game13Face to);
    void Show(Game13Face shown);

    bool isTarget = false;
    Game13Face face = Game13Face::Normal;

private:
    std::vector<Sprite> normal; // by colour
    Sprite right, wrong, answer;
    std::vector<Sprite> icons;
    Ref<Picture> plate, icon;
    Ref<Object> shine, tick;
    int ColorIndex = 0;
};
