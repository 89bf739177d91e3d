#pragma once
#include "stage/Picture.h"

// A ring that turns while one waits; its arc grows and shrinks. loadingIcon is a picture with fill=Clockwise.
class RingLoading : public Component {
public:
    FIELDS(loadingIcon)
    STATE(increaseStatu)
    void Enabled() override;
    void Update() override;

private:
    void Turn(float y, float z);

    Ref<Picture> loadingIcon;
    bool increaseStatu = true; // The arc grows.
    static constexpr float maxFillAmount = 0.75f;
};
