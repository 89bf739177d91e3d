#pragma once
#include "stage/Script.h"
#include <vector>

enum class Game47PenStatu { Empty, Full, Cooking, Done, Success, Failed }; // Success: taken out; Failed: burnt
CHOICES(Game47PenStatu, Empty, Full, Cooking, Done, Success, Failed)

// A kitchen: menus ask for foods, pots cook them. Foods have the numbers 0 to 7.
class Game21Controller {
public:
    FIELDS(pens, menus, selections, selectPenIndex, cookTime, burnTime)
    METHODS(
        LoadGame, Select, AddFood2Pen, Light, TakeOut, ClearPen, CanBecome, CheckMenuDuplicate, Advance, RefreshMenu)
    STATE(menuIngres)
    using Foods = std::vector<int>;
    struct Pen { // a pot
        FIELDS(CurrentStatu, foods, time)
        Game47PenStatu CurrentStatu = Game47PenStatu::Empty;
        Foods foods;
        float time = 0; // on the fire
    };
    static constexpr int foodCount = 8, largestDish = 4, none = -1;

    // As many menus as pots, each for so many foods: one number, or the fewest and the most.
    void LoadGame(int penCount, int foodCategory, Foods menuIngres, float cookTime);

    // ---- What the child does; false: nothing happens ----
    bool Select(int pen);
    bool AddFood2Pen(int food); // the selected one
    bool Light(int pen);        // The next empty pot is selected.
    int TakeOut(int pen);       // a dish that is done; tells the menu that asked for it, or none
    void ClearPen(int pen);     // It is selected if no other is.

    bool CanBecome(const Foods& foods) const; // a dish that some menu asks for
    // The menu that asks for the same, in any order, or none. It may be cleared: no other dish is served for it then.
    int CheckMenuDuplicate(const Foods& foods, bool isClear = false);

    void Advance(float seconds); // Dishes get done, and burn when nobody takes them out.
    void RefreshMenu(int menu);  // asks for something else

    std::vector<Pen> pens;
    std::vector<Foods> menus; // an empty one is being replaced
    Foods selections;         // the foods on offer
    int selectPenIndex = none;
    float cookTime = 3;
    float burnTime = 3.1f; // after it is done

    // What a good cook taps next
    struct Step {
        enum What { Nothing, APen, Fire, Food } what = Nothing;
        int which = 0;
    };
    Step Next() const;

private:
    Foods NewMenu(int count);
    bool IsCooked(const Foods& menu) const; // in one of the pots on the fire

    Foods menuIngres;
};
