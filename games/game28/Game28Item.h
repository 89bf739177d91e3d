#pragma once
#include "stage/HotFix.h"
#include "stage/Picture.h"

// A cabin of the wheel, as a card; or the picture in the middle, which is dragged to one.
class Game28Item : public Component {
public:
    FIELDS(reverse, obverse, icon, correctIcon, incorrectIcon, invalidIcon)
    METHODS(SetTexture, Texture, Show, FlipToObverse, FlipToReverse, SetDropped, Refuse, Reveal)

    void SetTexture(Sprite texture); // none: nobody rides there
    Sprite Texture() const { return icon->GetSprite(); }
    void Show(bool isFace);
    void FlipToObverse(float seconds, std::function<void()> onEnd = nullptr);
    void FlipToReverse(float seconds, std::function<void()> onEnd = nullptr);
    void SetDropped(); // Somebody was sent there.
    void Refuse();     // There is somebody already.
    void Reveal(bool isRight, float seconds);

    Ref<Picture> icon;

private:
    void Flip(bool isFace, float seconds, std::function<void()> onEnd);
    Ref<Picture> reverse, obverse;
    Ref<Object> correctIcon, incorrectIcon, invalidIcon;
};
