#pragma once
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"

// Paints in a row, and above them the crayons with the shades of the one that was chosen.
class Game33Palette : public Component {
public:
    FIELDS(colorItemParent, colorItemTf, colorToggles, chooseColor)
    METHODS(ChooseColorList, ChooseColor)
    STATE(paints, colorItems, paint)

    void Created() override;
    void ChooseColorList(int paint); // with its main shade
    void ChooseColor(int shade);

    std::string chooseColor; // "E8584F"

private:
    struct Paint {
        FIELDS(circle, shades)
        std::string circle;
        std::vector<std::string> shades;
    };
    std::vector<Paint> paints;
    std::vector<Ref<Object>> colorItems; // their blobs
    Ref<Object> colorItemParent, colorItemTf;
    std::vector<Ref<Picture>> colorToggles; // the crayons
    int paint = 0;
};
