#pragma once
#include "games/game38/Game38Controller.h"
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include "stage/Picture.h"

// The stall with its shelves, and the basket before it
class Game38Board : public Component {
public:
    FIELDS(shelf, good, shelves, baskets, allSprite, shopConfig, isInput, items)
    METHODS(Show, Appear, Refresh, SpriteOf, VoicesOf, KindCount, KindOf, Pick, Minus, onChanged, OnCount)
    STATE(isShelfOpen, selected)
    void Created() override;

    void SetRules(Game38Controller& of) { rules = &of; } // They must live as long as the board.
    void Show(int shelfCount);
    float Appear(); // the goods, one after the other; tells how long it takes
    void Refresh(); // the basket

    const Sprite& SpriteOf(int item) const { return allSprite.at(rules->goods.at(item)); }
    std::vector<std::string> VoicesOf(int item) const; // "two apples", or word by word
    int KindCount() const { return int(allSprite.size()); }

    int KindOf(std::string_view name) const;
    void Pick(int item);
    Ref<Object> Minus() const { return Slot(selected)->Child("Minus"); }

    Event<> onChanged;
    bool isInput = false;
    bool isShelfOpen = true;        // otherwise only what lies in the basket can be changed
    std::vector<Ref<Object>> items; // the goods on the shelves

private:
    void OnCount(int place, int by);
    Ref<Object> Slot(int place) const;

    Ref<Object> shelf, good, shelves; // templates, and where their copies go
    std::vector<Ref<Object>> baskets; // with two places, four and six
    std::vector<Sprite> allSprite;
    std::string shopConfig; // the table of measure words
    Game38Controller* rules = nullptr;
    int selected = Game38Controller::none; // the place with the buttons for more and less
};
