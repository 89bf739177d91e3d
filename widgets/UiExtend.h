#pragma once
#include "stage/Event.h"
#include "stage/MeshEffect.h"
#include "utils/RoundedRectangle.h"

namespace UiExtend {
using Orix::EngineCoreModule::UI::RoundedRectangle;

// A ring, or an elliptical band when it is not square
class Ring : public Graphic {
public:
    FIELDS(texture, segments, normalized, innerCircleDiameter)
    METHODS(
        Normalized, SetNormalized, InnerCircleDiameter, SetInnerCircleDiameter, SetSegments, SetTexture, SetNativeSize)

    bool Normalized() const { return normalized; }
    void SetNormalized(bool value); // turns the diameter into a part of the shorter side (0 to 1), or into points
    float InnerCircleDiameter() const { return innerCircleDiameter; }
    void SetInnerCircleDiameter(float value);
    void SetSegments(int value);
    void SetTexture(Sprite value); // is stretched over the whole rectangle
    void SetNativeSize();          // makes it as large as its texture

    Vec2 OwnSize() const override { return texture.Size(); }
    void Draw(Mesh& mesh) override;

private:
    float ShorterSide() const;

    Sprite texture;
    int segments = 64; // straight pieces of a circle
    bool normalized = true;
    float innerCircleDiameter = 0;
};

// Draws a picture or text eight times around itself, in one colour.
class GraphicOutline : public MeshEffect {
public:
    FIELDS(effectColor, effectDistance, useGraphicAlpha)
    void Change(Mesh& mesh, const Rect& area) override;

    Color effectColor { 0, 0, 0, 0.5f };
    Vec2 effectDistance { 1, -1 };
    bool useGraphicAlpha = true; // is as clear as what it surrounds
};

// Calls back once when its time is up, and goes. Switch it on to begin:  timer->SetOn(true);
class OnceTimer : public Component {
public:
    FIELDS(time, useUnscaledTime)
    METHODS(OnTimeUp)
    OnceTimer() { isOn = false; }
    void Update() override;

    float time = 0; // seconds that are left
    bool useUnscaledTime = false;
    Event<> OnTimeUp;
};
}
