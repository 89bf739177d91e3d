#pragma once
#include "stage/Label.h"
#include "stage/Object.h"

struct Game25Look {
    FIELDS(value, light, dark, selectedLight, selectedDark)
    int value = 0;
    Color light, dark, selectedLight, selectedDark;
};

// A coin or a note
class Game25Money : public Component {
public:
    FIELDS(
        subContainer, paperPart, coinPart, borders, lightGraphics, darkGraphics, texts, looks, value, selected, place)
    METHODS(Init, Show, Appear)
    STATE(movesUntil, Interactable)

    void Init(int fen);
    void Show(bool isSelected, Vec3 counter = {}); // It lies there then, and its place in the drawer is empty.
    void Appear(bool isThere);

    Ref<Object> subContainer; // what is seen; the finger may land around it
    bool selected = false;
    bool Interactable = true; // It can be taken.
    double movesUntil = 0;    // on its way to the counter or back

private:
    Ref<Object> paperPart, coinPart, place;
    std::vector<Ref<Object>> borders; // while it is selected
    std::vector<Ref<Graphic>> lightGraphics, darkGraphics;
    std::vector<Ref<Label>> texts;
    std::vector<Game25Look> looks; // of each value
    int value = 0;
};
