#pragma once
#include "stage/Label.h"
#include "stage/Picture.h"

// A leaf with a character. It swings down, and comes again from above.
class Game34Leaf : public Component {
public:
    FIELDS(body, icon, border, value, looks, glows, witherings, isAnswer, Falling)

    void Update() override;
    void Hang(Vec2 at, std::string_view character, float secondsPerSwing, int fallsWithoutHint);
    void Wither(bool isWithered);

    Ref<Object> body;
    Ref<Label> value;
    bool isAnswer = false; // A gap waits for it.
    bool Falling = false;

private:
    void FallAnew();

    Ref<Picture> icon, border;
    std::vector<Sprite> looks, glows, witherings;
    int texture = 0;
    Vec2 top, begin; // where it began, and where this swing began
    float DownSpeed = 3, timer = 0;
    int CycleCount = 0, showTimes = 0; // falls until it glows, and so far
    bool toTheRight = false;
};
