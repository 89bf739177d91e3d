#pragma once
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include "stage/Picture.h"

// A rider on its balloons, or a thorn ball, which has none. A finger on it holds it; let go, it pops a balloon.
class Game17Item : public Component {
public:
    FIELDS(sprites, balloons, rider, cloud, isFalling)
    METHODS(Show, Fall, Pop, FlyAway, GoHome, Left, IsThorn, onTapped, onLanded)
    STATE(way, seconds, fallen, fingers)

    void Created() override;
    void Update() override;

    void Show(); // with all its balloons
    void Fall(Vec2 from, Vec2 to, float seconds);
    void Pop(Ref<Object> balloon);
    void FlyAway(Vec2 way, float seconds); // and it is gone
    void GoHome(Ref<Object> star = {});    // on a cloud; to a star, if there is one

    std::vector<Ref<Object>> Left() const; // the balloons that are whole
    bool IsThorn() const { return balloons->ChildCount() == 0; }

    Event<Ref<Game17Item>, Ref<Object>> onTapped; // with the balloon; none: the thorn ball
    Event<Ref<Game17Item>> onLanded;
    bool isFalling = false;
    static constexpr float home = 0.9f; // seconds

private:
    void HearTaps(Ref<Object> part);

    std::vector<Sprite> sprites; // of balloons
    Ref<Object> balloons, rider, cloud;
    Vec2 way;
    float seconds = 1, fallen = 0;
    int fingers = 0; // that hold it
};
