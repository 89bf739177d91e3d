#pragma once
#include "games/framework/Answer.h"
#include "stage/Picture.h"

// A place on the beach. An animal may sit there on its pebble, until the wave takes it along.
class Game12Item : public Component {
public:
    FIELDS(pebble, stone, icon, mark, stones, marks, isClick, isMarked)
    METHODS(Show, Hide, Mark, IsReady)
    STATE(readyAt)

    void Created() override;
    void Show(Sprite animal, bool wasTapped); // It pops up a moment later.
    void Hide();
    void Mark(Answer answer); // stays until the wave comes
    bool IsReady() const;     // takes a tap

    Ref<Object> pebble;
    // for scripts
    bool isClick = false;  // The animal was tapped before.
    bool isMarked = false; // One sees that.

    static constexpr float latest = 0.5f, popping = 0.2f; // when it begins to come, and how long that takes

private:
    void WashAway();

    Ref<Picture> stone, icon, mark;
    std::vector<Sprite> stones; // as it is, right, wrong
    std::vector<Sprite> marks;  // right, wrong
    double readyAt = 0;
};
