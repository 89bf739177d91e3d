#pragma once
#include "stage/ScrollView.h"

// A row of panels, of which one comes to rest in the middle:  PanelScrollRectCenter content=List horizontal=yes
// The content arranges its panels with a Row or Column; they have the same size.
class PanelScrollRectCenter : public ScrollView {
public:
    FIELDS(vertical, horizontal, fillsView, defaultFirst, isAutoLoop, isCircle, loopTimeSpace, dragThresholdTime, speed,
        dragToScreenWidthForIn, dragToScreenWidthForFirstOrEnd)
    METHODS(onValueChanged, onItemChanged, SetCenter, SetCenterClick, GetCenter, GetFirstItem, GetLastItem,
        GetLeftEnableTransform, GetRightEnableTransform, DelayInit, LoopPlay, Moving, ValueChange)
    STATE(startCenter, startDragTime, currentIndex, routine, moveRoutine, arrowDim, moving, startMovingPosition,
        targetMovingPosition)

    Event<Ref<Object>, float> onValueChanged; // while it is dragged, of each panel: 0 in the middle … 1 a panel away
    Event<Ref<Object>> onItemChanged;         // It has come to rest.

    bool SetCenter(Ref<Object> center, bool isPlayAnimation); // false: there is no such panel
    void SetCenterClick(Ref<Object> center);
    Ref<Object> GetCenter() const; // the panel next to the middle
    Ref<Object> GetFirstItem() const;
    Ref<Object> GetLastItem() const;
    Ref<Object> GetLeftEnableTransform(Ref<Object> current) const { return Neighbour(current->Index(), -1); }
    Ref<Object> GetRightEnableTransform(Ref<Object> current) const { return Neighbour(current->Index(), 1); }

    void Created() override;
    void Enabled() override;
    void AfterUpdate() override; // It neither slides on nor springs back by itself.
    void Changed() override;

    bool vertical = false, horizontal = false;
    bool fillsView = false;   // Each panel is as large as the view, also when that has another size.
    bool defaultFirst = true; // jumps to the panel next to the middle when it is shown
    bool isAutoLoop = false;  // goes on by itself
    bool isCircle = false;    // After the last panel comes the first one.
    float loopTimeSpace = 5;
    float dragThresholdTime = 0.3f;              // A shorter drag turns a panel, however short its way was.
    int speed = 10;                              // A panel glides for 1 ÷ speed seconds.
    float dragToScreenWidthForIn = 1.2f;         // how far one drag goes, in screens
    float dragToScreenWidthForFirstOrEnd = 0.5f; // how far the first and last panel can be pulled out

protected:
    void Pull(Vec2 way) override;
    bool TurnOn(float notches) override; // a panel at a time

private:
    void OnBeginDrag();
    void OnEndDrag();
    void PullAlong(float Vec2::*axis, float way);
    void ValueChange(float way);                     // The finger went so far: lets the panels go round.
    Vec2 PlaceOf(const Object& panel) const;         // (0, 0) in the middle
    Ref<Object> Neighbour(int from, int step) const; // the next active one
    void FitPanels();
    Routine DelayInit();
    Routine LoopPlay();
    Routine Moving(Ref<Object> center);

    Ref<Object> startCenter; // the panel that was in the middle when the drag began
    double startDragTime = 0;
    int currentIndex = -1; // of the panel that was reached last
    RoutineRef routine, moveRoutine;
    Vec2 arrowDim; // the way of this drag
    bool moving = false;
    Vec2 startMovingPosition, targetMovingPosition;
};

// Panels in a list that goes the other way; that list is told here when it does not lie around them.
class CombinedPanelScrollRect : public PanelScrollRectCenter {
public:
    FIELDS(parentScroll)
    Ref<ScrollView> parentScroll;

protected:
    Ref<ScrollView> Outer() const override { return parentScroll ? parentScroll : PanelScrollRectCenter::Outer(); }
};

// A list in panels, or in a list that goes the other way.
class CombinedChildScrollRect : public ScrollView {
public:
    FIELDS(parentScroll, panelScrollRect, passScroll)
    METHODS(OnDragStart, OnDrag, OnDragEnd)
    void OnDragStart(const TouchEvent& event) override;
    void OnDrag(const TouchEvent& event) override;
    void OnDragEnd(const TouchEvent& event) override;

    Ref<ScrollView> parentScroll;
    Ref<PanelScrollRectCenter> panelScrollRect;
    Ref<ScrollView> passScroll; // goes the same way: first this one to its lower end, then the list

protected:
    Ref<ScrollView> Outer() const override;
};
