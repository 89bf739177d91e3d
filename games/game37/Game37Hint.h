#pragma once
#include "stage/Object.h"

// How the ball is made to roll here: by tilting the phone in the hand, or held flat like a tray, or by keys
class Game37Hint : public Component {
public:
    FIELDS(phone, tray, keys)
    METHODS(Show)
    enum Way { Phone, Tray, Keys };
    Way Show(bool isFlat);

private:
    Ref<Object> phone, tray, keys;
};
