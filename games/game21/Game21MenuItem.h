#pragma once
#include "stage/Picture.h"

// A card that asks for the foods of one dish
class Game21MenuItem : public Component {
public:
    FIELDS(FoodParent, isTall)
    METHODS(Show, AnimEnter, AnimExit)
    void Show(const std::vector<Sprite>& foods);
    void AnimEnter();
    void AnimExit();

private:
    Ref<Object> FoodParent;
    bool isTall = false; // It stands, and its foods are larger.
};
