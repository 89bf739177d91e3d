/*
 * Draws the card of one menu, with a picture for each food of the dish, and lets it pop up or
 * shrink away. The places come from a table by the number of foods, with a second set for tall
 * cards.
 */
#include "games/game21/Game21MenuItem.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game21MenuItem, Component)

namespace {
struct Dish { // of so many foods: their size, and where each lies, as parts of the card
    float size, tallSize;
    std::vector<Vec2> places, tallPlaces;
};
}
static const Dish dishes[] = {
    { 170, 200, { { 0, 0 } }, { { 0, 0 } } },
    { 124, 158, { { -0.235f, 0 }, { 0.235f, 0 } }, { { -0.18f, 0.19f }, { 0.18f, -0.2f } } },
    { 102, 126, { { -0.23f, 0.2f }, { 0.23f, 0.2f }, { 0, -0.2f } },
        { { -0.23f, 0.2f }, { 0.23f, 0.2f }, { 0, -0.2f } } },
    { 100, 122, { { -0.23f, 0.22f }, { 0.23f, 0.22f }, { -0.23f, -0.24f }, { 0.23f, -0.24f } },
        { { -0.23f, 0.22f }, { 0.23f, 0.22f }, { -0.23f, -0.24f }, { 0.23f, -0.24f } } },
};

void Game21MenuItem::Show(const std::vector<Sprite>& foods)
{
    HOTFIX(foods);
    // The card is used again for its next dish, so the old pictures go first. Without foods it
    // stays empty.
    UIUtils::DestroyChildren(FoodParent);
    if (foods.empty())
        return;
    // The entry for n foods is at n - 1. The table ends at four, the largest dish the rules allow.
    const Dish& dish = dishes[std::min(foods.size(), std::size(dishes)) - 1];
    for (size_t i = 0; i < foods.size(); ++i) {
        const Ref<Object> food = Object::New("Food", FoodParent);
        const Ref<Picture> picture = food->Add<Picture>();
        picture->SetSprite(foods[i]);
        picture->takesTaps = false;
        const float size = isTall ? dish.tallSize : dish.size;
        food->SetSize({ size, size });
        // Places are parts of the card, counted from its middle: -0.235 on a width of 300 is 70.5
        // to the left.
        food->SetAt(FoodParent->Area().Size() * (isTall ? dish.tallPlaces : dish.places).at(i));
    }
}

void Game21MenuItem::AnimEnter()
{
    HOTFIX();
    // AnimExit() leaves the card at size 0, and this brings it back.
    ScaleTo(this, 1, 0.3f).From(0.6f).With(Ease::Pop);
}

void Game21MenuItem::AnimExit()
{
    HOTFIX();
    ScaleTo(this, 0, 0.1f);
}
