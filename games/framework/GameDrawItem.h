#pragma once
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "utils/Json.h"
#include "widgets/ShapedImages.h"

// A picture in the list of drawings: a tap starts the game that paints it.
class GameDrawItem : public Component {
public:
    FIELDS(icon, id, level)
    METHODS(Init, Click)
    void Init(const Json& row); // of the list's table
    void Created() override;
    void Click();

    // Whether a drawing can be chosen: the list sets it when it opens, and a tap takes it away until the game is
    // refused.
    static inline PerRun<bool> Choose { true };

private:
    Ref<RoundRectangleImage> icon;
    int id = 0, level = 0; // of the game
};
