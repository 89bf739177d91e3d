#pragma once
#include "games/game12/Game12Controller.h"
#include "games/game12/Game12Item.h"
#include "stage/Touch.h"

class CommonAnimation;

// The beach, its places, and the wave that rolls over it. The game and its tutorials are played on it.
class Game12MapManager : public Component {
public:
    FIELDS(itemTf, mapParent, allSps, roundAnim, sound)
    METHODS(Show, onClick)
    STATE(items, finger)

    void Created() override;
    void Show(const std::vector<Game12Guest>& guests);
    void PlayWaveCa(std::function<void()> then); // It takes all along.

    Event<int> onClick; // the place of the animal that was tapped

    std::vector<Sprite> allSps;         // the animals
    std::vector<Ref<Game12Item>> items; // by place

private:
    void OnPress(const TouchEvent& touch);
    void OnRelease(const TouchEvent& touch);

    Ref<Object> itemTf, mapParent;
    Ref<CommonAnimation> roundAnim;
    std::string sound;
    static constexpr int none = -1;
    int finger = none; // which is on an animal: others do nothing meanwhile
};
