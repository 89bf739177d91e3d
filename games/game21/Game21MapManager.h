#pragma once
#include "games/game21/Game21MenuItem.h"
#include "games/game21/Game21PenItem.h"
#include "stage/Event.h"
#include "stage/Layout.h"

// The kitchen: menus, pots, and the foods on offer. Where there is no room for all, it has two views. The game and its
// tutorial are played in it.
class Game21MapManager : public Component {
public:
    FIELDS(_lstFoodIcon, _lstFoodShadowIcon, _foodTemplate, _penTemplate, _menuTemplate, _foodSelParent, penRows,
        menuRows, menuView, penView, _switchRightBtn, _switchLeftBtn, pens, rules)
    METHODS(Next, LoadGame, Clear, AnimEnter, HasTwoViews, Show, FoodClick, PenClick, FireClick, onChanged, onTakenOut,
        onBurnt, onSwitched, RefreshMenu, Switch, InitFoodSelection, InitMenu, InitPen)
    STATE(slidesUntil, IsPlay, foods, menus)

    void LoadGame(int penCount, int foodCategory, std::vector<int> menuIngres, float cookTime);
    void Clear(); // an empty kitchen
    void AnimEnter();
    bool HasTwoViews() const { return bool(_switchRightBtn); }
    void Show(); // the pots, as the rules say

    void FoodClick(int food);
    void PenClick(int pen);
    void FireClick(int pen);

    void Update() override;

    static constexpr float serving = 0.7f;     // A dish slides off to its guest.
    bool IsPlay = false;                       // The child may cook, and time passes.
    Event<> onChanged;                         // by the child, or because a dish is done
    Event<Ref<Game21PenItem>, int> onTakenOut; // with the menu that asked for it
    Event<Ref<Game21PenItem>> onBurnt;
    Event<bool> onSwitched; // to the pots
    Game21Controller rules;
    std::vector<Ref<Game21PenItem>> pens;
    Ref<Object> Next() const; // what a good cook taps next

private:
    void InitFoodSelection();
    void InitPen();
    void InitMenu();
    void TakeOut(int pen);
    void Serve(int pen, int menu);
    void ClearPen(int pen);
    void RefreshMenu(int menu);
    void ShowMenu(int menu);
    void Switch(bool toPens);

    std::vector<Sprite> _lstFoodIcon, _lstFoodShadowIcon; // whole, and cut for the pot
    Ref<Object> _foodTemplate;
    Ref<Game21PenItem> _penTemplate;
    Ref<Game21MenuItem> _menuTemplate;
    Ref<Grid> _foodSelParent;
    std::vector<Ref<Object>> penRows, menuRows;                     // the lower, and perhaps the upper one
    Ref<Object> menuView, penView, _switchRightBtn, _switchLeftBtn; // where there are two views
    double slidesUntil = 0;                                         // from one to the other
    std::vector<Ref<Object>> foods;                                 // on offer, as in the rules
    std::vector<Ref<Game21MenuItem>> menus;
};
