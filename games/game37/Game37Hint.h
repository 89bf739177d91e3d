#pragma once
#include "stage/Event.h"
#include "stage/Object.h"

// How the ball is made to roll here: by tilting the phone in the hand, or held flat like a tray; where no tilt comes,
// by keys, on the screen for fingers and on a keyboard
class Game37Hint : public Component {
public:
    FIELDS(phone, tray, keys, arrows)
    METHODS(Show, Tilted, onChanged)
    STATE(way, isFlat, pushed)
    enum Way { Phone, Tray, Keys };
    Way Show(bool isFlat);
    Vec2 Tilted() const;  // by the device, and by the keys that are held
    Event<Way> onChanged; // The tilt has come after all, or it stays away.
    void Update() override;

private:
    Way Find() const;
    Way way = Phone;
    bool isFlat = false;
    Vec2 pushed;
    Ref<Object> phone, tray, keys;
    std::vector<Ref<Object>> arrows; // up, right, down, left
};
