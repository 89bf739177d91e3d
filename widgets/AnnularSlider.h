#pragma once
#include "stage/Control.h"

enum class FillOrigin { Bottom, Right, Top, Left };
CHOICES(FillOrigin, Bottom, Right, Top, Left)

// A slider bent into a ring: the finger takes the handle round it, and the ring fills behind. Only the way that it asks
// for counts: who goes far back begins anew. After a change of its fields call Changed().
class AnnularSlider : public Control {
public:
    FIELDS(fillImage, fillOrigin, clockwise, wholeNumbers, minValue, maxValue, maxAngle, value, handleRect, radius,
        towardCenter)
    METHODS(onValueChanged, onBeginDragged, onDragging, onEndDragged, onFull, Value, SetValue, NormalizedValue,
        SetNormalizedValue, SetRandom)
    STATE(lastAngle, furthest, finger, isTurning)

    Event<float> onValueChanged;
    Event<> onBeginDragged, onDragging, onEndDragged;
    Event<> onFull; // It was let go when it was turned far enough for the parents' gate.

    float Value() const { return value; }
    void SetValue(float value);
    float NormalizedValue() const; // 0 to 1
    void SetNormalizedValue(float part);
    void SetRandom(int ran); // 1: it is to be turned clockwise, otherwise against the clock

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Changed() override;

    Ref<Picture> fillImage;
    Ref<Object> handleRect;
    FillOrigin fillOrigin = FillOrigin::Bottom;
    bool clockwise = false, wholeNumbers = false;
    float minValue = 0, maxValue = 1;
    float maxAngle = 360;      // at the greatest value
    float radius = 10;         // of the handle's way
    bool towardCenter = false; // turns the handle with its way

private:
    void UpdateValue(float wanted, bool sendCallback);
    void UpdateVisuals();
    float GetAngleFromFillOrigin(Vec2 point) const;
    bool IsOnHandle(Vec2 at) const;
    void OnPress(const TouchEvent& event);
    void OnRelease(const TouchEvent& event);
    void OnDrag(const TouchEvent& event);

    float value = 0;
    float lastAngle = 0, furthest = 0; // where this drag was followed to
    int finger = -1;                   // The one that turns it; others have to wait.
    bool isTurning = false;            // It went down on the handle, and went one way since.
};
