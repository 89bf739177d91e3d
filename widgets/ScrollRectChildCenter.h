#pragma once
#include "stage/ScrollView.h"
#include <optional>

class ScrollRectCircle;

// Lets the scroll view beside it come to rest with an entry in the middle: a wheel to pick from.
class ScrollRectChildCenter : public Component {
public:
    FIELDS(moveTime, minSpeed, currentCenter)
    METHODS(onItemChanged, Init, MoveCheck, SetCenterTargetPos, SetChildCenter, ValueChange)
    STATE(scrollRect, src, target, waiting, autoMoving, startPos, t)

    // Of each entry, at every movement: 0 in the middle … 1 an entry or more away
    Event<Ref<Object>, float> onItemChanged;
    Ref<Object> currentCenter; // the chosen one

    virtual void Init(); // after the list was filled
    void SetCenter(std::string_view sceneObjectName);
    void SetCenter(Ref<Object> goCenter);

    void Created() override;
    void Enabled() override { Init(); }
    void Disabled() override { autoMoving = false; }
    void Update() override;
    void AfterUpdate() override;
    double Rests() const override { return autoMoving ? 0 : untilWoken; }

    float moveTime = 1;
    float minSpeed = 600; // points a second: when it is slower, it glides to the nearest entry

protected:
    virtual void SetCenterTargetPos(); // chooses the entry
    virtual void OnMoved() { }         // It is in the middle.

    void MoveCheck();                      // waits until the list is slow enough
    Vec2 Away(const Object& entry) const;  // from the middle of the view
    Ref<Object> Nearest(Vec2 place) const; // to a place, told from there

    Ref<ScrollView> scrollRect;
    Ref<ScrollRectCircle> src; // lets it go round
    Vec2 target;               // where the content has to go

private:
    void ValueChange();
    Routine SetChildCenter();
    void BeginMoving();

    RoutineRef waiting;
    bool autoMoving = false;
    Vec2 startPos;
    float t = 0; // 0 … 1 of the way
};

// The same for pages as wide as the view: a drag turns one of them, and need not be long.
class RecetChirdMini : public ScrollRectChildCenter {
public:
    FIELDS(scrollRate)
    STATE(startScrollX)
    void Init() override;

    float scrollRate = 0.25f; // of the width: a longer drag turns the page

protected:
    void SetCenterTargetPos() override;
    void OnMoved() override;

private:
    std::optional<float> startScrollX; // where it rested last
};
