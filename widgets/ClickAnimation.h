#pragma once
#include "stage/Object.h"

// Lets whatever is pressed become smaller:  Tile  Picture sprite=./tile  ClickAnimation isGradient=yes
class ClickAnimation : public Component {
public:
    FIELDS(isZoom, isGradient, isPlayDefaultClickAudio, isChangeObjActive, selectObj, zoomScale, defaultVt)
    STATE(_isDown, _isPlaying, _lerpT)

    bool isZoom = true;      // otherwise it does nothing
    bool isGradient = false; // in a few frames, not at once
    bool isPlayDefaultClickAudio = false;
    bool isChangeObjActive = false; // shows selectObj meanwhile
    Ref<Object> selectObj;
    float zoomScale = 0.9f;
    Vec3 defaultVt { 1, 1, 1 }; // the scale of one that is not pressed

    void Started() override;
    void Update() override;
    double Rests() const override { return _isPlaying ? 0 : untilWoken; }
    void Disabled() override;

private:
    void OnDown();
    void OnUp();
    void Press(bool isDown);
    void Show(float part) { object->SetScale(Mix(defaultVt, defaultVt * zoomScale, std::clamp(part, 0.f, 1.f))); }

    bool _isDown = false, _isPlaying = false;
    float _lerpT = 0; // 0: as always, 1: pressed
};
