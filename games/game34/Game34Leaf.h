#pragma once
#include "stage/Label.h"
#include "stage/Picture.h"

// A leaf with a character, which swings down.
class Game34Leaf : public Component {
public:
    FIELDS(body, icon, border, value, looks, glows, witherings, isAnswer, Falling)
    METHODS(Hang, Fall, Meets, Wither)
    STATE(isWithered, texture, way, timer, CycleCount, showTimes)
    struct Way {
        FIELDS(top, toTheRight, secondsPerSwing)
        Vec2 top;
        bool toTheRight = false; // at first
        float secondsPerSwing = 3;
        Vec2 At(float seconds) const;
        bool IsOver(float seconds) const; // It has left the screen.
    };

    void Update() override;
    void Hang(Vec2 at, std::string_view character, int fallsWithoutHint);
    void Fall(const Way& way);
    bool Meets(const Way& other) const; // who begins now
    void Wither(bool withers);

    Ref<Object> body;
    Ref<Label> value;
    bool isAnswer = false; // A gap waits for it.
    bool Falling = false;
    bool isWithered = false; // It was the wrong one, and hears nothing for a moment.

private:
    Ref<Picture> icon, border;
    std::vector<Sprite> looks, glows, witherings;
    int texture = 0;
    Way way;
    float timer = 0;                   // since it began to fall
    int CycleCount = 0, showTimes = 0; // falls until it glows, and so far
};
